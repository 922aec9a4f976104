#pragma once

#include "game/play/FrameRateTest.h"

namespace Fluvo {

// Measures the frame rate while a level is played, lowers the graphics quality until frames come fast enough,
// and saves the result.
class QualityCheck {
public:
    QualityCheck();   // starts with the best quality that the device can draw

    FrameRateTest::Step addFrame(float dt);
    const FrameRateTest& test() const { return mTest; }
    bool isFinished() const { return mIsFinished; }

private:
    FrameRateTest mTest;
    bool mIsFinished = false;
};

}
