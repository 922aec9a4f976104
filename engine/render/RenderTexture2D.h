#pragma once

#include "engine/render/Texture.h"

namespace Tessaro {

// A texture that can be drawn into, and then drawn like any other. Pairs of bind and unbind can't be nested.
//
//     target->bind();                     // unbind restores the viewport and the matrices
//     target->setViewportToTexture();
//     ...
//     target->unbind();
//
// Its rows are stored from bottom to top. So where y points down, draw it with a negative height.
class RenderTexture2D : public Texture {
public:
    static SharedPtr<RenderTexture2D> create(int width, int height,
                                             PixelFormat format = PixelFormat::RGBA8888);
    ~RenderTexture2D() override;

    void bind();
    void unbind();
    void setViewportToTexture();

    void reload() override;   // clears the texture

private:
    RenderTexture2D() : Texture("Render_To_Texture2D") {}
    void referencesStale() override;
    GLenum _attach(PixelFormat format);

    GLuint mFramebuffer = 0;
    GLint mSavedFramebuffer = 0;
    GLint mSavedViewport[4] = {};
    bool mWasCut = false;   // the scissor test was enabled before `bind`
};

}
