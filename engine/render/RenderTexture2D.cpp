#include "engine/render/RenderTexture2D.h"

#include "engine/core/Logger.h"
#include "engine/render/GraphicsGL.h"

namespace Tessaro {

RenderTexture2D::RenderTexture2D() : Texture("Render_To_Texture2D") {}

RenderTexture2D::~RenderTexture2D() {
    if (mFramebuffer)
        glDeleteFramebuffersOES(1, &mFramebuffer);
}

SharedPtr<RenderTexture2D> RenderTexture2D::create(int width, int height, PixelFormat format) {
    SharedPtr<RenderTexture2D> texture(new RenderTexture2D);
    texture->mSettings.format = format;
    texture->_setSize(width, height);
    texture->reload();
    return texture;
}

void RenderTexture2D::bind() {
    if (mName == kNoTexture)
        reload();
    glGetIntegerv(GL_FRAMEBUFFER_BINDING_OES, &mSavedFramebuffer);
    glGetIntegerv(GL_VIEWPORT, mSavedViewport);
    for (GLenum mode : {GL_PROJECTION, GL_MODELVIEW}) {
        glMatrixMode(mode);
        glPushMatrix();
    }
    GraphicsGL::bindFramebuffer(mFramebuffer);
}

void RenderTexture2D::unbind() {
    GraphicsGL::bindFramebuffer(mSavedFramebuffer);
    const GLint* v = mSavedViewport;
    GraphicsGL::setViewport(v[0], v[1], v[2], v[3]);
    for (GLenum mode : {GL_PROJECTION, GL_MODELVIEW}) {
        glMatrixMode(mode);
        glPopMatrix();
    }
}

void RenderTexture2D::setViewportToTexture() { GraphicsGL::setViewport(0, 0, int(mSize.x), int(mSize.y)); }

void RenderTexture2D::invalidate() {
    mFramebuffer = 0;
    Texture::invalidate();
}

void RenderTexture2D::reload() {
    GLint outer = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING_OES, &outer);
    if (!mFramebuffer)
        glGenFramebuffersOES(1, &mFramebuffer);
    GraphicsGL::bindFramebuffer(mFramebuffer);
    _create();
    _allocate(mSettings.format);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    GraphicsGL::bindFramebuffer(outer);
}

void RenderTexture2D::_allocate(PixelFormat) {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, int(mStorageSize.x), int(mStorageSize.y), 0, GL_RGBA,
                 GL_UNSIGNED_BYTE, nullptr);
    glFramebufferTexture2DOES(GL_FRAMEBUFFER_OES, GL_COLOR_ATTACHMENT0_OES, GL_TEXTURE_2D, mName, 0);
}

}
