#pragma once

#include "game/play/FrameRateMeter.h"

namespace Fluvo {

// Measures the frame rate while a level is played, lowers the graphics quality until frames come fast enough,
// and saves the result.
class QualityCheck {
public:
    QualityCheck();   // starts with the best quality that the device can draw

    FrameRateMeter::Step addFrame(float dt);
    const FrameRateMeter& meter() const { return mMeter; }
    bool isFinished() const { return mIsFinished; }

private:
    FrameRateMeter mMeter;
    bool mIsFinished = false;
};

}
