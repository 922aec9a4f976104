#pragma once

#include "game/play/FrameRateTest.h"

namespace Fluvo {

// Measures the frame rate while a level is played, lowers the graphics quality as far as that needs, and
// saves the result.
class QualityCheck {
public:
    QualityCheck();   // with the best quality

    FrameRateTest::Step addFrame(float dt);
    const FrameRateTest& test() const { return mTest; }
    bool isFinished() const { return mIsFinished; }

private:
    FrameRateTest mTest;
    bool mIsFinished = false;
};

}
