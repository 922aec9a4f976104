/*
 * Builds a tab of finds and a tab of ducks, and opens the drawers below full rows of finds. enter
 * turns missing items into outlines before it hands the lists to the tabs. While a tab is built,
 * drawerBuilt may note a drawer in mOpenDrawer, and tabBuilt then scrolls to it. What the player
 * has seen, opened or chosen is kept in stored values, so that it outlasts the screen.
 */
#include "game/screens/collection/Screen_Collectibles.h"

#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "engine/sound/SoundManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/flow/LevelLaunch.h"
#include "game/flow/Navigation.h"
#include "game/ui/ScreenIds.h"

#include <algorithm>
#include <utility>

namespace Fluvo {

using namespace Tessaro;
using TextManager::getString;

namespace {

constexpr const char* kTextures = "/Fluvo/Textures/";
constexpr const char* kMissingFind = "found_ring.png";
constexpr const char* kMissingDuck = "duck_gone.png";
constexpr const char* kOpenDrawer = "dresser_drawer_open.webp";
constexpr int kNewAwards = 153, kChosenMark = 6500;
constexpr int kDrawerOpensSound = 146, kDrawerShutSound = 147;

// The outline that belongs to an icon: "found_bell_gone.png" for "found_bell.png". Returns `otherwise` if
// that file doesn't exist.
std::string outlineOf(const std::string& icon, const char* otherwise) {
    // A name without a dot is kept whole, since rfind then returns npos and substr takes
    // everything.
    const std::string outline = icon.substr(0, icon.rfind('.')) + "_gone.png";
    return FileManager::getInstancePtr()->fileExists(kTextures + outline) ? outline : otherwise;
}

void showOutlines(std::vector<ShelfItem>& items, const char* otherwise) {
    for (ShelfItem& item : items)
        if (!item.isOwned)
            item.icon = outlineOf(item.icon, otherwise);
}

// This is also true for an empty row, but the callers go on to use row.back(), so a row needs at
// least one find.
bool isFull(const std::vector<const ShelfItem*>& row) {
    return std::ranges::all_of(row, [](const ShelfItem* item) { return item->isOwned; });
}

// The last find stands for its whole row: if its id is 6, the key is "OpenedDrawer6". Other ids in
// the table would make opened drawers count as new.
std::string openedKey(const std::vector<const ShelfItem*>& row) {
    return "OpenedDrawer" + std::to_string(row.back()->id);
}

}

void Screen_Collectibles::enter() {
    FluvoGame::getInstancePtr()->logEvent("page_view", {{"location", "screen_collectibles"}});
    if (!openShelves("/Fluvo/Data/SN_Collectibles.xml"))
        return;
    std::vector<ShelfItem> finds = ShelfItems::finds(), ducks = ShelfItems::ducks();
    showOutlines(finds, kMissingFind);
    showOutlines(ducks, kMissingDuck);
    if (!finds.empty())
        addTab("FINDS", std::move(finds));
    // Taken before addTab, this is the index that the ducks are about to get, whether or not there
    // is a tab of finds before them. It must be set before the tabs are built, because tabBuilt
    // compares with it.
    mDucksTab = getTabCount();
    addTab("DUCKS", std::move(ducks));
    const int begin = getScreenId() == kScreenMyDuckies ? mDucksTab : 0;
    arrangeTabs(mVisit.tab.value_or(begin));
    _markAwards();
}

// The achievements screen stores a new count when it is entered, so the mark may be out of date
// once this screen is on top again.
void Screen_Collectibles::uncovered() {
    ShelvesScreen::uncovered();
    _markAwards();
}

// Marks the button of the achievements if there are new ones.
void Screen_Collectibles::_markAwards() {
    mWidgets.neededWidget(kNewAwards).setVisible(ShelfItems::hasNewAchievements());
}

void Screen_Collectibles::tabBuilt(int tab) {
    if (tab == mDucksTab)
        _markChosen();
    // Both values are negative if there is nothing to scroll to. mOpenDrawer counts only if
    // drawerBuilt has run for the row by now.
    const int wanted = tab == mDucksTab ? mVisit.duck : mOpenDrawer;
    if (wanted >= 0)
        scrollTo(tab, wanted);
}

void Screen_Collectibles::itemPressed(int tab, ShelfItem& item, Widget&) {
    if (tab == mDucksTab)
        return _showDuck(item);
    if (!item.isOwned)
        return;
    if (std::exchange(item.isNew, false)) {
        // ShelfItems::finds() reads this column, so without saving it the find would be new again
        // on the next visit.
        DataTableRow& row = DataTableManager::getInstance()->getCollectibleRow(item.id);
        row.getColumn("Viewed") = true;
        row.save();
        removeNewMark(tab, item);
    }
    ScreenSettings::goDialogue(
        {.heading = getString(item.name), .words = getString(item.words), .picture = kTextures + item.card});
    FluvoGame::getInstancePtr()->logEvent("game_action",
                                          {{"action", "view_collectible"}, {"context", item.card}});
}

// Ducks

void Screen_Collectibles::_showDuck(ShelfItem& duck) {
    if (!duck.isOwned)
        return ScreenSettings::goDialogue(
            {.heading = getString("DUCK_NOT_YET"), .words = getString(duck.wayThere)});
    // This changes only the item in the tab. ShelfItems::ducks() reads a stored value instead,
    // which markDuckSeen sets.
    if (std::exchange(duck.isNew, false))
        removeNewMark(mDucksTab, duck);
    ScreenSettings::goDialogue(ShelfItems::makeDuckCard(duck));
}

void Screen_Collectibles::_markChosen() {
    Widget& mark = mWidgets.neededWidget(kChosenMark);
    const Widget* niche = nicheOf(mDucksTab, GameSettings::getPlayerValue("MyDuckieID").asInt());
    // Without a niche for the chosen duck, the mark is hidden and stays where it was.
    mark.setVisible(niche && niche->isVisible());
    if (!niche)
        return;
    constexpr Vector2 kCorner = {62, 50};
    // The mark needs the same parent as the niche, or their local positions couldn't be compared.
    // A niche at (100, 200) then puts it at (162, 250).
    if (mark.getParent() != niche->getParent())
        niche->getParent()->addChild(&mark);
    mark.setLocalPosition(niche->getLocalPosition2D() + kCorner);
}

bool Screen_Collectibles::messageRx(Message& message) {
    // ShelfItems::meetDuck stores the new duck before it sends this message, so _markChosen
    // already reads the new id.
    if (message.id == Messages::kDuckChosen)
        _markChosen();
    return false;
}

// Drawers

void Screen_Collectibles::drawerBuilt(const std::vector<const ShelfItem*>& row, Widget& drawer) {
    if (!isFull(row))
        return;
    drawer.setTexture(0, TextureManager::getManager()->getTexture(std::string(kTextures) + kOpenDrawer));
    // If the visit asks for this drawer, it opens with sound and bounce even if it has been opened
    // before. Any other drawer does so only the first time, and later just gets the open picture.
    if (mVisit.drawer == row.back()->level)
        mOpenDrawer = row.back()->id;
    else if (GameSettings::getPlayerValue(openedKey(row)).asBool())
        return;
    GameSettings::setPlayerValue(openedKey(row), true);   // so that the drawer doesn't bounce on every visit
    SoundManager::getInstancePtr()->playSound(kDrawerOpensSound);
    bounce(drawer);
}

void Screen_Collectibles::drawerPressed(const std::vector<const ShelfItem*>& row, Widget& drawer) {
    bounce(drawer);
    // The last find has a level even if its own row in the database names none, because
    // ShelfItems::finds() passes the level on from the find before it.
    const std::string& level = row.back()->level;
    if (isFull(row)) {
        GameSettings::playLevel({.id = level, .from = LevelOrigin::Drawer});
        return;
    }
    SoundManager::getInstancePtr()->playSound(kDrawerShutSound);
    ScreenSettings::goDialogue(
        {.heading = getString("THIS_LEVEL_LOCKED"), .words = getString("FIND_MORE_COLLECTIBLES")});
}

}
