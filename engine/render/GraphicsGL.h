#pragma once

#include "host/OpenGL.h"

namespace Tessaro {

// How a vertex colour meets the picture below it.
enum class ColorMode {
    Multiply,
    Add   // towards the colour, the picture's shape stays: a sprite flashes white
};

// Stands between the engine and the fixed pipeline and skips every call whose effect is in place. What it
// remembers belongs to a context, and so to a thread: whoever changes these states by hand must put them
// back. Buffers and vertex-array objects are bound by hand, and released before anybody else draws.
class GraphicsGL {
public:
    static void setBlending(bool enable);
    static void setBlendFunc(bool enable, GLenum source, GLenum destination);
    static void blendPremultiplied() { setBlendFunc(true, GL_ONE, GL_ONE_MINUS_SRC_ALPHA); }

    // The unit that the next four act on: 0, or 1 for those who lay two pictures over each other.
    static void setActiveTextureUnit(int unit);
    static void setTexturing(bool enable);
    static void bindTexture(GLuint name);
    static void setTextureEnvMode(ColorMode mode);
    static void enableTextureCoordArray();
    static void disableTextureCoordArray();

    static void enableVertexArray();
    static void disableVertexArray();
    static void enableColorArray();
    static void disableColorArray();

    static void setViewport(int x, int y, int width, int height);
    static void bindFramebuffer(GLuint name);

    static void deleteTexture(GLuint name);   // every context forgets that it was bound
    static GLenum checkError();               // logs a pending error

    struct Extensions {
        bool mapBuffer = false;
        bool renderToTexture = false;
        bool compressedTextures = false;
        bool anySize = false;   // of textures: sides needn't be powers of two
    };
    static const Extensions& getExtensions();

    struct TextureUnitState {
        bool texturingEnabled = false;
        bool texCoordArrayEnabled = false;
        GLuint boundTexture = 0;
        ColorMode colorMode = ColorMode::Multiply;
    };
    struct BlendFunc {
        GLenum source = GL_ONE;
        GLenum destination = GL_ZERO;
        bool operator==(const BlendFunc&) const = default;
    };
    struct State {
        bool vertexArrayEnabled = false;
        bool colorArrayEnabled = false;
        bool blendEnabled = false;
        BlendFunc blendFunc;
        int activeTextureUnit = 0;
        TextureUnitState units[2];
    };
    static const State& getState();

    // For a new context, and after code that keeps no order: brings the pipeline to a known state.
    static void reset();
};

}
