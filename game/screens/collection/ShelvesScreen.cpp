/*
 * Builds the scrolling shelves of a dresser page by copying template widgets from its layout, and
 * turns taps on the copies back into items. A page calls openShelves(), then addTab() or addList()
 * for its tabs, then arrangeTabs(), which selects one of them. _select() builds a tab when it is
 * first chosen: _build() works out the rows, makes the scroller and fills it through _copy(). The
 * maps in Tab lead from widget ids to items and drawers for buttonPressed(). update() drives the
 * fade and the arrows, and closes the page once back() has been called.
 */
#include "game/screens/collection/ShelvesScreen.h"

#include "engine/ui/ScreenManager.h"
#include "engine/ui/widgets/Widget_Group.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "engine/ui/widgets/Widget_ScrollableGroup.h"
#include "game/flow/Navigation.h"
#include "game/screens/map/Action_Bounce.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/WidgetTemplates.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

// Ids in the layout. Copies made for a tab count up from their template: tab 0 has button 701,
// mark 751 and scroller 7001. The gap between kTabTemplate and kTabMark is the range by which
// buttonPressed() recognises a tab's button.
enum Widgets {
    kAll = 0,
    kSoil = 1,
    kPanel = 200,
    kTabPlain = 300,
    kTabChosen = 301,
    kTabTemplate = 700,
    kTabMark = 750,
    kUp = 800,
    kDown = 850,
    kContent = 900,
    kScroller = 7000,
    kDoors = 8500,
    kSpare = 8999   // for widgets that are never looked up
};
constexpr int kColumns = 3;
// Each tab has its own range of ids, since finds and ducks are both numbered from 1.
constexpr int kIdsOfATab = 240;
// In pixels of the layout. kHead is the distance from the upper edge to the first shelf, the next two are the
// distances between rows.
constexpr float kHead = 75;
constexpr float kRow = 252;
constexpr float kRowWithDrawer = 356;
constexpr float kBoardHeight = 192;
constexpr float kFadeSeconds = 0.125f;
constexpr float kBounceSeconds = 0.5f;
constexpr int kIgnoredAfterDialogue = 3;   // frames

struct Place {
    int row, column;
};

// Fills one row after the other. A different heading begins a new row.
std::vector<Place> arrange(const std::vector<ShelfItem>& items) {
    std::vector<Place> places;
    for (std::size_t i = 0; i < items.size(); i++) {
        // Pretends that a full row precedes the first item, so that it lands in row 0, column 0.
        // Headings A, A, B give (0, 0), (0, 1), (1, 0); four items under one heading give (0, 0),
        // (0, 1), (0, 2), (1, 0).
        const Place before = i == 0 ? Place{-1, kColumns - 1} : places.back();
        const bool isNewRow =
            before.column == kColumns - 1 || (i > 0 && items[i].heading != items[i - 1].heading);
        places.push_back(isNewRow ? Place{before.row + 1, 0} : Place{before.row, before.column + 1});
    }
    return places;
}

// True if the next screen below this page is the dresser, too.
bool isAboveDresser(const GameScreen* page) {
    // Stops before index 0, since the lowest screen has none below it.
    for (int i = ScreenManager::getStackSize() - 1; i > 0; --i)
        if (ScreenManager::getScreenAt(i) == page) {
            const GameScreen* below = ScreenManager::getScreenAt(i - 1);
            return below->getScreenId() == kScreenScrollGroupTransition ||
                   dynamic_cast<const ShelvesScreen*>(below);
        }
    return false;
}

}

ShelvesScreen::ShelvesScreen(int screenId) : WidgetScreen(screenId), MessageReceiver(kGameMessages) {}

bool ShelvesScreen::openShelves(const std::string& layout) {
    if (!loadLayout(layout))
        return false;
    // Matches mShown, which starts at 0; update() then fades the page in.
    mWidgets.neededWidget(kAll).setOpacity(0);
    return true;
}

void ShelvesScreen::addTab(const std::string& titleKey, std::vector<ShelfItem> items) {
    // Only stores the items. `group` stays null until the tab is built, and _select() goes by
    // that.
    Tab& tab = mTabs.emplace_back();
    tab.title = titleKey;
    tab.items = std::move(items);
}

// Rows

Widget* ShelvesScreen::_copy(Tab& tab, int original, int id, int row, const std::string& picture) {
    const Widget& model = mWidgets.neededWidget(original);
    // The row's offset comes from tab.rowHeight and the parent is tab.content, so both must be set
    // before the first copy is made.
    auto copy = ScreenSettings::copyWidgetFromTemplate(model, {.id = id,
                                                               .row = row,
                                                               .step = {0, tab.rowHeight},
                                                               .text = {},
                                                               .texture = picture,
                                                               .hilightTexture = {}});
    // The template is placed relative to the panel, but the copy becomes a child of the content,
    // whose middle lies lower when the rows overflow the panel. Without this correction the first
    // row would begin too low.
    copy->translate(-tab.content->getLocalPosition2D());
    copy->setVisible(true);
    return mWidgets.addWidget(std::move(copy), model.getPriority(), *tab.content);
}

void ShelvesScreen::_build(int index) {
    Tab& tab = mTabs[index];
    // The ids of tab 1 start at 241, so the heading of its item 7 is 1000 + 241 + 7 = 1248. An
    // item's id must stay below kIdsOfATab, or its widgets would take ids of the next tab.
    const int ids = index * kIdsOfATab + 1;
    const bool hasDrawers =
        std::ranges::any_of(tab.items, [](const ShelfItem& item) { return !item.level.empty(); });
    // One item with a level is enough to give the whole tab the taller rows.
    tab.rowHeight = hasDrawers ? kRowWithDrawer : kRow;
    const std::vector<Place> places = arrange(tab.items);
    const int rows = places.empty() ? 0 : places.back().row + 1;
    // Three rows without drawers need 75 + 3 * 252 = 831 pixels.
    _addScroller(index, kHead + float(rows) * tab.rowHeight);

    std::vector<const ShelfItem*> inRow;
    for (std::size_t i = 0; i < tab.items.size(); i++) {
        const ShelfItem& item = tab.items[i];
        const auto [row, column] = places[i];
        if (column == 0) {
            inRow.clear();
            // The board, its shadow and the heading have no item of their own, so they borrow the
            // id of the row's first item.
            _addShelf(tab, ids + item.id, row);
            if (i == 0 || item.heading != tab.items[i - 1].heading)
                dynamic_cast<Widget_Label&>(*_copy(tab, kHeading, kHeading + ids + item.id, row))
                    .setText(item.heading);
        }
        tab.niches[_addNiche(tab, item, ids + item.id, row, column)] = int(i);
        tab.rows[item.id] = row;
        inRow.push_back(&item);
        if (hasDrawers && column == kColumns - 1) {
            // Numbered by the position of the row's last item in the list, not by its id. The
            // drawer comes with the third niche, so a shorter row gets none.
            const int drawerId = kDrawer + ids + int(i);
            // These pointers lead into tab.items, so no items may be added or removed once the tab
            // is built.
            tab.drawers[drawerId] = inRow;
            drawerBuilt(inRow, *_copy(tab, kDrawer, drawerId, row));
        }
    }
    if (rows > 0)
        _addEmptyShelves(tab, rows);
}

void ShelvesScreen::_addScroller(int index, float height) {
    Tab& tab = mTabs[index];
    Widget& panel = mWidgets.neededWidget(kPanel);
    const Vector2 size = panel.getSize();
    // The content is at least as high as the panel, so the hidden part computed elsewhere is never
    // negative.
    height = std::max(size.y, height);
    tab.group = mWidgets.addWidget(
        std::make_unique<Widget_ScrollableGroup>(kScroller + 1 + index, Vector2(), size), 0, panel);
    tab.group->setScrollScale({0, 1});
    // Positions refer to the middle of a widget. Moving the content down by half of its excess
    // height lines up the upper edges: 831 pixels in a panel of 600 are moved by 115.5.
    tab.content = mWidgets.addWidget(std::make_unique<Widget_Group>(kContent + 1 + index,
                                                                    Vector2(0, (height - size.y) / 2),
                                                                    Vector2(size.x, height)),
                                     1, *tab.group);
    tab.group->setContentWidget(tab.content);
    // The scroll position runs from -1 at the upper end to 1 at the lower end.
    tab.group->setScrollPosition({0, -1});
}

Widget_Group& ShelvesScreen::addList(int index, float height, float step) {
    Tab& tab = mTabs[index];
    tab.rowHeight = step;
    // This sets `group`, so _select() takes the tab as built: it calls neither _build() nor
    // tabBuilt() for it.
    _addScroller(index, height);
    return *tab.content;
}

void ShelvesScreen::_addShelf(Tab& tab, int id, int row) {
    // Each row after the first also brings the shadow of the row above it. Of three rows, the
    // shadows of rows 0 and 1 come from here and that of row 2 from _addEmptyShelves().
    _copy(tab, kBoard, kBoard + id, row);
    if (row > 0)
        _copy(tab, kShadow, kShadow + id, row - 1);
}

// Returns the id of the niche's widget.
int ShelvesScreen::_addNiche(Tab& tab, const ShelfItem& item, int id, int row, int column) {
    // Each column has its own template: 2000, 3000 or 4000. Item 7 of tab 1 in the last column
    // becomes 4000 + 248 = 4248.
    const int model = kNiche + 1000 * column;
    const Widget* niche = _copy(tab, model, model + id, row, item.icon);
    if (item.isNew) {
        if (const int veil = kVeil * (column + 1); mWidgets.getWidget(veil))
            _copy(tab, veil, veil + id, row);
        // There is only one template for the mark, placed for the first column, so it is moved by
        // the distance between this niche and that of column 0.
        _copy(tab, kNewMark, kNewMark + id, row)
            ->translate(
                {niche->getLocalPosition2D().x - mWidgets.neededWidget(kNiche).getLocalPosition2D().x, 0});
    }
    return model + id;
}

// Fills the space below the last row: with doors if there are drawers, else with empty shelves.
void ShelvesScreen::_addEmptyShelves(Tab& tab, int rows) {
    _copy(tab, kShadow, kSpare, rows - 1);
    if (!tab.drawers.empty()) {
        const Widget& doors = mWidgets.neededWidget(kDoors);
        // The middle of the doors if they stood below the last row. They are added only if their
        // lower edge stays within the visible height.
        const float end = doors.getLocalPosition2D().y + float(rows - 1) * tab.rowHeight;
        if (end + doors.getSize().y / 2 <= tab.group->getSize().y / 2)
            _copy(tab, kDoors, kSpare, rows - 1);
        return;
    }
    const float height = tab.content->getSize().y;
    // In a panel of 1000 pixels with two rows, y = 504 still fits, as 75 + 504 + 192 = 771, but
    // 756 would reach 1023, so one empty shelf is added. If the rows already overflow the panel,
    // the loop ends at once.
    for (float y = float(rows) * tab.rowHeight; kHead + y + kBoardHeight < height; y += kRow)
        for (int part : {kBoard, kShadow})
            _copy(tab, part, kSpare, 0)->translate({0, y});
}

void ShelvesScreen::arrangeTabs(int current) {
    const Widget& model = mWidgets.neededWidget(kTabTemplate);
    const Vector2 size = {model.getSize().x / float(std::max(getTabCount(), 1)), model.getSize().y};
    for (int i = 0; i < getTabCount(); i++) {
        // How far the button's middle is from the template's. Two tabs in a width of 600 get 300
        // each and move by -150 and 150; the mark goes to the button's right edge.
        const float x = (float(i) + 0.5f) * size.x - model.getSize().x / 2;
        auto button = ScreenSettings::copyWidgetFromTemplate(model, {.id = kTabTemplate + 1 + i,
                                                                     .row = 0,
                                                                     .step = {},
                                                                     .text = mTabs[i].title,
                                                                     .texture = {},
                                                                     .hilightTexture = {}});
        button->setSize(size);
        button->translate({x, 0});
        button->setVisible(true);
        mWidgets.addWidget(std::move(button), model.getPriority(), *model.getParent());
        auto mark = mWidgets.neededWidget(kTabMark).clone(kTabMark + 1 + i);
        mark->translate({x + size.x / 2, 0});
        mark->setVisible(std::ranges::any_of(mTabs[i].items, &ShelfItem::isNew));
        mWidgets.addWidget(std::move(mark), 1, *model.getParent());
    }
    // Without tabs this selects 0, which is no valid index then; hence the checks of mTab against
    // getTabCount().
    _select(std::clamp(current, 0, std::max(getTabCount() - 1, 0)));
}

// Tabs

void ShelvesScreen::_select(int tab) {
    mTab = tab;
    for (int i = 0; i < getTabCount(); i++) {
        auto& button = mWidgets.neededWidget<Widget_PushButton>(kTabTemplate + 1 + i);
        // kTabChosen and kTabPlain only lend their textures and looks to the buttons.
        const auto& look = mWidgets.neededWidget<Widget_PushButton>(i == tab ? kTabChosen : kTabPlain);
        for (int slot : {Widget_PushButton::kNormal, Widget_PushButton::kPressed})
            button.setTexture(slot, look.getTexture(slot));
        button.normal = look.normal;
        button.pressed = look.pressed;
        if (i == tab) {
            if (!mTabs[i].group) {   // a tab has many pictures, so it is built late
                _build(i);
                tabBuilt(i);
            }
            mWidgets.neededWidget(kTabMark + 1 + i).setVisible(false);
        }
        // Tabs that haven't been opened yet have no group to hide.
        if (mTabs[i].group) {
            mTabs[i].group->setVisible(i == tab);
            mTabs[i].group->setEnabled(i == tab);
        }
    }
    _showArrows();
}

void ShelvesScreen::_showArrows() {
    constexpr float kNearly = 8;   // pixels
    float above = 0, below = 0;
    if (mTab < getTabCount()) {
        const Tab& tab = mTabs[mTab];
        // The offset runs from `hidden` at the upper end to -`hidden` at the lower one. With 831
        // pixels in a panel of 600, `hidden` is 115.5, so at the top 0 pixels remain above and 231
        // below.
        const float hidden = (tab.content->getSize().y - tab.group->getSize().y) / 2;
        above = hidden - tab.group->getOffset().y;
        below = hidden + tab.group->getOffset().y;
    }
    const float size = 1 + 0.06f * std::sin(4 * mClock);
    for (auto [id, rest] : {std::pair{kUp, above}, {kDown, below}}) {
        Widget& arrow = mWidgets.neededWidget(id);
        arrow.setVisible(rest > kNearly);
        arrow.setLocalScale(Vector2(size, size));
    }
}

void ShelvesScreen::_turnPage(float direction) {
    constexpr float kSeconds = 0.4f;
    const Tab& tab = mTabs[mTab];
    const float hidden = (tab.content->getSize().y - tab.group->getSize().y) / 2;
    if (hidden <= 0)
        return;
    // Converts pixels to the scale of -1 to 1, where 1 stands for `hidden` pixels. With rows of
    // 252 and 504 hidden, a step is 0.5.
    const float from = -tab.group->getOffset().y / hidden;
    const float to = std::clamp(from + direction * tab.rowHeight / hidden, -1.0f, 1.0f);
    tab.group->startEasedScroll({0, from}, {0, to}, kSeconds);
}

Widget* ShelvesScreen::nicheOf(int tab, int item) const {
    // A tab that hasn't been built has no niches yet, so the result is null for it.
    for (const auto& [widget, i] : mTabs[tab].niches)
        if (mTabs[tab].items[i].id == item)
            return mWidgets.getWidget(widget);
    return nullptr;
}

void ShelvesScreen::scrollTo(int index, int item) {
    // The tab must have been built, since its content is read right away. The row comes to the
    // upper edge, except near the end, where the position stops at 1.
    const Tab& tab = mTabs[index];
    const float hidden = (tab.content->getSize().y - tab.group->getSize().y) / 2;
    if (const auto row = tab.rows.find(item); row != tab.rows.end() && hidden > 0)
        tab.group->setScrollPosition({0, std::min(float(row->second) * tab.rowHeight / hidden - 1, 1.0f)});
}

void ShelvesScreen::bounce(Widget& widget) {
    constexpr int kTrack = 0;
    // Taps during a bounce don't start a second one.
    if (mTimeline.getActionUnitsForTrack(kTrack) == 0)
        mTimeline.add<Action_Bounce>(kTrack, widget, kBounceSeconds);
}

void ShelvesScreen::removeNewMark(int tab, const ShelfItem& item) {
    // The same id that _addNiche() gave the mark. A veil over the item stays.
    mWidgets.removeWidget(mWidgets.getWidget(kNewMark + tab * kIdsOfATab + 1 + item.id));
}

// Frame

void ShelvesScreen::update(bool isTop, float dt) {
    WidgetScreen::update(isTop, dt);
    mClock += dt;
    mIgnoredFrames = std::max(mIgnoredFrames - 1, 0);
    Widget* all = mWidgets.getWidget(kAll);
    if (!all)
        return;
    const bool isAlone = ScreenManager::getStackSize() == 1;   // the way to the menu fades by itself
    // At full frame time of 1/60 second, the fade takes about eight frames. If this is the only
    // screen, it doesn't fade out, as nothing lies below it.
    mShown = std::clamp(mShown + (mClosing && !isAlone ? -dt : dt) / kFadeSeconds, 0.0f, 1.0f);
    all->setOpacity(mShown);
    mDrawScreensBelow = mShown < 1;   // once it has faded in, this screen covers them
    // Above the dresser, a second soil would make it pale.
    mWidgets.neededWidget(kSoil).setVisible(mShown == 1 || !isAboveDresser(this));
    _showArrows();
    // std::exchange() must come last: it is reached only when the page is ready to close, and lets
    // the lines below run a single time.
    if (!mClosing || (mShown > 0 && !isAlone) || std::exchange(mIsGone, true))
        return;
    if (isAlone)
        ScreenSettings::goMainMenu();
    else
        ScreenManager::change({.closes = {this}});
}

void ShelvesScreen::uncovered() { mIgnoredFrames = kIgnoredAfterDialogue; }

void ShelvesScreen::back() { mClosing = true; }   // update() closes the screen after it has faded out

void ShelvesScreen::buttonPressed(int id) {
    if (mClosing || mIgnoredFrames > 0)
        return;
    if (id == kBack)
        return back();
    if (id == kAwardsSign || id == kStampsSign)
        return ScreenSettings::goPopup(id == kAwardsSign ? kScreenAchievements : kScreenStampCard);
    if (id == kUp || id == kDown)
        return _turnPage(id == kUp ? -1 : 1);
    if (id > kTabTemplate && id < kTabMark) {
        // With a single tab there is nothing to choose, and playWidgetSound() keeps its button
        // silent.
        if (getTabCount() > 1)
            _select(id - kTabTemplate - 1);
        return;
    }
    if (mTab >= getTabCount())
        return;
    Tab& tab = mTabs[mTab];
    // An id found in `niches` or `drawers` belongs to a copy made by _copy(), so only then is the
    // widget used.
    Widget* widget = mWidgets.getWidget(id);
    if (const auto niche = tab.niches.find(id); niche != tab.niches.end()) {
        bounce(*widget);
        itemPressed(mTab, tab.items[niche->second], *widget);
    } else if (const auto drawer = tab.drawers.find(id); drawer != tab.drawers.end()) {
        drawerPressed(drawer->second, *widget);
    }
}

void ShelvesScreen::playWidgetSound(Widget& widget, WidgetFingerEvent event) {
    const int id = widget.getWidgetNameAsInt();
    const bool isLonelyTab = getTabCount() == 1 && id > kTabTemplate && id < kTabMark;
    if (!isLonelyTab)
        WidgetScreen::playWidgetSound(widget, event);
}

}
