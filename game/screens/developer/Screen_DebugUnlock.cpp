/*
 * Collects typed digits in two strings, one for the count and one for the location, and applies
 * them when an action button is pressed. The properties choose between two modes, sending gifts or
 * unlocking levels, and prepare() shows just the buttons of that mode. Both actions read the
 * count, so it is cleared after they have run.
 */
#include "game/screens/developer/Screen_DebugUnlock.h"

#include "engine/core/Message.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/DataTableManager.h"
#include "game/data/Messages.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/settings/PlayerSettings.h"

#include <algorithm>
#include <cstdlib>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets {
    kCount = 4,
    kUnlock = 5,
    kFirstDigit = 6,
    kWin = 20,
    kGifts = 21,
    kDelete = 42,
    kLocation = 50,
    kFirstLocationDigit = 51
};
constexpr std::size_t kMostDigits = 21;

// Empty input gives 0. The limit is applied while the value is still a long, so the cast can't
// overflow: "123456" gives 9999, and so do 21 nines, for which strtol returns its largest value.
int numberIn(const std::string& digits) {
    constexpr long kMost = 9999;
    return int(std::min(std::strtol(digits.c_str(), nullptr, 10), kMost));
}

// `key` is the digit. Other values come from other buttons and are ignored.
void type(std::string& digits, int key) {
    if (key >= 0 && key <= 9 && digits.size() < kMostDigits)
        digits += char('0' + key);
}

void eraseLast(std::string& digits) {
    if (!digits.empty())
        digits.pop_back();
}

}

Screen_DebugUnlock::Screen_DebugUnlock()
    : SettingsPage({kScreenDebugUnlock, "screen_debugunlock", "/Fluvo/Data/SN_DebugUnlock.xml"}) {}

void Screen_DebugUnlock::loadPropertyList(const PropertyList& properties) {
    SettingsPage::loadPropertyList(properties);
    const std::string type = properties.getString("DebugScreenType");
    // "GiftKeys" switches to gifts and "UnlockLevels" switches back; with another or no value the
    // mode stays as it was.
    mSendsGifts = type == "GiftKeys" || (mSendsGifts && type != "UnlockLevels");
}

void Screen_DebugUnlock::prepare() {
    mWidgets.neededWidget(kGifts).setVisible(mSendsGifts);
    for (int id : {kUnlock, kWin})
        mWidgets.neededWidget(id).setVisible(!mSendsGifts);
}

void Screen_DebugUnlock::update(bool isTop, float dt) {
    SettingsPage::update(isTop, dt);
    for (auto [id, digits] : {std::pair{kCount, &mCount}, {kLocation, &mLocation}})
        if (auto* label = mWidgets.getWidget<Widget_Label>(id); label && label->getText() != *digits)
            label->setText(*digits);
}

void Screen_DebugUnlock::buttonPressed(int id) {
    if (id == kDelete) {
        eraseLast(mCount);
        eraseLast(mLocation);
    } else if (id == kUnlock || id == kWin || id == kGifts) {
        if (id == kGifts)
            _sendGifts();
        else
            _unlock(id == kWin);
        mCount.clear();
        closeTowel();
    } else {
        // Both fields are offered the button, and type() drops what isn't a digit. Button 8 adds 2
        // to the count, as 8 - 51 is negative; button 53 adds 2 to the location, as 53 - 6 is over
        // 9.
        type(mCount, id - kFirstDigit);
        type(mLocation, id - kFirstLocationDigit);
    }
}

void Screen_DebugUnlock::_unlock(bool andWin) const {
    const std::string location = "location" + (mLocation.empty() ? "1" : mLocation);
    auto levels = DataTableManager::getInstance()->getLevelsInLocationUpToOrder(numberIn(mCount), location);
    // Levels are unlocked and won in ascending order; those with an equal LevelOrder keep their
    // relative places.
    std::ranges::stable_sort(levels, {},
                             [](DataTableRow* row) { return row->getColumn("LevelOrder").asInt(); });
    for (DataTableRow* level : levels) {
        const std::string id = level->getKey().asString();
        GameSettings::unlockLevel(id);
        if (andWin)
            GameSettings::winLevel(id, {.ducks = level->getColumn("DucksPossible").asInt()});
    }
    // With this set, the performance test goes on to the map instead of the menu.
    GameSettings::setPlayerValue("HasPlayedIntroVideo", true);
}

void Screen_DebugUnlock::_sendGifts() const {
    // A count of 3 sends gifts from the senders "0", "1" and "2"; an empty count sends none.
    for (int i = 0; i < numberIn(mCount); ++i)
        BroadcastManager::getInstancePtr()->messageTx(kGateMessages, Messages::kGiftArrived,
                                                      {{"senderID", std::to_string(i)}});
}

}
