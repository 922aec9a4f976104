// Drawing off screen: what a test or a script draws can be read back and saved, and a second thread can load
// textures for the first one.

#include "tests/TestCanvas.h"

#include <thread>

namespace {

void drawTriangle(float depth) {
    const GLfloat corners[] = {-1, 1, depth, 1, 1, depth, -1, -1, depth};   // the upper left half
    glEnableClientState(GL_VERTEX_ARRAY);
    glVertexPointer(3, GL_FLOAT, 0, corners);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glDisableClientState(GL_VERTEX_ARRAY);
}

TEST(Canvas, PicturesStartAtTheTopAndKeepDepth) {
    TestCanvas canvas;
    glEnable(GL_DEPTH_TEST);
    glColor4f(1, 0.5f, 0, 1);
    drawTriangle(0);
    glColor4f(0, 0, 1, 1);
    drawTriangle(0.5f);   // behind the first one
    glDisable(GL_DEPTH_TEST);
    glColor4f(1, 1, 1, 1);
    canvas.save("canvas.png");

    const Host::Picture picture = canvas.picture();
    EXPECT_EQ(std::vector<int>(picture.at(5, 5), picture.at(5, 5) + 4), (std::vector<int>{255, 128, 0, 255}));
    EXPECT_EQ(std::vector<int>(picture.at(700, 1270), picture.at(700, 1270) + 4),
              (std::vector<int>{0, 0, 0, 255}));
    EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR));
}

TEST(Canvas, TheMainContextHasTexturesOfTheLoadingOne) {
    TestCanvas canvas(64, 64);
    GLuint texture = 0;
    std::thread([&] {
        ASSERT_TRUE(TestCanvas::window().makeCurrent(Host::Context::Loading));
        glGenTextures(1, &texture);
        glBindTexture(GL_TEXTURE_2D, texture);
        glFinish();
        EXPECT_TRUE(TestCanvas::window().makeCurrent(Host::Context::None));
    }).join();
    EXPECT_TRUE(glIsTexture(texture));
    glDeleteTextures(1, &texture);
}

}
