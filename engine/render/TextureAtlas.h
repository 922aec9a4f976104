#pragma once

#include "engine/render/Texture.h"

#include <vector>

namespace Tessaro {

class XMLDocument;

// A small picture that is a part of a large one, the atlas page. The page is loaded when
// TextureManager::getTexture is first called for one of its pictures.
class Subtexture : public Texture {
public:
    struct Place {
        Vector2 uvMin;   // fractions of the page
        Vector2 uvMax;
        Vector2 size;   // the size at which it is drawn
        Vector2 offset;
    };
    Subtexture(std::string name, std::string pageFile, const Place& place);

    void bindPage();
    void releasePage() { mPage.reset(); }

private:
    const std::string mPageFile;
    const Place mPlace;
};

// An "ImageList" document. The root is the only page, or contains "Page" elements. `rect` is the left, top,
// width and height in pixels of the page; `drawScale` is the scale at which the pictures are drawn.
//
//     <ImageList imgSize="128 64" file="/Fluvo/Textures/ui.webp" textureBasePath="ui/" drawScale="0.5">
//         <Image name="button" rect="10 20 30 40" offset="0 0"/>
struct TextureAtlas {
    std::vector<std::string> pages;
    std::vector<SharedPtr<Subtexture>> pictures;

    explicit TextureAtlas(const XMLDocument& document);
};

}
