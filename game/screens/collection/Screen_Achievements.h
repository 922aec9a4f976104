#pragma once

#include "game/screens/collection/ShelvesScreen.h"

namespace Fluvo {

// Every achievement is a plate on the dresser. Its card tells how it is earned, or was.
class Screen_Achievements : public ShelvesScreen {
public:
    Screen_Achievements();

    void enter() override;

protected:
    void buttonPressed(int id) override;
    void itemPressed(int tab, ShelfItem& item, Widget& niche) override;

private:
    bool messageRx(Tessaro::Message& message) override;

    std::string mOffered;   // a level in which the achievement can be earned
};

}
