#pragma once

#include "host/Picture.h"

namespace Host {

// A colour texture and a depth buffer that a frame is drawn into. Needs a current OpenGL context.
class FrameBuffer {
public:
    FrameBuffer(int width, int height);
    ~FrameBuffer();
    FrameBuffer(const FrameBuffer&) = delete;
    FrameBuffer& operator=(const FrameBuffer&) = delete;

    void bind() const;   // also sets the viewport to its size
    Picture read() const;
    unsigned status() const { return mStatus; }   // GL_FRAMEBUFFER_COMPLETE if it can be drawn into
    unsigned name() const { return mName; }
    unsigned texture() const { return mTexture; }   // its first row is the bottom of the picture
    int width() const { return mWidth; }
    int height() const { return mHeight; }

private:
    const int mWidth;
    const int mHeight;
    unsigned mName = 0;
    unsigned mTexture = 0;
    unsigned mDepth = 0;
    unsigned mStatus = 0;
};

}
