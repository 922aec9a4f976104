#pragma once

#include "engine/ui/widgets/Widget_FingerCatcher.h"

#include <map>
#include <vector>

namespace Fluvo {

struct Stage;

// Hands the fingers on the play area to the level. While something is shown first they wait, and dig as soon
// as they may. Whoever began to draw a moment too early loses nothing of his line, even if he has lifted his
// finger since; who has moved about for longer has to lift it first.
class DigArea {
public:
    explicit DigArea(Stage& stage) : mStage(stage) {}

    void update(const Tessaro::Widget_FingerCatcher& area);
    bool digLifted(float dt);   // once a frame, before the others: lines that were done too early, if any
    void letGo();               // of all, wherever they are: the game looks elsewhere

private:
    using Touch = Tessaro::Widget_FingerCatcher::Touch;
    struct Finger {
        int id;
        Tessaro::Vector2 position;   // in the level
        bool isDone = false;         // it digs no more, until it is lifted
    };
    struct Early {
        std::vector<Tessaro::Vector2> way;   // on the screen
        float restSeconds = 0;               // before it moved
        bool isForLastTry = false;           // it moved over the picture of its end
    };
    struct Line {
        Touch touch;
        Early early;
    };
    std::vector<Finger>::iterator _find(int id);
    void _wait(const Touch& touch);
    Early _takeEarly(int id);
    bool _isLine(const Early& early) const;
    Finger _begin(const Touch& touch, Early early);
    void _dig(const Touch& touch);
    void _take(Finger& finger);

    Stage& mStage;
    std::vector<Finger> mFingers;   // those that the level knows
    std::map<int, Early> mEarly;    // those that it doesn't know yet
    std::vector<Line> mLifted;      // in that order
};

}
