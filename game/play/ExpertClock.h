#pragma once

namespace Fluvo {

struct Stage;

// The time that is left in an expert level. It enters large, and pulses when it runs out. The screen lets it
// run while the player may dig.
class ExpertClock {
public:
    explicit ExpertClock(Stage& stage) : mStage(stage) {}

    void levelStarted(bool withEntrance);
    void run(float dt);
    void update(float dt);
    void hide();
    static constexpr float kEntranceSeconds = 2;

private:
    Stage& mStage;
    float mEntrance = 0;   // seconds left of it
};

}
