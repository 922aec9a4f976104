#pragma once

#include "engine/core/SharedPtr.h"
#include "engine/core/Vector2.h"
#include "game/play/Demands.h"

#include <map>
#include <vector>

namespace Fluvo {

struct Stage;

// The ducks of the level on their tray: those that are won, those that are lost, and the dashed places of all
// others. Behind them the tray shows what else the level demands.
class DuckRow {
public:
    explicit DuckRow(Stage& stage) : mStage(stage) {}

    void levelStarted();
    void kindsChanged();   // other ducks, the same places
    void update();
    void setVisible(bool visible) const;
    void setOpacity(float opacity);
    void bounce(int duck) const;

    Tessaro::Vector2 getPlace(int duck) const;   // on the screen

private:
    enum State { Empty, Won, Lost, Asleep };   // Asleep: as it should be, where no duck may wake
    struct Slot {
        int kind;
        State state = Empty;
    };

    std::vector<Slot> _look() const;   // as the level has them now
    void _layOut() const;
    void _show(int index) const;
    void _showSigns() const;
    bool _isFriendsTurn() const;   // all ducks that must come first are full
    void _bounce(int widget) const;

    Stage& mStage;
    std::vector<Slot> mSlots;
    Demands mDemands;
    float mOpacity = 1;
    int mWon = 0;
    int mLost = 0;
};

}
