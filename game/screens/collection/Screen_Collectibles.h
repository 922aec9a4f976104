#pragma once

#include "game/screens/collection/ShelvesScreen.h"
#include "game/ui/ScreenArguments.h"

namespace Fluvo {

// A tab with the things that the player has found, and a tab with their ducks. Below each row of finds is a
// drawer, which opens when the row is full. The player can choose a duck to take along on the map. Two screen
// ids use this class; each begins with a different tab.
class Screen_Collectibles : public ShelvesScreen {
public:
    explicit Screen_Collectibles(int screenId) : ShelvesScreen(screenId) {}

    void loadPropertyList(const PropertyList& properties) override {
        mVisit = fromProperties<DresserVisit>(properties);
    }
    void enter() override;
    void uncovered() override;

protected:
    void itemPressed(int tab, ShelfItem& item, Widget& niche) override;
    void tabBuilt(int tab) override;
    void drawerBuilt(const std::vector<const ShelfItem*>& row, Widget& drawer) override;
    void drawerPressed(const std::vector<const ShelfItem*>& row, Widget& drawer) override;

private:
    bool messageRx(Tessaro::Message& message) override;
    void _showDuck(ShelfItem& duck);
    void _markChosen();
    void _markAwards();

    DresserVisit mVisit;
    int mDucksTab = 0;
    int mOpenDrawer = -1;   // id of a find above the drawer to scroll to; -1: none
};

}
