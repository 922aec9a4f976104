#pragma once

#include "host/OpenGL.h"

namespace Tessaro {

// How a vertex colour is combined with the picture.
enum class ColorMode {
    Multiply,
    Add   // adds the colour and keeps the picture's shape, so that a sprite can flash white
};

// Sets the states of the fixed pipeline, and skips calls that would change nothing. The states are remembered
// for each thread, because each thread has its own context. Code that changes these states directly must
// restore them. Buffers and vertex-array objects are bound directly, and must be released before other code
// draws.
class GraphicsGL {
public:
    static void setBlending(bool enable);
    static void setBlendFunc(bool enable, GLenum source, GLenum destination);
    static void blendPremultiplied() { setBlendFunc(true, GL_ONE, GL_ONE_MINUS_SRC_ALPHA); }

    // Selects the texture unit that the next five functions change. Unit 1 is for a second picture on the
    // same triangles.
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

    static void deleteTexture(GLuint name);   // no thread then assumes that it is still bound
    static GLenum checkError();               // logs a pending error

    struct Extensions {
        bool mapBuffer = false;
        bool renderToTexture = false;
        bool compressedTextures = false;
        bool anySize = false;   // the sides of textures needn't be powers of two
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

    // Sets all states to known values: for a new context, and after code that doesn't restore them.
    static void reset();
};

}
