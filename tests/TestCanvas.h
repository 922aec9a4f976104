#pragma once

#include "engine/render/GraphicsGL.h"
#include "host/FrameBuffer.h"
#include "host/OpenGL.h"
#include "host/Window.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <string>

// A screen for unit tests: real OpenGL, 720 x 1280, black. It is bound until the canvas is destroyed.
//
//     TestCanvas canvas;
//     font.print("Hello");
//     canvas.save("hello.png");                 // build/<flavour>/pictures/hello.png, to be looked at
//     EXPECT_GT(canvas.at(360, 640)[0], 200);   // red, green, blue, alpha; from the top left
class TestCanvas {
public:
    explicit TestCanvas(int width = 720, int height = 1280) : mFrame((_window(), width), height) {
        EXPECT_EQ(mFrame.status(), unsigned(GL_FRAMEBUFFER_COMPLETE));
        Tessaro::GraphicsGL::reset();   // whatever the last test left behind
        for (GLenum matrix : {GL_PROJECTION, GL_MODELVIEW}) {
            glMatrixMode(matrix);
            glLoadIdentity();
        }
        clear();
    }

    void clear() {
        mFrame.bind();
        Tessaro::GraphicsGL::setViewport(0, 0, mFrame.width(), mFrame.height());
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    }
    const Host::FrameBuffer& frame() const { return mFrame; }
    Host::Picture picture() const { return mFrame.read(); }

    const std::uint8_t* at(int x, int y) {
        mLastPicture = picture();
        return mLastPicture.at(x, y);
    }

    void save(const std::string& name) const {
        std::filesystem::create_directories("pictures");
        EXPECT_TRUE(picture().savePng("pictures/" + name));
    }

    // One for the whole program, because textures are kept from one test to the next.
    static Host::Window& window() { return _window(); }

private:
    static Host::Window& _window() {
        static const std::unique_ptr<Host::Window> sWindow = Host::openOffscreen();
        return *sWindow;
    }

    Host::FrameBuffer mFrame;
    Host::Picture mLastPicture;
};
