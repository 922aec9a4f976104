/*
 * Lets code draw into a texture through a framebuffer object. reload() creates the framebuffer and
 * its storage and clears it; bind() then redirects drawing, and unbind() restores what bind()
 * saved. The saved values live in the object, so a bind() needs its unbind() before the same
 * texture is bound again.
 */
#include "engine/render/RenderTexture2D.h"

#include "engine/core/Logger.h"
#include "engine/render/FrameTrace.h"
#include "engine/render/GraphicsGL.h"
#include "engine/render/TexturePixels.h"

namespace Tessaro {

namespace {

const char* nameOf(GLenum status) {
    switch (status) {
    // glCheckFramebufferStatus returns 0 if the check itself fails.
    case 0:
        return "None";
    case GL_FRAMEBUFFER_INCOMPLETE_ATTACHMENT:
        return "Incomplete Attachement";
    case GL_FRAMEBUFFER_INCOMPLETE_MISSING_ATTACHMENT:
        return "Missing Attachment";
    case GL_FRAMEBUFFER_INCOMPLETE_DIMENSIONS_EXT:
        return "Incomplete Dimensions";
    case GL_FRAMEBUFFER_UNSUPPORTED:
        return "Unsupported";
    default:
        return "Unknown";
    }
}

}

RenderTexture2D::~RenderTexture2D() {
    if (mFramebuffer)
        glDeleteFramebuffers(1, &mFramebuffer);
}

SharedPtr<RenderTexture2D> RenderTexture2D::create(int width, int height, PixelFormat format) {
    SharedPtr<RenderTexture2D> texture(new RenderTexture2D);
    texture->mSettings.format = format;
    texture->_setSize(width, height);
    texture->reload();
    return texture;
}

void RenderTexture2D::bind() {
    FrameTrace::suspend();
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &mSavedFramebuffer);
    glGetIntegerv(GL_VIEWPORT, mSavedViewport);
    // Code that draws into the texture may load its own projection; the pushed matrices let
    // unbind() bring the outer one back.
    for (GLenum mode : {GL_PROJECTION, GL_MODELVIEW}) {
        glMatrixMode(mode);
        glPushMatrix();
    }
    GraphicsGL::bindFramebuffer(mFramebuffer);
    // The scissor rectangle was set for the outer target and would cut the drawing in the texture.
    mWasCut = glIsEnabled(GL_SCISSOR_TEST);
    glDisable(GL_SCISSOR_TEST);
}

void RenderTexture2D::unbind() {
    if (mWasCut)
        glEnable(GL_SCISSOR_TEST);
    GraphicsGL::bindFramebuffer(mSavedFramebuffer);
    const GLint* v = mSavedViewport;
    GraphicsGL::setViewport(v[0], v[1], v[2], v[3]);
    for (GLenum mode : {GL_PROJECTION, GL_MODELVIEW}) {
        glMatrixMode(mode);
        glPopMatrix();
    }
    FrameTrace::resume();
    FrameTrace::textureChanged(mName);
}

void RenderTexture2D::setViewportToTexture() { GraphicsGL::setViewport(0, 0, int(mSize.x), int(mSize.y)); }

void RenderTexture2D::referencesStale() {
    // The name is gone with its context. If it were kept, the destructor could delete a
    // framebuffer of a newer context, and reload() wouldn't create a new one.
    mFramebuffer = 0;
    Texture::referencesStale();
}

void RenderTexture2D::reload() {
    GLint outer = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &outer);
    if (!mFramebuffer)
        glGenFramebuffers(1, &mFramebuffer);
    GraphicsGL::bindFramebuffer(mFramebuffer);
    // If the driver can't render to the requested format, RGBA8888 storage replaces it.
    // mSettings.format keeps the requested one, so the next reload() tries that first again.
    if (const GLenum status = _attach(mSettings.format); status != GL_FRAMEBUFFER_COMPLETE) {
        Logger::printf("Tessaro", Logger::Error, "failed to make complete framebuffer object %x: %s\n",
                       status, nameOf(status));
        if (mSettings.format != PixelFormat::RGBA8888)
            _attach(PixelFormat::RGBA8888);
    }
    // Storage that is allocated without pixels has undefined contents.
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    GraphicsGL::bindFramebuffer(outer);
}

GLenum RenderTexture2D::_attach(PixelFormat pixelFormat) {
    _bindStorage();
    const auto [format, type] = layoutOf(pixelFormat);
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(format), int(mStorageSize.x), int(mStorageSize.y), 0, format, type,
                 nullptr);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, mName, 0);
    return glCheckFramebufferStatus(GL_FRAMEBUFFER);
}

}
