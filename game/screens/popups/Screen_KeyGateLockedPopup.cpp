/*
 * Fills a popup about one locked gate and opens that gate when a video has been rewarded. The
 * gate's id is stored first; enter then loads the layout, fills it and opens the towel. The gate
 * is looked up by this id each time it is needed, and a missing one is shown like a gate that
 * isn't reached. A tap on the film button only requests a video. The reward arrives later as a
 * message, and messageRx then unlocks the gate and closes the popup.
 */
#include "game/screens/popups/Screen_KeyGateLockedPopup.h"

#include "engine/core/StringHelper.h"
#include "engine/data/DatabaseManager.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "game/data/DataTableManager.h"
#include "game/data/Messages.h"
#include "game/data/progress/Gates.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/flow/VideoAdsHandler.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/TowelColumn.h"
#include "host/Clock.h"

#include <algorithm>
#include <cstdio>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets {
    kPicture = 2,
    kBand = 3,
    kPlace = 5,
    kLevels = 6,
    kDares = 7,
    kOffer = 14,
    kFilm = 15,
    kNotReached = 103
};
// The button stays disabled while the remainder is 0, so the next video can be asked for after 61
// full seconds.
constexpr int kPause = 60;   // seconds between two videos

// Counts the levels of the given types at the gate's location. A mini gate binds ?2 as 1, so only
// levels with its own GateID count; for another gate, ?2 is 0 and the whole location counts.
// `types` becomes part of the SQL text, so it must be a list of quoted literals.
int countBehind(const Gate& gate, const char* types) {
    DatabaseIterator found(
        kLevelDatabase,
        std::string("SELECT COUNT(*) FROM LevelInfo WHERE Location = ?1 AND LevelType IN (") + types +
            ") AND (?2 = 0 OR GateID = ?3)",
        {gate.getLocation(), int(gate.isMiniGate()), gate.getGateId()});
    return found.next() ? found.getIntAtIndex(0) : 0;
}

std::string withNumber(const char* key, int number) {
    return StringHelper::replaceTokens(TextManager::getString(key), {{"d", number}});
}

}

Screen_KeyGateLockedPopup::Screen_KeyGateLockedPopup()
    : ResizablePopupScreen(kScreenKeyGateLockedPopup), MessageReceiver(kGameMessages) {}

void Screen_KeyGateLockedPopup::loadPropertyList(const PropertyList& properties) {
    ResizablePopupScreen::loadPropertyList(properties);
    mGateId = properties.getInt("gateID", -1);
}

void Screen_KeyGateLockedPopup::enter() {
    if (!loadLayout("/Fluvo/Data/SN_Key_Gate_Locked_Popup.xml"))
        return;
    _layOut();
    openTowel(true);
}

void Screen_KeyGateLockedPopup::_layOut() {
    const Gate* gate = GateManager::getInstancePtr()->getGate(mGateId);
    const bool isReached = gate && gate->isReached();
    const auto say = [this](int id, const std::string& words) {
        mWidgets.neededWidget<Widget_Label>(id).setText(words);
    };
    for (int id : {kPlace, kLevels, kDares, kOffer, kFilm})
        mWidgets.neededWidget(id).setVisible(isReached);
    mWidgets.neededWidget(kNotReached).setVisible(!isReached);
    say(kNotReached, TextManager::getString("GATE_LOCKED_HEADER_NOT_REACHED"));
    if (isReached) {
        const std::string& location = gate->getLocation();
        // The key is LOCATION plus whatever follows the first 8 characters of the name: a name of
        // 10 characters that ends in 12 gives LOCATION12. The minimum keeps substr from throwing
        // when the name is shorter than 8.
        say(kPlace,
            TextManager::getString("LOCATION" + location.substr(std::min<std::size_t>(location.size(), 8))));
        say(kLevels, withNumber("GATE_LEVELS", countBehind(*gate, "'normal', 'duckrush'")));
        say(kDares, withNumber("GATE_DARES", countBehind(*gate, "'challenge'")));
        say(kOffer, withNumber("KEEP_PLAYING_VIDEO_AD_OFFER2", gate->getRequiredDucks()));
        for (int id : {kOffer, kFilm})   // children aren't offered videos
            mWidgets.neededWidget(id).setVisible(GameSettings::isAgeOver12());
        _showWait();
    }
    _showPicture(isReached ? gate->getTexture() : "");
    TowelColumn{
        kTowel, isReached ? kPlace : kNotReached, kBand, {{kPicture}, {kLevels}, {kDares}, {kOffer}, {kFilm}}}
        .layOut(mWidgets);
}

// Shows a picture of the gate or of the location behind it, as high as in the layout. An empty name: none.
void Screen_KeyGateLockedPopup::_showPicture(const std::string& name) {
    Widget& picture = mWidgets.neededWidget(kPicture);
    picture.setVisible(!name.empty());
    if (name.empty())
        return;
    const auto texture = TextureManager::getManager()->getTexture("/Fluvo/Textures/" + name);
    picture.setTexture(0, texture);
    // One factor scales both sides, which keeps the proportions. With a layout height of 100, a
    // texture of 400 x 200 gets the factor 0.5 and is shown at 200 x 100.
    picture.setSize(texture->getSize() * (picture.getSize().y / texture->getSize().y));
}

void Screen_KeyGateLockedPopup::_showWait() {
    const Gate* gate = GateManager::getInstancePtr()->getGate(mGateId);
    auto* film = mWidgets.getWidget<Widget_PushButton>(kFilm);
    if (!gate || !film)
        return;
    // 20 seconds after the last video, the wait is 40 and the button shows 00:00:40. After 61
    // seconds it is -1, which enables the button and brings back its normal text.
    const std::int64_t sinceLast = Host::Clock::unixTime() - gate->getLastVideoAdTime();
    // If the clock was set back, the next video is offered at once.
    const std::int64_t wait = sinceLast < 0 ? -1 : kPause - sinceLast;
    film->setEnabled(wait < 0);
    char text[16] = "";
    if (wait >= 0)
        std::snprintf(text, sizeof text, "%02d:%02d:%02d", int(wait / 3600 % 100), int(wait / 60 % 60),
                      int(wait % 60));
    film->setText(wait < 0 ? TextManager::getString("GATE_FILM") : text);
}

void Screen_KeyGateLockedPopup::update(bool isTop, float dt) {
    ResizablePopupScreen::update(isTop, dt);
    if (!isTop)
        return;
    // Runs again in each frame on top, so the countdown moves and the button is enabled without a
    // tap.
    _showWait();
    // Ducks that were won on another device may have opened the gate.
    if (const Gate* gate = GateManager::getInstancePtr()->getGate(mGateId); gate && gate->isOpen())
        closeTowel();
}

void Screen_KeyGateLockedPopup::buttonPressed(int id) {
    if (id == kFilm)
        VideoAdsHandler::getInstancePtr()->requestVideoAdForInternalID(VideoReward::kGate);
}

// Opens the gate after the video. The map shows how it opens when the popup has closed.
bool Screen_KeyGateLockedPopup::messageRx(Message& message) {
    Gate* gate = GateManager::getInstancePtr()->getGate(mGateId);
    // Rewards for other purposes are ignored, and so is one for a gate that has opened in the
    // meantime.
    if (message.id != Messages::kVideoRewarded ||
        message.properties.getInt("internalID") != VideoReward::kGate || !gate || gate->isOpen())
        return false;
    // This time starts the pause that _showWait counts down.
    gate->addVideoAdUnlock(Host::Clock::unixTime());
    gate->markUnlocked();
    closeTowel();   // at once, or the tap that closes the video would ask for another one
    return false;
}

}
