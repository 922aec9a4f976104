#pragma once

#include "game/screens/collection/ShelvesScreen.h"

namespace Fluvo {

// Every achievement is a plate on the dresser. A dialogue tells how to earn it, or how it was earned.
class Screen_Achievements : public ShelvesScreen {
public:
    Screen_Achievements();

    void enter() override;

protected:
    void buttonPressed(int id) override;
    void itemPressed(int tab, ShelfItem& item, Widget& niche) override;

private:
    bool messageRx(Tessaro::Message& message) override;

    std::string mOffered;   // the level that the dialogue offers, where the achievement can be earned
};

}
