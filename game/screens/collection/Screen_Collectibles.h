#pragma once

#include "game/screens/collection/ShelvesScreen.h"
#include "game/ui/ScreenArguments.h"

namespace Fluvo {

// The player's finds, with a drawer below each row that opens when the row is full; and their ducks, one of
// which accompanies them on the map. Two screens use this class, and begin with different tabs.
class Screen_Collectibles : public ShelvesScreen {
public:
    explicit Screen_Collectibles(int screenId) : ShelvesScreen(screenId) {}

    void loadPropertyList(const PropertyList& properties) override {
        mVisit = fromProperties<DresserVisit>(properties);
    }
    void enter() override;

protected:
    void itemPressed(int tab, ShelfItem& item, Widget& niche) override;
    void tabBuilt(int tab) override;
    void drawerBuilt(const std::vector<const ShelfItem*>& row, Widget& drawer) override;
    void drawerPressed(const std::vector<const ShelfItem*>& row, Widget& drawer) override;

private:
    bool messageRx(Tessaro::Message& message) override;
    void _showDuck(ShelfItem& duck);
    void _markChosen();

    DresserVisit mVisit;
    int mDucksTab = 0;
    int mAsked = -1;        // the duck that the player was asked to take along; -1: none
    int mOpenDrawer = -1;   // the find above the drawer to scroll to; -1: none
};

}
