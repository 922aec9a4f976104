/*
 * Draws the power-up slots, the heading and the energy meter before a level, and turns taps into a
 * set of taken power-ups. enter() finds the new power-up before it draws any slot, because mNew
 * decides what the slots show and which taps count. _toggle() changes mTaken and redraws the
 * slots. _play() uses up what was taken, and the game hears of it only when the popup has closed.
 * A video takes a detour: _toggle() asks for it, and after the reward messageRx() calls _toggle()
 * again and then _play().
 */
#include "game/screens/popups/Screen_PreLevel.h"

#include "engine/actions/Action_Callback.h"
#include "engine/actions/Action_Delay.h"
#include "engine/actions/Action_Tween.h"
#include "engine/core/StringHelper.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/CurveManager.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/actions/Action_NodeScaleByCurve.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_ProgressBar.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "game/data/FluvoGame.h"
#include "game/data/Icons.h"
#include "game/data/Messages.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/rewards/EnergySystem.h"
#include "game/data/rewards/Inventory.h"
#include "game/data/rewards/PowerupTutorial.h"
#include "game/flow/Navigation.h"
#include "game/flow/VideoAdsHandler.h"
#include "game/play/Screen_Game.h"
#include "game/ui/Spotlight.h"

#include <utility>

namespace Fluvo {

using namespace Tessaro;
using GameSettings::powerups;

namespace {

enum Widgets {
    kTowelArea = 1,
    kBack = 2,
    kIcon = 12,
    kTitle = 13,
    kBrightWords = 14,   // instead of kWords while the popup is dark
    kPlay = 16,
    kWords = 17,
    kEnergyMeter = 49,   // with its frame and sign
    kEnergy = 52,
    kFree = 54,
    kSpotlight = 200
};

// Widgets of the first power-up. Each further power-up adds kSlotIds to all ids.
enum SlotWidgets {
    kSlot = 18,
    kPresent = 19,   // covers a power-up that waits to be explained
    kCount = 20,
    kFilm = 21,
    kPicture = 22,
    kCheckMark = 23,
    kLock = 24,
    kPointer = 25
};
// A slot uses the eight ids from kSlot to kPointer, so three power-ups take 18 to 41. The ids of a
// fourth would end at 49, which is kEnergyMeter.
constexpr int kSlotIds = 8;

enum Sounds { kTake = 607, kLeave = 140, kStart = 613 };

// Indexed by power-up, like kFilms, so both must keep the same order as the power-ups.
constexpr const char* kEventNames[kPowerupTypeCount] = {"magnetic", "drop", "adapter"};

constexpr struct {
    VideoReward::Id reward;
    const char* contents;
} kFilms[kPowerupTypeCount] = {{VideoReward::kMagnet, "magnet:1"},
                               {VideoReward::kDrop, "onedrop:1"},
                               {VideoReward::kAdapter, "adapter:1"}};

// For example, the picture of power-up 2 has the id 22 + 8 * 2 = 38.
int idOf(int widget, int powerup) { return widget + kSlotIds * powerup; }

}

void Screen_PreLevel::enter() {
    if (!loadLayout("/Fluvo/Data/SN_PreLevel.xml"))
        return close();
    // The answer comes to messageRx() as kVideoAvailable. No slot offers a video while mHasFilms
    // is false.
    VideoAdsHandler::getInstancePtr()->queryVideoAvailable(VideoReward::kPowerups);
    mWidgets.neededWidget(kIcon).setTexture(
        0, TextureManager::getManager()->getTexture(
               GameSettings::getLevelIcon(mLevel.character, mLevel.type, mLevel.challenge)));
    _showEnergy();
    _showHeading();
    if (mIsRetry)
        mWidgets.neededWidget<Widget_PushButton>(kPlay).setText(TextManager::getString("AGAIN"));
    // _showSlot() reads mNew, so it must be set before the first slot is drawn. The loop below
    // leaves out the new power-up, because _showWords(mNew) draws that slot.
    mNew = powerups().checkUnlocksForLevel(mLevel.choice.id, mLevel.type);
    powerups().setAllTutorialShown(true);
    // Matches mTaken, which starts with nothing taken. From here on, _toggle() changes both
    // together.
    powerups().setAllSelected(false);
    for (int i = 0; i < kPowerupTypeCount; ++i)
        if (i != mNew)
            _showSlot(i);
    for (int id : {int(kPlay), idOf(kSlot, kMagnet), idOf(kSlot, kDrop), idOf(kSlot, kAdapter)})
        mWidgets.neededWidget<Widget_PushButton>(id).silent = true;   // these buttons have their own sounds
    _showWords(mNew);
    // Must come after the slots are drawn, as it puts an old count over the one that _showSlot()
    // has written.
    _countUp();
    openTowel(false, kTowelArea);
    if (mNew != kNoPowerup)
        _lightUp(mNew);
}

// Copies the text of kWords, so _showWords() must have run before. _toggle() swaps the two labels
// back when it switches the light off.
void Screen_PreLevel::_lightUp(int powerup) {
    auto& words = mWidgets.neededWidget<Widget_Label>(kWords);
    auto& bright = mWidgets.neededWidget<Widget_Label>(kBrightWords);
    bright.setText(words.getText());
    bright.setVisible(true);
    words.setVisible(false);
    mWidgets.addWidget(std::make_unique<Spotlight>(kSpotlight))
        ->shineOn({&mWidgets.neededWidget(idOf(kSlot, powerup)), &bright});
}

// Centres the icon and the title together.
void Screen_PreLevel::_showHeading() {
    constexpr float kGap = 16;
    Widget& icon = mWidgets.neededWidget(kIcon);
    auto& title = mWidgets.neededWidget<Widget_Label>(kTitle);
    const std::string name = TextManager::getString(mLevel.name);
    const std::string number =
        mLevel.isMystery() ? "" : GameSettings::getLevelHeading(mLevel.number, mLevel.isExpert());
    title.setText(number.empty() ? name : number + "\n" + name);   // some levels have no number
    // The title must have its text by now, since the text's width counts. Positions are centres:
    // on a screen of 1000 with an icon of 100 and a text of 284, width is 400 and left is 300, so
    // the icon goes to 350 and the title to 558.
    const float width = icon.getSize().x + kGap + title.getTextSize().x;
    const float left = (mWidgets.getScreenSize().x - width) / 2;
    icon.setLocalPosition(Vector2(left + icon.getSize().x / 2, icon.getLocalPosition2D().y));
    title.setLocalPosition(Vector2(left + width - title.getTextSize().x / 2, title.getLocalPosition2D().y));
}

void Screen_PreLevel::_showSlots() {
    for (int i = 0; i < kPowerupTypeCount; ++i)
        _showSlot(i);
}

// Going back to the map costs as much as playing, so the meter already shows what will be left.
void Screen_PreLevel::_showEnergy() {
    constexpr int kTrack = 1;
    EnergySystem& energy = GameSettings::energySystem();
    auto& meter = mWidgets.neededWidget<Widget_ProgressBar>(kEnergy);
    const auto which = mIsPaid ? GameSettings::Try::Further : GameSettings::Try::First;
    const float price = GameSettings::getPrice(mLevel.choice, which);
    const float before = energy.getEnergy(), most = energy.getMaxEnergy();
    meter.setValue(before / most);
    mTimeline.add<Action_Delay>(kTrack, 0.5f);
    // With an energy of 5, a price of 1 and a maximum of 5, the meter sinks from 1 to 0.8. The
    // numbers are captured by value, because the function runs after this method has returned.
    mTimeline.add<Action_Tween>(kTrack, 0.5f,
                                [=, &meter](float t) { meter.setValue((before - t * price) / most); });
    mWidgets.neededWidget(kEnergyMeter).setVisible(price > 0);
    mWidgets.neededWidget(kFree).setVisible(price <= 0);
    if (!energy.hasEnoughEnergy(price))
        meter.setTexture(Widget_ProgressBar::kFill,
                         TextureManager::getManager()->getTexture(
                             "/Fluvo/Textures/PFD2_UI_global_energy_low_extended.webp"));
}

// Shows the text for one power-up or, with kNoPowerup, the general one. The slot is drawn after
// showPowerup(), so that a present that has just been explained appears opened.
void Screen_PreLevel::_showWords(int powerup) {
    mWidgets.neededWidget<Widget_Label>(kWords).setText(TextManager::getString(
        powerup == kNoPowerup ? "PRELEVEL_DESC" : GameSettings::powerupTutorial().showPowerup(powerup).key));
    if (powerup != kNoPowerup)
        _showSlot(powerup);
}

void Screen_PreLevel::_showSlot(int powerup) {
    const bool isUnlocked = powerups().isUnlocked(powerup), isTaken = mTaken[std::size_t(powerup)];
    const bool isPresent = _isPresent(powerup);
    // A taken power-up stays in the inventory until _play(), so it is subtracted here: with 3
    // owned and one taken, the slot shows 2.
    const int left = powerups().getCount(powerup) - isTaken;
    const auto show = [&](int widget, bool shown) {
        mWidgets.neededWidget(idOf(widget, powerup)).setVisible(shown);
    };
    show(kPicture, isUnlocked && !isPresent);
    show(kPresent, isPresent);
    show(kLock, !isUnlocked);
    show(kCheckMark, isTaken);
    show(kPointer, powerup == _findAsking() && !isTaken);
    show(kFilm, _isFilmOffered(powerup));
    show(kCount, !_isFilmOffered(powerup));
    // When the last one is taken, left is 0, but the picture must not turn pale.
    mWidgets.neededWidget(idOf(kPicture, powerup)).setOpacity(left > 0 || isTaken ? 1 : 0.4f);
    // The player gets one of the new kind as a gift.
    std::string words = powerup == mNew || isPresent ? "+1" : std::to_string(left);
    if (!isUnlocked)
        words = _whyLocked(powerup);
    mWidgets.neededWidget<Widget_Label>(idOf(kCount, powerup)).setText(words);
}

// Levels unlock power-ups, but dares don't. So one may still be locked in a dare of a level that is late
// enough.
std::string Screen_PreLevel::_whyLocked(int powerup) const {
    const int level = powerups().getUnlockLevel(powerup);
    // If the unlock level is 12, level 9 names that level, while a dare with the number 15 gets
    // the other text.
    return mLevel.number < level
               ? StringHelper::replaceTokens(TextManager::getString("POWERUP_LOCKED"), {{"l", level}})
               : TextManager::getString("POWERUP_NOT_YET");
}

// True for a power-up that the player has unlocked without being introduced to it.
bool Screen_PreLevel::_isPresent(int powerup) const {
    return powerup != mNew && powerups().isUnlocked(powerup) && powerups().hasGift(powerup);
}

// Returns the power-up to which the hand points: the new one, or else the first present. kNoPowerup: neither.
int Screen_PreLevel::_findAsking() const {
    int asking = mNew;
    // Goes from the last to the first, so the lowest index wins: with presents 1 and 2, asking
    // becomes 2 and then 1.
    for (int i = kPowerupTypeCount - 1; i >= 0 && mNew == kNoPowerup; --i)
        if (_isPresent(i))
            asking = i;
    return asking;
}

bool Screen_PreLevel::_isFilmOffered(int powerup) const {
    return mHasFilms && !_isPresent(powerup) && mNew == kNoPowerup && powerups().isUnlocked(powerup) &&
           powerups().isEmpty(powerup) && !mTaken[std::size_t(powerup)];
}

void Screen_PreLevel::_toggle(int powerup) {
    // Until the new power-up has been tapped, taps on the other slots do nothing.
    if (mNew != kNoPowerup && mNew != powerup)
        return;
    if (_isFilmOffered(powerup)) {
        // Nothing is taken yet. messageRx() needs mWatchedFor to know which power-up to take when
        // the reward comes.
        mWatchedFor = powerup;
        const auto& film = kFilms[powerup];
        return VideoAdsHandler::getInstancePtr()->requestVideoAdForInternalID(film.reward, film.contents);
    }
    // The first tap on the new power-up clears mNew and skips the words, which enter() has already
    // shown. Otherwise the words come before getCount() is asked, so that the contents of an
    // opened present count.
    if (std::exchange(mNew, int(kNoPowerup)) == kNoPowerup)
        _showWords(powerup);   // the player now owns what was in a present, and takes it along
    bool& isTaken = mTaken[std::size_t(powerup)];
    const bool canTake = powerups().isUnlocked(powerup) && powerups().getCount(powerup) > 0;
    // One that is taken can be put back whatever the count is. A locked power-up isn't taken, but
    // its words stay on display.
    if (isTaken || canTake) {
        isTaken = !isTaken;
        powerups().setSelected(powerup, isTaken);
        SoundManager::getInstancePtr()->playSound(isTaken ? kTake : kLeave);
        if (!isTaken)
            _showWords(kNoPowerup);
    }
    GameSettings::powerupTutorial().hide();
    if (auto* light = mWidgets.getWidget<Spotlight>(kSpotlight)) {
        light->switchOff();
        mWidgets.neededWidget(kBrightWords).setVisible(false);
        mWidgets.neededWidget(kWords).setVisible(true);
    }
    // All slots are drawn, since clearing mNew also affects the video offers and the hand on the
    // others.
    _showSlots();
}

void Screen_PreLevel::buttonPressed(int id) {
    if (id == kPlay)
        _play();
    else if (id == kBack)
        back();
    else
        for (int i = 0; i < kPowerupTypeCount; ++i)
            if (id == idOf(kSlot, i))
                _toggle(i);
}

void Screen_PreLevel::_play() {
    SoundManager::getInstancePtr()->playSound(kStart);
    for (int i = 0; i < kPowerupTypeCount; ++i) {
        if (!mTaken[std::size_t(i)])
            continue;
        FluvoGame::getInstancePtr()->logEvent(
            "game_action", {{"context", GameSettings::getLocationIDFromName(mLevel.location)},
                            {"action", "use_powerup_pregame"},
                            {"type", kEventNames[i]},
                            {"level", mLevel.number},
                            {"message", ""}});
        // mTaken stays set, because onAnimationFinished() still reads it after the popup has
        // closed.
        powerups().setSelected(i, false);
        powerups().useOne(i);
    }
    closeTowel();
}

void Screen_PreLevel::onAnimationFinished(bool opened, bool closed) {
    ResizablePopupScreen::onAnimationFinished(opened, closed);
    if (!closed)
        return;
    // The message ids follow kMagnetWorks in the order of the power-ups. They are sent before
    // kPreLevelLeft, so the game knows what was taken when it hears that the popup is gone.
    for (int i = 0; i < kPowerupTypeCount; ++i)
        if (mTaken[std::size_t(i)])
            BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kMagnetWorks + i);
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kPreLevelLeft,
                                                  {{"fromScreen", getScreenId()}});
}

// Animates the first count that has grown since the last call. takeCountChange() is called for the other
// power-ups, too, so that their counts aren't animated later.
void Screen_PreLevel::_countUp() {
    bool isCounting = false;
    for (int i = 0, before = 0, now = 0; i < kPowerupTypeCount; ++i) {
        // The order of these tests matters. takeCountChange() comes before the tests that skip a
        // power-up, so its change is used up anyway, and the exchange comes last, so that only a
        // count that is really animated sets isCounting.
        if (!powerups().isUnlocked(i) || !powerups().takeCountChange(i, before, now) || i == mNew ||
            _isPresent(i) || before <= 0 || now <= before || std::exchange(isCounting, true))
            continue;
        auto& count = mWidgets.neededWidget<Widget_Label>(idOf(kCount, i));
        count.setText(std::to_string(before));
        // If the count grew from 2 to 3, the label shows 2 for 0.8 seconds, then _showSlot()
        // writes the present count and the label bounces.
        mTimeline.add<Action_DelayedCallback>(0, 0.8f, [this, i] { _showSlot(i); });
        mTimeline.add<Action_NodeScaleByCurve>(
            0, count, CurveManager::getManager()->getCurve("/Fluvo/Curves/one_to_one_bounce_fade.xml"), 1.0f,
            0.5f);
    }
}

bool Screen_PreLevel::messageRx(Message& message) {
    const PropertyList& properties = message.properties;
    const bool isAboutFilms =
        message.id == Messages::kVideoAvailable && properties.getInt("internalID") == VideoReward::kPowerups;
    // Stored even if the popup isn't open, so that slots drawn later take it into account.
    if (isAboutFilms)
        mHasFilms = properties.getBool("available");
    const bool hasNews = message.id == Messages::kLater && properties.getInt("ID") == Messages::kEnergyNotice;
    if ((isAboutFilms || hasNews) && isOpen())
        _showSlots();
    // The player watched a video to get this power-up, so it is chosen, and the level starts.
    if (message.id == Messages::kVideoRewarded && mWatchedFor != kNoPowerup && isOpen()) {
        // mWatchedFor is cleared first, so a second reward message doesn't toggle the power-up
        // back. The reward must be in the inventory by now: while the power-up is still empty,
        // _toggle() would request another video instead of taking it.
        _toggle(std::exchange(mWatchedFor, int(kNoPowerup)));
        _play();
    }
    return false;
}

// The level already counts as started, so leaving it here costs its energy.
void Screen_PreLevel::back() {
    if (Screen_Game* game = Screen_Game::find())
        game->turnBack();
    ScreenSettings::goLocationMap({});
}

}
