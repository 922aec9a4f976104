#pragma once

#include "engine/core/Color.h"
#include "engine/render/Image.h"
#include "host/OpenGL.h"

#include <string>

namespace Tessaro {

class XMLNodeIterator;

// How a picture is converted for the graphics card, and how it is filtered there.
struct TextureSettings {
    PixelFormat format = PixelFormat::RGBA8888;
    GLint minFilter = GL_LINEAR;   // a mipmap filter also creates smaller pictures when the texture is loaded
    GLint magFilter = GL_LINEAR;
    GLint wrapS = GL_CLAMP_TO_EDGE;
    GLint wrapT = GL_CLAMP_TO_EDGE;
    bool premultiplyAlpha = true;   // multiplies the colours by their alpha, as blending expects
    bool alwaysInMemory = false;    // stays when it is unused, see TextureManager::releaseUnused

    // Pixels with less alpha than this become transparent if they are about as bright as the clip colour.
    float alphaClip = 0;
    Color clipColor = {0, 0, 0};
    float clipTolerance = 0;

    // Settings files don't contain these; only code sets them.
    bool greyscale = false;
    bool tint = false;
    float tintFactors[4] = {1, 1, 1, 1};
    float brightness = 1;

    // The extension of the file to load if the requested name has no known extension.
    std::string uncompressedExtension;

    bool operator==(const TextureSettings&) const = default;

    // Missing attributes and unknown words leave the values unchanged.
    void read(const XMLNodeIterator& element);
};

}
