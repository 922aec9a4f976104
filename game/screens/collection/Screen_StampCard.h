#pragma once

#include "game/screens/collection/ShelvesScreen.h"
#include "game/ui/ScreenIds.h"

namespace Fluvo {

// Shows a card for each duck that the player doesn't have yet. The card says how to win the duck, and gets a
// stamp for each third of the progress.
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
