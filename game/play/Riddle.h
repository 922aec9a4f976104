#pragma once

#include "engine/core/Vector2.h"

#include <vector>

namespace Tessaro {
class SpriteBatch;
}

namespace Fluvo {

// A glowing sign that hovers where a special duck will appear. For ducklings, it sends out one star to each
// of them.
class Riddle {
public:
    void hover(Tessaro::Vector2 place);
    void open(float share);   // from 0 to 1, the sign swells, then disappears
    void scatter(std::vector<Tessaro::Vector2> places, float secondsApart);
    void hide();
    void update(float dt);
    void draw(Tessaro::SpriteBatch& batch) const;   // in world coordinates

private:
    void _drawStars(Tessaro::SpriteBatch& batch) const;

    Tessaro::Vector2 mPlace;
    float mSize = 0;   // 1: normal size, 0: invisible
    float mTime = 0;
    std::vector<Tessaro::Vector2> mStars;   // where the stars fly to
    float mStarTime = 0;
    float mSecondsApart = 0;
};

}
