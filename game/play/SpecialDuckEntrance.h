#pragma once

#include "game/play/Riddle.h"
#include "game/play/Stage.h"

namespace Fluvo {

// Special ducks are not there when a level is set up: the big duck comes with a bang, ducklings one after
// another, travellers with a flash. Levels with a "HeavyIntro" make much of it the first time, in slow
// motion.
class SpecialDuckEntrance {
public:
    explicit SpecialDuckEntrance(Stage& stage) : mStage(stage) {}

    void prepare();            // what is seen of them until they come
    void cutShort();           // whoever hasn't come yet comes at once when it is played again
    void play(bool isFirst);   // on the timeline, before all else that is shown there
    void update(float dt) { mRiddle.update(dt); }
    void draw(Tessaro::SpriteBatch& batch) const { mRiddle.draw(batch); }

private:
    void _playMega();
    void _playBabies(bool isHeavy);
    void _playTraveller();

    void _enterAll();
    void _enter(StarSeed& duck, float pitch = 1) const;
    void _revealAll() const;
    void _setSpeed(float speed);
    void _slowDown();   // as the level says
    void _openRiddle();
    void _wait(float seconds);
    void _then(std::function<void()> action);

    bool _isHeavy() const;
    StarSeed* _first() const;   // of those that are still to come
    Vector2 _middle() const;    // of them all

    Stage& mStage;
    Riddle mRiddle;
};

}
