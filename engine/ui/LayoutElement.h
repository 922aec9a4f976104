#pragma once

#include "engine/core/Color.h"
#include "engine/core/SharedPtr.h"
#include "engine/files/Xml.h"
#include "engine/ui/Sides.h"

#include <string>

namespace Tessaro {

class Texture;

// An element of a layout file. Readers change their target only when the attribute is there, and say whether
// it was:
//
//     element.read("maxTime", maxTime);
class LayoutElement {
public:
    LayoutElement(const XMLNodeIterator& node, std::string texturePath)
        : mNode(node), mTexturePath(std::move(texturePath)) {}

    bool has(const char* name) const { return mNode.hasAttribute(name); }
    std::string getText(const char* name) const { return mNode.getAttribute(name).asString(); }
    int getInt(const char* name, int missing = -1) const;
    bool isTrue(const char* name) const;   // false, too, when it is missing

    bool read(const char* name, std::string& text) const;   // not when it is empty
    bool read(const char* name, bool& flag) const;          // "true" and "yes"; anything else is false
    bool read(const char* name, int& number) const;
    bool read(const char* name, float& number) const;
    bool read(const char* name, Vector2& pair) const;   // "x y"
    bool read(const char* name, Color& color) const;    // "r g b" or "r g b a"; handed on premultiplied

    bool readRatio(const char* name, float& ratio) const;       // "4:3" or a number
    bool readPixels(const char* name, Vector2& pixels) const;   // "0.5 0 0 20": shares of the screen, pixels
    bool readMillimetres(const char* name, Vector2& pixels) const;
    // The first of these two that has a size; the ratio, when it is there, gives the height.
    bool readPartSize(const char* millimetres, const char* pixels, const char* ratio, Vector2& size) const;

    // "padding" for all sides, and "paddingL", "paddingR", "paddingT" and "paddingB" for each.
    bool readSides(const std::string& name, Sides& sides) const;

    bool readTexture(const char* name, SharedPtr<Texture>& texture) const;
    bool readWords(const char* key, const char* literal, std::string& words) const;   // the literal one wins

private:
    XMLNodeIterator mNode;
    std::string mTexturePath;
};

}
