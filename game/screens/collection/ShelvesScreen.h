#pragma once

#include "engine/core/Message.h"
#include "game/screens/collection/ShelfItem.h"
#include "game/ui/WidgetScreen.h"

#include <map>
#include <string>
#include <vector>

namespace Tessaro {
class Widget_Group;
class Widget_ScrollableGroup;
}

namespace Fluvo {

// Base class for the pages of the dresser, which have one or more tabs of shelves that scroll. The layout of
// each page is based on SN_Dresser.xml. The widgets of an item are copies of templates: the id of a copy is
// the template's id + the item's id + 1, and kIdsOfATab more for each further tab.
class ShelvesScreen : public WidgetScreen, protected Tessaro::MessageReceiver {
public:
    explicit ShelvesScreen(int screenId);

    void update(bool isTop, float dt) override;
    void uncovered() override;
    void back() override;

protected:
    enum Signs { kBack = 150, kAwardsSign = 151, kStampsSign = 152 };
    enum Templates {
        kHeading = 1000,
        kShadow = 1500,
        kNiche = 2000,
        kDrawer = 5000,
        kNewMark = 6000,
        kBoard = 8000,
        kVeil = 10000   // covers new items; one template for each column, only in Vexo's layout
    };

    // Call openShelves() first. A tab has drawers if any of its items names a level.
    bool openShelves(const std::string& layout);
    void addTab(const std::string& titleKey, std::vector<ShelfItem> items);
    // For a tab with a list instead of shelves; call it before arrangeTabs(). The arrows scroll by `step`.
    Tessaro::Widget_Group& addList(int tab, float height, float step);
    void arrangeTabs(int current);

    int getTabCount() const { return int(mTabs.size()); }
    Widget* nicheOf(int tab, int item) const;   // `item` is the item's id; null: it has no niche
    void scrollTo(int tab, int item);
    void bounce(Widget& widget);
    void removeNewMark(int tab, const ShelfItem& item);

    virtual void itemPressed(int tab, ShelfItem& item, Widget& niche) = 0;
    virtual void drawerPressed(const std::vector<const ShelfItem*>&, Widget&) {}
    virtual void tabBuilt(int) {}   // called when the tab is first shown
    virtual void drawerBuilt(const std::vector<const ShelfItem*>&, Widget&) {}
    void buttonPressed(int id) override;
    void playWidgetSound(Widget& widget, Tessaro::WidgetFingerEvent event) override;

private:
    struct Tab {
        std::string title;
        std::vector<ShelfItem> items;
        Tessaro::Widget_ScrollableGroup* group = nullptr;
        Tessaro::Widget_Group* content = nullptr;
        std::map<int, int> niches;   // index of the item, by widget id
        std::map<int, std::vector<const ShelfItem*>> drawers;
        float rowHeight = 0;
        std::map<int, int> rows;   // by item id
    };

    void _build(int index);
    void _addScroller(int index, float height);
    void _addShelf(Tab& tab, int id, int row);
    int _addNiche(Tab& tab, const ShelfItem& item, int id, int row, int column);
    void _addEmptyShelves(Tab& tab, int rows);
    Widget* _copy(Tab& tab, int original, int id, int row, const std::string& picture = {});
    void _select(int tab);
    void _showArrows();
    void _turnPage(float direction);

    std::vector<Tab> mTabs;
    int mTab = 0;
    float mShown = 0;   // how far the page has faded in, 0 to 1
    float mClock = 0;
    bool mIsGone = false;
    // Frames in which buttons are ignored: the tap that closed a dialogue mustn't open another one.
    int mIgnoredFrames = 0;
};

}
