#pragma once

namespace Fluvo {

struct Stage;

// The start of a challenge in which fingers pull fluid: a hand pulls some to the nearest duck. What follows
// the hand is only an effect, and the level stays as it is.
class PullLesson {
public:
    explicit PullLesson(Stage& stage) : mStage(stage) {}

    void play() const;   // adds the lesson to the timeline

private:
    Stage& mStage;
};

}
