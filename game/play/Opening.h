#pragma once

namespace Fluvo {

class HeadsUpDisplay;
class LevelIntro;
struct Stage;

// The way from the arrival in a level to play: it shows itself, power-ups are offered, and the buttons come.
class Opening {
public:
    Opening(Stage& stage, HeadsUpDisplay& display, LevelIntro& intro)
        : mStage(stage), mDisplay(display), mIntro(intro) {}

    void levelStarted(bool isRetry);
    void update();                                       // while nothing covers the level
    void offerPowerups() { mPhase = Phase::Offering; }   // once more
    bool isOver() const { return mPhase == Phase::Playing; }

private:
    enum class Phase { Arriving, Presenting, Offering, Ready, Playing };

    bool _hasPowerups() const;

    Stage& mStage;
    HeadsUpDisplay& mDisplay;
    LevelIntro& mIntro;
    Phase mPhase = Phase::Arriving;
    bool mIsRetry = false;
};

}
