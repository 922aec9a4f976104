/*
 * Draws a small scene once between FrameTrace::begin and end, which hands back the rectangles that
 * changed, and then once more per rectangle while a Drawing for it is alive. The tests move, swap
 * or reload something and look at how many pixels that took. Several then compare the picture
 * pieced together this way with one that was drawn in full.
 */
#include "engine/render/FrameTrace.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/render/ProgrammaticTexture2D.h"
#include "engine/render/Projection.h"
#include "engine/render/RenderTexture2D.h"
#include "engine/render/SpriteBatch.h"
#include "tests/TestCanvas.h"

#include <numeric>

using namespace Tessaro;

namespace {

// A frame with two squares, one in each half of the screen.
class Frames : public testing::Test {
protected:
    Frames() {
        // The trace is shared by all tests, so without this the first frame would be compared with
        // the last one of another test.
        FrameTrace::forget();
        GraphicsGL::setViewport(0, 0, 720, 1280);
        draw();
    }

    // Returns how many pixels were drawn again.
    int draw() {
        FrameTrace::begin(720, 1280);
        _drawAll();
        mParts = FrameTrace::end();
        for (const FrameTrace::Part& part : mParts) {
            // The clear comes after the Drawing, since outside this part the old picture has to
            // survive.
            const FrameTrace::Drawing drawing(part);
            glClear(GL_COLOR_BUFFER_BIT);
            _drawAll();
        }
        return std::accumulate(mParts.begin(), mParts.end(), 0, [](int sum, const FrameTrace::Part& part) {
            return sum + part.width * part.height;
        });
    }
    void expectWholePicture() {
        const auto parts = mCanvas.picture().pixels;
        FrameTrace::forget();
        EXPECT_EQ(draw(), 720 * 1280);
        EXPECT_TRUE(parts == mCanvas.picture().pixels);
    }

    TestCanvas mCanvas;
    SharedPtr<Texture> mPicture = ProgrammaticTexture2D::create("frames", 8, 8, {200, 100, 50});
    Vector2 mUpper = {300, 200}, mLower = {400, 1000};
    std::vector<FrameTrace::Part> mParts;
    SharedPtr<RenderTexture2D> mTarget;   // if there is one, it is drawn again in each frame
    Color mTargetColor;

private:
    void _drawAll() {
        if (mTarget) {
            mTarget->bind();
            mTarget->setViewportToTexture();
            useScreenProjection({64, 64});
            mBatch.start();
            mBatch.drawQuad({.centre = {32, 32}, .size = {64, 64}, .color = mTargetColor});
            mBatch.flush();
            mTarget->unbind();
        }
        useScreenProjection();
        mBatch.start(BatchMode::InOrder);
        mBatch.drawQuad({.centre = {360, 640}, .size = {720, 1280}, .color = {20, 30, 40}});
        for (Vector2 place : {mUpper, mLower})
            mBatch.drawQuad(mPicture, {.centre = place, .size = {60.5f, 60.5f}, .angle = 0.3f});
        if (mTarget)
            mBatch.drawQuad(mTarget, {.centre = {100, 600}, .size = {64, 64}});
        mBatch.flush();
    }

    SpriteBatch mBatch;
};

TEST_F(Frames, NothingIsDrawnWhereNothingChanges) {
    EXPECT_EQ(draw(), 0);
    mUpper.x += 5;
    const int pixels = draw();
    // Turned by 0.3, the square is about 76 pixels wide and high, so with the step of 5 some 81 by
    // 76 pixels change.
    EXPECT_GT(pixels, 60 * 60);
    EXPECT_LT(pixels, 160 * 160);
    expectWholePicture();
}

TEST_F(Frames, DistantChangesAreDrawnSeparately) {
    mUpper.x += 5;
    mLower.x += 5;
    // One rectangle around both squares would take about 181 by 876 pixels, far more than the
    // 51200 allowed here.
    EXPECT_LT(draw(), 2 * 160 * 160);
    EXPECT_EQ(mParts.size(), 2u);
    expectWholePicture();
}

TEST_F(Frames, AChangedOrderIsDrawnToo) {
    mLower = {320, 200};
    draw();
    // The two squares overlap and use the same picture, so after the swap only their order
    // differs.
    std::swap(mUpper, mLower);
    EXPECT_GT(draw(), 60 * 60);
    expectWholePicture();
}

TEST_F(Frames, APictureThatIsDecodedAnewIsDrawnAgain) {
    mPicture->reload();
    EXPECT_GT(draw(), 2 * 60 * 60);
    EXPECT_EQ(draw(), 0);
}

TEST_F(Frames, ARenderTextureShowsWhatWasDrawnLast) {
    mTarget = RenderTexture2D::create(64, 64);
    for (const Color color : {Color(255, 0, 0), Color(0, 255, 0)}) {
        mTargetColor = color;
        mUpper.x += 5;   // far from the texture, so that the parts that are drawn again don't contain it
        EXPECT_LT(draw(), 720 * 1280 / 4);
        // In the second round the quad showing the target is the same as before; only its content
        // went from red to green.
        EXPECT_EQ(mCanvas.at(100, 600)[0], color.r);
        EXPECT_EQ(mCanvas.at(100, 600)[1], color.g);
    }
    expectWholePicture();
}

}
