/*
 * Builds the shared flip-books of sprites from XML or from a binary collection. Both readers fill
 * a list of frames and a sequence that repeats a frame's index once for each slot it is shown, and
 * both get their textures from the texture manager while reading. The binary reader relies on the
 * state of BinaryReader: a failed read ends the loops, and the whole collection is then rejected.
 */
#include "engine/scene/SpriteFiles.h"

#include "engine/core/BinaryReader.h"
#include "engine/core/ColorTools.h"
#include "engine/core/Trigonometry.h"
#include "engine/files/Xml.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/SpriteAnimation.h"

#include <algorithm>

namespace Tessaro {

namespace {

// Higher numbers mean that the file is broken.
constexpr int kMostSlots = 10000;
// The lower limit used with it, 0.001, keeps getDuration() from dividing by zero.
constexpr float kMostPerSecond = 1000;

// `scale` multiplies the size of the picture.
SpriteFrame frameOf(const std::string& picture, Vector2 offset, Vector2 scale, float angle, Color color) {
    SharedPtr<Texture> texture = TextureManager::getManager()->getTexture(picture);
    return {offset + texture->getOffset(), texture->getSize() * scale, angle, color, texture};
}

SpriteFrame readFrame(const XMLNodeIterator& element, const std::string& basePath) {
    // A frame without a name is a deliberate gap: it has no texture, but it still takes up its
    // slots.
    if (!element.hasAttribute("name"))
        return {.color = {0, 0, 0, 0}};
    PropertyList values = element.getAttributes();
    Color color = values.keyExists("color") ? strToColorRGB(values.getString("color")) : Color();
    if (values.keyExists("alphaPercent"))
        color = faded(color, values.getFloat("alphaPercent"));
    // The frame stores radians, so "angleDeg" is converted; it wins if both attributes are
    // present.
    float angle =
        values.keyExists("angleDeg") ? values.getFloat("angleDeg") * kDegree : values.getFloat("angleRad");
    // No separator is added between the two parts, so the base path has to end with its own slash.
    return frameOf(basePath + values.getString("name"), values.getVector2("offset"),
                   values.getVector2("scale", {1, 1}), angle, color);
}

SharedPtr<const SpriteFrames> readAnimation(const XMLNodeIterator& element) {
    PropertyList values = element.getAttributes();
    if (std::string atlas = values.getString("atlas"); !atlas.empty())
        TextureManager::getManager()->loadAtlas(atlas);
    SpriteFrames frames;
    frames.name = values.getString("name");
    frames.playbackMode = playbackModeFromName(values.getString("playbackMode"));
    frames.framesPerSecond = std::clamp(values.getFloat("fps", 1), 0.001f, kMostPerSecond);
    std::string basePath = values.getString("textureBasePath");
    for (auto frame = element.getChildNamedIterator("Frame"); frame; ++frame) {
        Property repeat;
        // "repeat" counts the additional slots: 2 gives 3 slots, and 0, a negative number or no
        // attribute gives 1. The limit is applied before adding 1, so the sum can't overflow.
        int slots =
            frame.getAttribute("repeat", repeat) ? std::clamp(repeat.asInt(), 0, kMostSlots - 1) + 1 : 1;
        // The size is the index of the frame that the next line appends, so this has to come
        // first. A first frame with 3 slots and a second with 1 give the sequence 0, 0, 0, 1.
        frames.sequence.insert(frames.sequence.end(), slots, int(frames.frames.size()));
        frames.frames.push_back(readFrame(frame, basePath));
    }
    return std::make_shared<const SpriteFrames>(std::move(frames));
}

SharedPtr<const SpriteFrames> readAnimation(BinaryReader& reader) {
    SpriteFrames frames;
    frames.name = reader.readString();
    // The reader is checked too, so that no atlas is loaded under a name that couldn't be read
    // completely.
    if (std::string atlas = reader.readString(); !atlas.empty() && reader)
        TextureManager::getManager()->loadAtlas(atlas);
    frames.framesPerSecond = std::clamp(reader.readFloat(), 0.001f, kMostPerSecond);
    reader.skip(sizeof(std::int16_t));   // loop count, unused
    const int mode = reader.readUInt16();
    frames.playbackMode = mode <= kPlayPingPong ? PlaybackMode(mode) : kPlayOnce;
    for (std::uint32_t left = reader.readUInt32(); left && reader; --left) {
        std::string picture = reader.readString();
        // Declarations are evaluated from left to right, so the offset is read before the scale.
        // As arguments of a function call, the two reads would have no fixed order.
        Vector2 offset = reader.read<Vector2>(), scale = reader.read<Vector2>();
        float angle = reader.readFloat();
        Color color = reader.read<Color>();
        std::uint32_t slots = reader.readUInt32();
        // This check has to come before the insertion, which would otherwise allocate memory for
        // whatever number a damaged file contains. Unlike "repeat" in XML, the number is the
        // total, so 0 adds a frame that no slot shows.
        if (!reader || slots > std::uint32_t(kMostSlots))
            return nullptr;
        frames.sequence.insert(frames.sequence.end(), slots, int(frames.frames.size()));
        frames.frames.push_back(picture.empty() ? SpriteFrame{.color = {0, 0, 0, 0}}
                                                : frameOf(picture, offset, scale, angle, color));
    }
    // If the reader failed at the number of frames, the result is not null; readSpriteCollection()
    // notices the failure when it checks the reader itself.
    return std::make_shared<const SpriteFrames>(std::move(frames));
}

}

bool readSprite(std::string_view bytes, SpriteDescription& sprite, const std::string& file) {
    XMLDocument document(bytes.data(), bytes.size(), "Sprite", file);
    if (!document)
        return false;
    auto root = document.getRootIterator();
    for (auto animation = root.getChildNamedIterator("Animation"); animation; ++animation)
        sprite.push_back(readAnimation(animation));
    return true;
}

bool readSpriteCollection(std::string_view bytes,
                          std::vector<std::pair<std::string, SpriteDescription>>& sprites) {
    constexpr std::uint32_t kMagic = 0xC081DA00;
    BinaryReader reader(bytes);
    if (reader.readUInt32() != kMagic || reader.readUInt32() != 1)
        return false;
    reader.skip(8);

    struct Folder {
        std::string path;
        std::uint32_t left;   // number of folders in it that haven't been read yet
    };
    // The stack replaces recursion. It starts with a nameless folder that contains one other, the
    // root of the file.
    std::vector<Folder> open = {{"", 1}};
    while (!open.empty()) {
        if (open.back().left == 0) {
            open.pop_back();
            continue;
        }
        --open.back().left;
        // Each name is added to the path of the folder on top of the stack: "map/" and "gate" give
        // "map/gate/", and a sprite "door" in it becomes "map/gate/door".
        std::string path = open.back().path + reader.readString() + "/";
        reader.skip(4);
        std::uint32_t spriteCount = reader.readUInt32(), folderCount = reader.readUInt32();
        for (; spriteCount && reader; --spriteCount) {
            sprites.emplace_back(path + reader.readString(), SpriteDescription());
            for (std::uint32_t left = reader.readUInt32(); left && reader; --left)
                if (auto animation = readAnimation(reader))
                    sprites.back().second.push_back(std::move(animation));
                else
                    return false;
        }
        // After a failed read the number of folders means nothing, so it must not get onto the
        // stack.
        if (!reader)
            return false;
        open.push_back({std::move(path), folderCount});
    }
    // Bytes left over after the last folder also make the file invalid.
    return reader.eob();
}

}
