#pragma once

namespace Fluvo {

class HeadsUpDisplay;
class LevelIntro;
struct Stage;

// The steps before play: the level is presented, power-ups are offered, and the buttons appear.
class Opening {
public:
    Opening(Stage& stage, HeadsUpDisplay& display, LevelIntro& intro)
        : mStage(stage), mDisplay(display), mIntro(intro) {}

    void levelStarted(bool isRetry);
    void update();                                       // call it only while nothing covers the level
    void offerPowerups() { mPhase = Phase::Offering; }   // opens the offer again
    void skipNextOffer() { mIsOfferDue = false; }
    bool isOver() const { return mPhase == Phase::Playing; }

private:
    enum class Phase { Arriving, Presenting, Offering, Ready, Playing };

    // When a try begins, its drops lie in rows. The popup with the power-ups waits until they flow.
    static constexpr float kUntilWaterFlows = 0.1f;   // seconds

    bool _hasPowerups() const;

    Stage& mStage;
    HeadsUpDisplay& mDisplay;
    LevelIntro& mIntro;
    Phase mPhase = Phase::Arriving;
    bool mIsRetry = false;
    bool mIsOfferDue = true;
};

}
