/*
 * Turns an atlas document into Subtextures, which draw through the texture of their page. The
 * TextureAtlas constructor computes each picture's place as fractions of the page, without loading
 * the page. bindPage later gets the page from TextureManager and fits the fractions to it; until
 * then mPage is null.
 */
#include "engine/render/TextureAtlas.h"

#include "engine/files/Xml.h"
#include "engine/render/TextureManager.h"

#include <cmath>
#include <cstdio>

namespace Tessaro {

Subtexture::Subtexture(std::string name, std::string pageFile, const Place& place)
    : Texture(std::move(name)), mPageFile(std::move(pageFile)), mPlace(place) {
    mSize = mStorageSize = place.size;
    mUVMin = place.uvMin;
    mUVMax = place.uvMax;
    mOffset = place.offset;
}

void Subtexture::bindPage() {
    if (mPage)
        return;
    mPage = TextureManager::getManager()->getTexture(mPageFile);
    // Starts from mPlace, not from the current values, so binding again after releasePage doesn't
    // scale twice. A fraction of 0.5 on a page whose getUVMax is 0.75 becomes 0.375.
    mUVMin = mPlace.uvMin * mPage->getUVMax();   // the texture may be larger than the page
    mUVMax = mPlace.uvMax * mPage->getUVMax();
}

TextureAtlas::TextureAtlas(const XMLDocument& document) {
    const auto readPage = [this](const XMLNodeIterator& page) {
        const Vector2 pageSize = page.getAttribute("imgSize").asVector2();
        // Guards the divisions below; the page is left out together with its pictures.
        if (!(pageSize.x > 0 && pageSize.y > 0))
            return;
        const std::string folder = page.getAttribute("textureBasePath").asString();
        const float drawScale = page.hasAttribute("drawScale") ? page.getAttribute("drawScale").asFloat() : 1;
        pages.push_back(page.getAttribute("file").asString());
        for (auto image = page.getChildNamedIterator("Image"); image; ++image) {
            float x = 0, y = 0, width = 0, height = 0;
            std::sscanf(image.getAttribute("rect").asString().c_str(), "%f %f %f %f", &x, &y, &width,
                        &height);
            // With the header's example, the corners are (10 / 128, 20 / 64) and (40 / 128, 60 /
            // 64), and the drawn size is 15 x 20.
            const Subtexture::Place place{Vector2(x, y) / pageSize,
                                          Vector2(x + width, y + height) / pageSize,
                                          {std::floor(width * drawScale), std::floor(height * drawScale)},
                                          image.getAttribute("offset").asVector2()};
            pictures.push_back(std::make_shared<Subtexture>(folder + image.getAttribute("name").asString(),
                                                            pages.back(), place));
        }
    };
    const XMLNodeIterator root = document.getRootIterator();
    if (root.hasAttribute("imgSize"))
        readPage(root);
    else
        for (auto page = root.getChildNamedIterator("Page"); page; ++page)
            readPage(page);
}

}
