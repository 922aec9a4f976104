#pragma once

namespace Fluvo {

struct Stage;

// Shows the time that is left in an expert level, or in a challenge with a time limit. The clock appears
// large, and pulses near the end. The screen calls run() only while the player can dig.
class ExpertClock {
public:
    explicit ExpertClock(Stage& stage) : mStage(stage) {}

    void levelStarted(bool withEntrance);
    void run(float dt);
    void update(float dt, float strength);   // `strength`: opacity of the buttons
    void hide();
    bool isVisible() const;
    bool hasRunOut() const;
    static constexpr float kEntranceSeconds = 2;

private:
    Stage& mStage;
    float mEntrance = 0;   // seconds until the end of the entrance
};

}
