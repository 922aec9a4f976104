#pragma once

#include "engine/core/Color.h"
#include "engine/core/Vector2.h"

namespace Fluvo {

using Tessaro::Vector2;

// What a finger did to the level.
struct FingerReport {
    enum Kind { Down, Moved, Up, Taken };   // Taken: up, for the game looks elsewhere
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

// Hears what the player should notice beyond the level itself: the gameplay screen.
class WorldListener {
public:
    virtual void groundShook(bool) {}   // true: strongly
    virtual void collectiblePicked(const CollectibleReport&) {}
    virtual void fingerWorked(const FingerReport&) {}
    virtual void duckKindsChanged() {}             // the row of ducks wants other pictures
    virtual void duckWasLost(bool /*byBang*/) {}   // else by the wrong fluid

protected:
    ~WorldListener() = default;
};

}
