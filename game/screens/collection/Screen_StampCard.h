#pragma once

#include "game/screens/collection/ShelvesScreen.h"
#include "game/ui/ScreenIds.h"

namespace Fluvo {

// One card for each duck that isn't home yet: how he is won, and a stamp for each third of the way.
class Screen_StampCard : public ShelvesScreen {
public:
    Screen_StampCard() : ShelvesScreen(kScreenStampCard) {}

    void enter() override;

protected:
    void itemPressed(int, ShelfItem&, Widget&) override {}

private:
    void _fill(int card, const ShelfItem& duck);
};

}
