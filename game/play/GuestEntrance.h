#pragma once

#include "game/play/Stage.h"

namespace Fluvo {

// Special ducks are not there when a level is set up: the big duck comes with a bang, ducklings one after
// another, travellers with a flash. Levels with a "HeavyIntro" make much of it, in slow motion.
class GuestEntrance {
public:
    explicit GuestEntrance(Stage& stage) : mStage(stage) {}

    void play();   // on the timeline, before all else that is shown there
    void skip();   // they come at once

private:
    void _playMega(float slow);
    void _playBabies(bool isHeavy, float slow);
    void _playTraveller(float slow);

    void _enter(StarSeed& duck, StarSeed::State state, float pitch = 1) const;
    void _enterAll(StarSeed::State state);
    void _setSpeed(float speed);
    void _wait(float seconds);
    void _then(std::function<void()> action);
    StarSeed* _first() const;

    Stage& mStage;
};

}
