#pragma once

#include "game/screens/collection/ShelvesScreen.h"
#include "game/ui/ScreenIds.h"

namespace Fluvo {

// A card for each duck that the player doesn't have yet: how to win it, and a stamp for each third of the
// way.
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
