#pragma once

#include "engine/core/Color.h"
#include "engine/core/SharedPtr.h"
#include "engine/files/Xml.h"
#include "engine/ui/Sides.h"

#include <string>

namespace Tessaro {

class Texture;

// An element of a layout file. The `read` functions only change their target if the attribute exists, and
// return whether it does:
//
//     element.read("maxTime", maxTime);
class LayoutElement {
public:
    LayoutElement(const XMLNodeIterator& node, std::string texturePath)
        : mNode(node), mTexturePath(std::move(texturePath)) {}

    bool has(const char* name) const { return mNode.hasAttribute(name); }
    std::string getText(const char* name) const { return mNode.getAttribute(name).asString(); }
    int getInt(const char* name, int missing = -1) const;
    bool isTrue(const char* name) const;   // also false if it is missing

    bool read(const char* name, std::string& text) const;   // an empty text counts as missing
    bool read(const char* name, bool& flag) const;          // "true" and "yes"; anything else is false
    bool read(const char* name, int& number) const;
    bool read(const char* name, float& number) const;
    bool read(const char* name, Vector2& pair) const;   // "x y"
    bool read(const char* name, Color& color) const;    // "r g b" or "r g b a"; becomes premultiplied

    bool readRatio(const char* name, float& ratio) const;   // "4:3" or a number
    // "0.5 0 0 20": x and y as fractions of the screen, then pixels to add to x and y.
    bool readPixels(const char* name, Vector2& pixels) const;
    bool readMillimetres(const char* name, Vector2& pixels) const;
    // Reads a size in millimetres or, if that is missing or 0, in pixels. With a ratio, the height in pixels
    // is computed from the width.
    bool readPartSize(const char* millimetres, const char* pixels, const char* ratio, Vector2& size) const;

    // "padding" for all sides, and "paddingL", "paddingR", "paddingT" and "paddingB" for each.
    bool readSides(const std::string& name, Sides& sides) const;

    bool readTexture(const char* name, SharedPtr<Texture>& texture) const;
    // `literal` is an attribute with the text itself, `key` one with a key of the text table. `literal` is
    // preferred.
    bool readWords(const char* key, const char* literal, std::string& words) const;

private:
    XMLNodeIterator mNode;
    std::string mTexturePath;
};

}
