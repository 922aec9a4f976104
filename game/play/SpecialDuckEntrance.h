#pragma once

#include "game/play/Riddle.h"
#include "game/play/Stage.h"

namespace Fluvo {

// Special ducks appear after a level has been built: mega ducks with an explosion, ducklings one after
// another, travellers with a flash. In levels with "HeavyIntro", this is a longer scene in slow motion the
// first time.
class SpecialDuckEntrance {
public:
    explicit SpecialDuckEntrance(Stage& stage) : mStage(stage) {}

    void prepare();            // shows a glowing sign where ducks will appear
    void cutShort();           // ends the scene; the next play() shows the ducks that are still missing
    void play(bool isFirst);   // adds the entrance to the timeline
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
    void _slowDown();   // to the speed that the level sets
    void _openRiddle();
    void _wait(float seconds);
    void _then(std::function<void()> action);

    bool _isHeavy() const;
    StarSeed* _first() const;   // the first duck that hasn't appeared yet; null: none
    Vector2 _middle() const;    // where ducklings come from

    Stage& mStage;
    Riddle mRiddle;
};

}
