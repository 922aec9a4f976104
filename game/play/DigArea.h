#pragma once

#include "engine/ui/widgets/Widget_FingerCatcher.h"

#include <map>
#include <vector>

namespace Fluvo {

struct Stage;

// Passes the fingers on the play area to the level. While the level is presented, they wait. A line that was
// begun shortly before the end of the presentation is then dug completely, even if the finger was lifted in
// the meantime. A finger that has moved for longer must be lifted first.
class DigArea {
public:
    explicit DigArea(Stage& stage) : mStage(stage) {}

    void update(const Tessaro::Widget_FingerCatcher& area);
    bool digLifted(float dt);   // call it once per frame; true: it has dug lines that were finished too early
    void letGo();               // forgets all fingers, for example when a popup opens

private:
    using Touch = Tessaro::Widget_FingerCatcher::Touch;
    struct Finger {
        int id;
        Tessaro::Vector2 position;   // in the level
        bool isDone = false;         // doesn't dig until it is lifted
    };
    struct Early {
        std::vector<Tessaro::Vector2> way;   // on the screen
        float restSeconds = 0;               // before it moved
        bool isForLastTry = false;           // it moved after the last try had ended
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
    std::vector<Finger> mFingers;   // fingers that the level knows
    std::map<int, Early> mEarly;    // fingers that wait
    std::vector<Line> mLifted;      // lines of lifted fingers, in this order
};

}
