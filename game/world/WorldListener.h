#pragma once

#include "engine/core/Color.h"
#include "engine/core/Vector2.h"
#include "game/objects/Mishap.h"

namespace Fluvo {

using Tessaro::Vector2;

// What a finger did to the level.
struct FingerReport {
    enum Kind { Down, Moved, Up, Taken };   // Taken: the game has lost the finger, for example to a popup
    int finger;
    Kind kind;
    Vector2 previous;
    Vector2 position;
    bool hit;   // it dug, holds something, or works with its tool
};

struct CollectibleReport {
    int id;
    Vector2 position;
    Vector2 size;
    Tessaro::Color color;
};

// Hears of events that matter outside the level. The gameplay screen implements it.
class WorldListener {
public:
    virtual void groundShook(bool) {}   // true: strongly
    virtual void collectiblePicked(const CollectibleReport&) {}
    virtual void fingerWorked(const FingerReport&) {}
    virtual void duckKindsChanged() {}   // the row of ducks needs other pictures
    virtual void duckWasLost(Mishap) {}

protected:
    ~WorldListener() = default;
};

}
