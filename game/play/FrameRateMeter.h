#pragma once

namespace Fluvo {

// Finds the best graphics quality with a sufficient frame rate. The first second isn't measured; then each
// quality is measured for four seconds. The two longest frames are ignored.
class FrameRateMeter {
public:
    explicit FrameRateMeter(int quality) : mQuality(quality) {}

    enum Step { Measuring, Lowered, Finished };
    Step addFrame(float dt);

    int getQuality() const { return mQuality; }
    float getProgress() const;          // of measuring the current quality, 0 to 1
    float getFramesPerSecond() const;   // 0 in the first second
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
