#pragma once

#include "engine/core/SharedPtr.h"
#include "engine/core/Vector2.h"
#include "game/play/Demands.h"

#include <map>
#include <vector>

namespace Fluvo {

struct Stage;

// The row of ducks on their tray: ducks that were won or lost, and dashed places for the others. Signs beside
// them show what else the level demands.
class DuckRow {
public:
    explicit DuckRow(Stage& stage) : mStage(stage) {}

    void levelStarted();
    void kindsChanged();   // the same places now have other ducks
    void update();
    void setVisible(bool visible) const;
    void setOpacity(float opacity);
    void bounce(int duck) const;

    Tessaro::Vector2 getPlace(int duck) const;   // on the screen

private:
    enum State { Empty, Won, Lost, Asleep };   // Asleep: not filled, in a level where no duck may be
    struct Slot {
        int kind;
        State state = Empty;
    };

    std::vector<Slot> _look() const;   // their current state in the level
    void _layOut() const;
    void _show(int index) const;
    void _showSigns() const;
    bool _isFriendsTurn() const;   // all ducks that must be filled before the friend are full
    void _bounce(int widget) const;

    Stage& mStage;
    std::vector<Slot> mSlots;
    Demands mDemands;
    float mOpacity = 1;
    int mWon = 0;
    int mLost = 0;
};

}
