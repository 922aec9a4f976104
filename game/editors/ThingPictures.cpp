/*
 * Finds the picture and the size for an object's definition in a fixed table. The whole path must
 * match exactly, and the texture is requested from the texture manager only after a match, so a
 * lookup that fails loads nothing.
 */
#include "game/editors/ThingPictures.h"

#include "engine/render/TextureManager.h"

namespace Fluvo {

ThingPicture ThingPicture::of(const std::string& definition) {
    static const struct {
        const char* definition;
        const char* texture;
        Tessaro::Vector2 size;
    } kPictures[] = {
        {"/Fluvo/Objects/water_path.hs", "/Fluvo/Textures/map_water.webp", {8, 8}},
        {"/Fluvo/Objects/pipe_bent.hs", "/Fluvo/Textures/pipe_joint.png", {6, 6}},
        {"/Fluvo/Objects/pipe_smooth.hs", "/Fluvo/Textures/pipes_texture.png", {8, 4}},
        {"/Fluvo/Objects/moss_patch.hs", "/Fluvo/Textures/moss_cushion.png", {8, 8}},
        {"/Fluvo/Objects/balloon.hs", "/Fluvo/Textures/balloon.png", {12.44f, 12.44f}},
        {"/Fluvo/Objects/sponge.hs", "/Fluvo/Textures/sponge.png", {12.44f, 12.44f}},
        {"/Fluvo/Objects/organ.hs", "/Fluvo/Textures/menu_note.webp", {5, 6}},
        {"/Fluvo/Objects/leak.hs", "/Fluvo/Textures/menu_steam.webp", {6, 6}},
    };
    for (const auto& known : kPictures)
        if (definition == known.definition)
            return {Tessaro::TextureManager::getManager()->getTexture(known.texture), known.size};
    // A definition that isn't in the table gets a null texture. Callers must check for it before
    // they draw.
    return {};
}

}
