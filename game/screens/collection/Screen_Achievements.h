#pragma once

#include "game/screens/collection/ShelvesScreen.h"

namespace Fluvo {

// Shows each achievement as a plate on the dresser. Tapping one opens a dialogue that says how to earn it, or
// how it was earned.
class Screen_Achievements : public ShelvesScreen {
public:
    Screen_Achievements();

    void enter() override;

protected:
    void buttonPressed(int id) override;
    void itemPressed(int tab, ShelfItem& item, Widget& niche) override;

private:
    bool messageRx(Tessaro::Message& message) override;

    std::string mOffered;   // level offered by the dialogue, where the achievement can be earned; empty: none
};

}
