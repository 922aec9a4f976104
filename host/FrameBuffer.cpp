/*
 * Draws a frame into a texture and copies it back as an upright picture. The constructor creates
 * the texture and the depth buffer, attaches both to a frame buffer and keeps the completeness
 * check for status(). It leaves that frame buffer and its viewport bound, as bind() does before
 * each later frame, while read() puts back whatever was bound before it.
 */
#include "host/FrameBuffer.h"

#include "host/OpenGL.h"

#include <algorithm>

namespace Host {

FrameBuffer::FrameBuffer(int width, int height) : mWidth(width), mHeight(height) {
    GLint boundTexture = 0;
    glGetIntegerv(GL_TEXTURE_BINDING_2D, &boundTexture);
    glGenTextures(1, &mTexture);
    glBindTexture(GL_TEXTURE_2D, mTexture);
    // There is only one mipmap level, and OpenGL's default filter for shrinking needs them all, so
    // without this line the texture would count as incomplete.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glBindTexture(GL_TEXTURE_2D, boundTexture);

    glGenRenderbuffers(1, &mDepth);
    glBindRenderbuffer(GL_RENDERBUFFER, mDepth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT16, width, height);

    glGenFramebuffers(1, &mName);
    bind();
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, mTexture, 0);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, mDepth);
    mStatus = glCheckFramebufferStatus(GL_FRAMEBUFFER);
}

FrameBuffer::~FrameBuffer() {
    glDeleteFramebuffers(1, &mName);
    glDeleteRenderbuffers(1, &mDepth);
    glDeleteTextures(1, &mTexture);
}

void FrameBuffer::bind() const {
    glBindFramebuffer(GL_FRAMEBUFFER, mName);
    glViewport(0, 0, mWidth, mHeight);
}

Picture FrameBuffer::read() const {
    // Doesn't use bind(), because that would also change the viewport of whoever is drawing.
    GLint bound = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &bound);
    glBindFramebuffer(GL_FRAMEBUFFER, mName);
    Picture picture{mWidth, mHeight, std::vector<std::uint8_t>(std::size_t(mWidth) * mHeight * 4)};
    glReadPixels(0, 0, mWidth, mHeight, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
    glBindFramebuffer(GL_FRAMEBUFFER, bound);

    // OpenGL delivers the bottom row first. With 5 rows, 0 and 4 change places, then 1 and 3, and
    // row 2 stays.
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
