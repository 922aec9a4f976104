#pragma once

namespace Fluvo {

// Finds the best quality at which frames come fast enough. The first second warms up; then each quality gets
// four seconds. The two longest frames of all never count.
class FrameRateTest {
public:
    explicit FrameRateTest(int quality) : mQuality(quality) {}

    enum Step { Measuring, Lowered, Finished };
    Step addFrame(float dt);

    int getQuality() const { return mQuality; }
    float getProgress() const;          // of this quality, 0 to 1
    float getFramesPerSecond() const;   // 0 before there are any
    bool isHighDetail() const { return mHighDetail; }

private:
    float _average() const;

    int mQuality;
    float mTime = 0;
    int mFrames = 0;
    bool mIsWarm = false;
    bool mHighDetail = true;
    float mLongest = 0;
    float mSecondLongest = 0;
};

}
