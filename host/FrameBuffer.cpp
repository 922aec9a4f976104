#include "host/FrameBuffer.h"

#include "host/OpenGL.h"

#include <algorithm>

namespace Host {

FrameBuffer::FrameBuffer(int width, int height) : mWidth(width), mHeight(height) {
    GLint boundTexture = 0;
    glGetIntegerv(GL_TEXTURE_BINDING_2D, &boundTexture);
    glGenTextures(1, &mTexture);
    glBindTexture(GL_TEXTURE_2D, mTexture);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glBindTexture(GL_TEXTURE_2D, boundTexture);

    glGenRenderbuffersOES(1, &mDepth);
    glBindRenderbufferOES(GL_RENDERBUFFER_OES, mDepth);
    glRenderbufferStorageOES(GL_RENDERBUFFER_OES, GL_DEPTH_COMPONENT16_OES, width, height);

    glGenFramebuffersOES(1, &mName);
    bind();
    glFramebufferTexture2DOES(GL_FRAMEBUFFER_OES, GL_COLOR_ATTACHMENT0_OES, GL_TEXTURE_2D, mTexture, 0);
    glFramebufferRenderbufferOES(GL_FRAMEBUFFER_OES, GL_DEPTH_ATTACHMENT_OES, GL_RENDERBUFFER_OES, mDepth);
    mStatus = glCheckFramebufferStatusOES(GL_FRAMEBUFFER_OES);
}

FrameBuffer::~FrameBuffer() {
    glDeleteFramebuffersOES(1, &mName);
    glDeleteRenderbuffersOES(1, &mDepth);
    glDeleteTextures(1, &mTexture);
}

void FrameBuffer::bind() const {
    glBindFramebufferOES(GL_FRAMEBUFFER_OES, mName);
    glViewport(0, 0, mWidth, mHeight);
}

Picture FrameBuffer::read() const {
    GLint bound = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING_OES, &bound);
    glBindFramebufferOES(GL_FRAMEBUFFER_OES, mName);
    Picture picture{mWidth, mHeight, std::vector<std::uint8_t>(std::size_t(mWidth) * mHeight * 4)};
    glReadPixels(0, 0, mWidth, mHeight, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
    glBindFramebufferOES(GL_FRAMEBUFFER_OES, bound);

    const std::size_t row = std::size_t(mWidth) * 4;
    for (int top = 0, bottom = mHeight - 1; top < bottom; ++top, --bottom)
        std::swap_ranges(picture.pixels.begin() + top * row, picture.pixels.begin() + (top + 1) * row,
                         picture.pixels.begin() + bottom * row);
    // The player sees the frame on black, whatever its alpha is, so the picture must be opaque.
    for (std::size_t i = 3; i < picture.pixels.size(); i += 4)
        picture.pixels[i] = 255;
    return picture;
}

}
