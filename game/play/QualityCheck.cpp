/*
 * Feeds frame times to the meter and applies the quality it chooses at once, so that the next
 * frames are measured with it.
 */
#include "game/play/QualityCheck.h"

#include "engine/render/GraphicsGL.h"
#include "game/data/settings/GraphicsQuality.h"

namespace Fluvo {

QualityCheck::QualityCheck()
    : mMeter(Tessaro::GraphicsGL::getExtensions().renderToTexture ? GraphicsQuality::kBest : 1) {
    GraphicsQuality::set(mMeter.getQuality());
}

FrameRateMeter::Step QualityCheck::addFrame(float dt) {
    const FrameRateMeter::Step step = mMeter.addFrame(dt);
    GraphicsQuality::setHighDetail(mMeter.isHighDetail());
    GraphicsQuality::set(mMeter.getQuality());
    // Follows the latest step only, so callers must stop adding frames once it is true.
    mIsFinished = step == FrameRateMeter::Finished;
    if (mIsFinished)
        GraphicsQuality::save();
    return step;
}

}
