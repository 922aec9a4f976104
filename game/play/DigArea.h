#pragma once

#include "engine/core/Vector2.h"

#include <vector>

namespace Tessaro {
class Widget_FingerCatcher;
}

namespace Fluvo {

struct Stage;

// Hands the fingers on the play area to the level. While something is shown first they wait, and dig as soon
// as they may.
class DigArea {
public:
    explicit DigArea(Stage& stage) : mStage(stage) {}

    void update(const Tessaro::Widget_FingerCatcher& area);
    void letGo();   // of all, wherever they are: the game looks elsewhere

private:
    struct Finger {
        int id;
        Tessaro::Vector2 position;   // in the level
        bool isDone = false;         // with the last attempt: it digs no hole in the next one
    };
    void _take(Finger& finger);

    Stage& mStage;
    std::vector<Finger> mFingers;   // those that the level knows
};

}
