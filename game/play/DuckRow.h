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
    void kindsChanged();   // call it after ducks of the level have changed their kind
    void update();
    void setVisible(bool visible) const;
    void setOpacity(float opacity);
    void bounce(int duck) const;

    Tessaro::Vector2 getPlace(int duck) const;   // on the screen

private:
    enum State { Empty, Won, Lost, Asleep };   // Asleep: not filled, and mustn't be
    struct Slot {
        int kind;
        State state = Empty;
    };

    std::vector<Slot> _look() const;   // the current state of the level's ducks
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
