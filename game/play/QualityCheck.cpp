#include "game/play/QualityCheck.h"

#include "engine/render/GraphicsGL.h"
#include "game/data/settings/GraphicsQuality.h"

namespace Fluvo {

QualityCheck::QualityCheck()
    : mTest(Tessaro::GraphicsGL::getExtensions().renderToTexture ? GraphicsQuality::kBest : 1) {
    GraphicsQuality::set(mTest.getQuality());
}

FrameRateTest::Step QualityCheck::addFrame(float dt) {
    const FrameRateTest::Step step = mTest.addFrame(dt);
    GraphicsQuality::setHighDetail(mTest.isHighDetail());
    GraphicsQuality::set(mTest.getQuality());
    mIsFinished = step == FrameRateTest::Finished;
    if (mIsFinished)
        GraphicsQuality::save();
    return step;
}

}
