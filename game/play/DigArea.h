#pragma once

#include "engine/ui/widgets/Widget_FingerCatcher.h"

#include <map>
#include <vector>

namespace Fluvo {

struct Stage;

// Passes touches on the play area to the level. During the presentation of the level, they are only recorded.
// If a finger began to move shortly before the presentation ended, its whole line is then dug where the
// player drew it, even if the finger is already lifted. The line ends when the view moves away from it. A
// finger that began to move earlier doesn't dig until it is lifted and put down again.
class DigArea {
public:
    explicit DigArea(Stage& stage) : mStage(stage) {}

    void levelBuilt();   // forgets what was drawn on the previous level
    void update(const Tessaro::Widget_FingerCatcher& area);
    bool digLifted(float dt);   // call it once per frame; true: it has dug recorded lines
    void letGo();               // forgets all fingers, for example when a popup opens

private:
    using Touch = Tessaro::Widget_FingerCatcher::Touch;
    struct Finger {
        int id;
        Tessaro::Vector2 position;   // in world coordinates
        bool isDone = false;         // doesn't dig until it is lifted
    };
    struct Early {
        Tessaro::Vector2 position;           // on the screen
        std::vector<Tessaro::Vector2> way;   // in world coordinates
        float restSeconds = 0;               // how long the finger rested before it moved
        bool isOver = false;                 // the finger doesn't dig until it is lifted
    };
    struct Line {
        Touch touch;
        Early early;
    };
    std::vector<Finger>::iterator _find(int id);
    void _wait(const Touch& touch);
    Early _takeEarly(int id);
    static bool _isLine(const Early& early);
    Finger _begin(const Touch& touch, Early early);
    void _dig(const Touch& touch);
    void _take(Finger& finger);

    Stage& mStage;
    std::vector<Finger> mFingers;   // fingers that dig, or are ignored until they are lifted
    std::map<int, Early> mEarly;    // recorded fingers, by ID
    std::vector<Line> mLifted;      // recorded lines of lifted fingers, oldest first
};

}
