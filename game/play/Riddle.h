#pragma once

#include "engine/core/Vector2.h"

#include <vector>

namespace Tessaro {
class SpriteBatch;
}

namespace Fluvo {

// Nobody knows yet which special duck a level holds: a glowing riddle hovers where it will come. The riddle
// of the ducklings scatters stars, one to each of them.
class Riddle {
public:
    void hover(Tessaro::Vector2 place);
    void open(float share);   // it swells, and is gone at 1
    void scatter(std::vector<Tessaro::Vector2> places, float secondsApart);
    void hide();
    void update(float dt);
    void draw(Tessaro::SpriteBatch& batch) const;   // in the level

private:
    void _drawStars(Tessaro::SpriteBatch& batch) const;

    Tessaro::Vector2 mPlace;
    float mSize = 0;   // 1 as it hovers, 0: nothing is seen
    float mTime = 0;
    std::vector<Tessaro::Vector2> mStars;   // where they fly to
    float mStarTime = 0;
    float mSecondsApart = 0;
};

}
