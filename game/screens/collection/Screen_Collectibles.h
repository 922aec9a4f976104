#pragma once

#include "game/screens/collection/ShelvesScreen.h"
#include "game/ui/ScreenArguments.h"

namespace Fluvo {

// What the player has found, with a drawer below each row that opens once the row is full, and his ducks, of
// which one comes along on the map. It serves two screens, which differ in the tab that they begin with.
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
    int mAsked = -1;        // the duck that may come along
    int mOpenDrawer = -1;   // below this find: its level was just won
};

}
