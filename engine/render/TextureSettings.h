#pragma once

#include "engine/core/Color.h"
#include "engine/render/Image.h"
#include "host/OpenGL.h"

#include <string>

namespace Tessaro {

class XMLNodeIterator;

// How one picture is treated on its way to the graphics card and sampled there.
struct TextureSettings {
    PixelFormat format = PixelFormat::RGBA8888;
    GLint minFilter = GL_LINEAR;   // a mipmap filter has the smaller pictures made when the texture loads
    GLint magFilter = GL_LINEAR;
    GLint wrapS = GL_CLAMP_TO_EDGE;
    GLint wrapT = GL_CLAMP_TO_EDGE;
    bool premultiplyAlpha = true;   // files hold full colours, blending expects them multiplied
    bool alwaysInMemory = false;    // a mild memory warning spares it

    // Pixels with less alpha than this and a colour close to the clip colour become clear.
    float alphaClip = 0;
    Color clipColor = {0, 0, 0};
    float clipTolerance = 0;

    // Set from code only.
    bool greyscale = false;
    bool tint = false;
    float tintFactors[4] = {1, 1, 1, 1};
    float brightness = 1;

    // For names asked without a known extension.
    std::string uncompressedExtension;

    bool operator==(const TextureSettings&) const = default;

    // Takes the attributes that are there and understood.
    void read(const XMLNodeIterator& element);
};

}
