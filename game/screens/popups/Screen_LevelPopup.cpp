/*
 * Stacks a level and its challenges in rows, and launches the one that is tapped. enter finds the
 * levels and passes a y from row to row, which gives the towel its height. Each row enters its
 * button in mLevelOfButton, with a pointer into mLevels, so that vector must not change
 * afterwards. A tap sets mChosen and plays the closing action. The "Play" command then starts the
 * level, or a film first; in that case the kStartChosenLevel message starts it.
 */
#include "game/screens/popups/Screen_LevelPopup.h"

#include "engine/actions/NamedActionPlayer.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/WidgetHelper.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/DataTableManager.h"
#include "game/data/FluvoGame.h"
#include "game/data/Icons.h"
#include "game/data/Messages.h"
#include "game/data/levels/ChallengeType.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/progress/SynergyDuckSchedule.h"
#include "game/data/rewards/EnergySystem.h"
#include "game/data/rewards/Inventory.h"
#include "game/flow/LevelLaunch.h"
#include "game/flow/Navigation.h"
#include "game/play/TitleCard.h"

#include <algorithm>
#include <tuple>
#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets { kNumber = 2, kAboutEnergy = 3, kBand = 4, kTitle = 5 };

// Widgets of the level itself. A duck rush has its own, with six ducks instead of three.
struct LevelRow {
    int group, button, icon, cost, drop;
    int emptyDuck, fullDuck, slots;
};
// The full ducks have consecutive ids: 18 to 20 here, and 33 to 38 for a duck rush.
constexpr LevelRow kNormalRow = {10, 11, 12, 43, 44, 15, 18, 3};
constexpr LevelRow kDuckRushRow = {22, 23, 24, 45, 46, 27, 33, 6};

constexpr int kGuestGroup = 40, kGuestButton = 41, kGuestCost = 48, kGuestDrop = 49;

// Widgets of the first challenge. Each further challenge adds 1 to all ids.
constexpr int kMostChallenges = 3, kChallengeDucks = 3, kDuckIds = 10;
// The ducks of one challenge are 10 ids apart, which leaves room for the other rows: the first
// challenge has 110, 120 and 130, the second 111, 121 and 131.
constexpr int kChallengeGroup = 50, kChallengeButton = 60, kChallengeName = 70, kChallengeDuck = 110,
              kChallengeIcon = 140, kChallengeRule = 150, kChallengeDrop = 160, kChallengeCost = 170;

// In pixels: positions below the towel's upper edge, and heights of rows.
constexpr float kTitlePlace = 92, kBandPlace = 136, kFirstRow = 164, kLevelHeight = 244,
                kChallengeHeight = 134, kRuleHeight = 50, kNameHeight = 44, kGap = 16, kBottom = 28;

std::string levelPopupName(const std::string& levelID) {
    return "screen_level_popup_" + std::to_string(GameSettings::getGlobalLevelNumber(levelID));
}

void logNavigation(const std::string& button, const std::string& from, const std::string& to) {
    FluvoGame::getInstancePtr()->logEvent(
        "navigation_action", {{"button_pressed", button}, {"from_location", from}, {"to_location", to}});
}

void send(int message) { BroadcastManager::getInstancePtr()->messageTx(kGameMessages, message); }

}

Screen_LevelPopup::Screen_LevelPopup()
    : ResizablePopupScreen(kScreenLevelPopup), MessageReceiver(kGameMessages) {}

void Screen_LevelPopup::loadPropertyList(const PropertyList& properties) {
    ResizablePopupScreen::loadPropertyList(properties);
    mOffer = fromProperties<LevelOffer>(properties);
    // Read once for the offered level; the same price is then shown in every row, also for the
    // challenges.
    mPrice = GameSettings::getPrice(mOffer.level, GameSettings::Try::First);
}

// Finds the level, and its challenges in their order.
void Screen_LevelPopup::_findLevels() {
    // If the level isn't found, mLevels stays empty and the popup opens without rows.
    const auto asked = GameSettings::findLevel(mOffer.level.id);
    if (!asked)
        return;
    mLevels = GameSettings::getLevelsOfLocation(asked->location);
    const bool isRush = asked->levelType == kDuckRush;   // a duck rush has no challenges
    // What remains is the level with the asked order in its location, plus its challenges unless
    // it is a duck rush.
    std::erase_if(mLevels, [&](const auto& level) {
        return level.levelOrder != asked->levelOrder || (isRush && level.levelType != kDuckRush) ||
               _progressOf(level).empty();   // the level has no expert version
    });
    // False sorts before true, so the level itself comes first and the challenges follow by their
    // order. _startLevel relies on this when it takes the front as the level on the map. Sorting
    // must also be over before the rows store pointers.
    std::stable_sort(mLevels.begin(), mLevels.end(), [](const auto& a, const auto& b) {
        return std::tuple(a.levelType == kChallengeLevel, a.challengeOrder) <
               std::tuple(b.levelType == kChallengeLevel, b.challengeOrder);
    });
}

// The id under which ducks and completion are looked up. Launching uses the normal id together
// with the version instead.
const std::string& Screen_LevelPopup::_progressOf(const LevelPlacementRecord& level) const {
    return mOffer.level.version == LevelVersion::Expert ? level.expertModeLevelID : level.id;
}

void Screen_LevelPopup::enter() {
    _findLevels();
    GameSettings::hints().setInUse(false);
    if (!loadLayout("/Fluvo/Data/SN_LevelPopup.xml"))
        return;
    int challenges = 0;
    float height = kFirstRow;
    // Each call returns the lower edge of what it has placed. A level without extra texts and one
    // completed challenge give 164 + 244 + 134, and 28 more at the bottom make 570. Challenges
    // after the third are left out.
    for (const LevelPlacementRecord& level : mLevels)
        if (level.levelType != kChallengeLevel)
            height = _showGuest(level, _showLevel(level, height));
        else if (challenges < kMostChallenges)
            height = _showChallenge(level, challenges++, height);
    height += kBottom;

    Widget& towel = mWidgets.neededWidget(kTowel);
    towel.setSize({towel.getSize().x, height});
    // The rows were placed as if the towel's upper edge were at 0, because its height wasn't known
    // yet. Now everything but the towel moves down to the real edge: on a screen 1000 high, a
    // towel of 570 gives 500 - 285 = 215.
    const float top = screenMetrics().size.y / 2 - height / 2;
    for (auto [id, place] : {std::pair{kNumber, 0.0f}, {kTitle, kTitlePlace}, {kBand, kBandPlace}})
        _place(id, place);
    for (Node* node = mWidgets.getRoot().getFirstChild(); node; node = node->getNextSibling())
        if (auto* widget = dynamic_cast<Widget*>(node); widget && widget != &towel)
            widget->translate({0, top});
    openTowel(true);
    send(Messages::kLevelPopupReady);
}

// Keeps the x of the layout. For rows, y is the middle, so callers add half the height.
void Screen_LevelPopup::_place(int id, float y) {
    Widget& widget = mWidgets.neededWidget(id);
    widget.setLocalPosition(Vector2(widget.getLocalPosition2D().x, y));
}

float Screen_LevelPopup::_showLevel(const LevelPlacementRecord& level, float y) {
    const LevelRow& row = level.levelType == kDuckRush ? kDuckRushRow : kNormalRow;
    // Must come before the price and the ducks, which hide parts of this tree again.
    WidgetHelper::showAndEnableWidgetTree(mWidgets.neededWidget(row.group));
    mWidgets.neededWidget<Widget_Label>(kTitle).setText(TextManager::getString(level.levelName));
    auto& basin = mWidgets.neededWidget<Widget_Label>(kNumber);
    // The order counts within the location: 5 with 40 levels before it shows 45.
    basin.setText(std::to_string(level.levelOrder + GameSettings::countLevelsBefore(level.location)));
    basin.setTexture(0, TextureManager::getManager()->getTexture(
                            "/Fluvo/Textures/PFD2_UI_basin_" + characterToString(level.character) + ".webp"));
    mWidgets.neededWidget(row.icon).setTexture(
        0, TextureManager::getManager()->getTexture(
               GameSettings::getLevelIcon(level.character, level.levelType)));
    _showPrice(row.cost, row.drop);
    _showDucks(level, row.fullDuck, 1, row.slots);
    mLevelOfButton[row.button] = &level;
    _place(row.group, y + kLevelHeight / 2);
    return _explainEnergy(y + kLevelHeight);
}

void Screen_LevelPopup::_showPrice(int cost, int drop) {
    mWidgets.neededWidget<Widget_Label>(cost).setText(std::to_string(int(mPrice)));
    for (int id : {cost, drop})
        mWidgets.neededWidget(id).setVisible(mPrice > 0);
}

// Explains energy if the level has a price and the player is new. Returns the y below the text.
float Screen_LevelPopup::_explainEnergy(float y) {
    // New means at most one completed level.
    if (mPrice <= 0 || DataTableManager::getInstance()->getCompletedLevelProgressRows().size() > 1)
        return y;
    auto& words = mWidgets.neededWidget<Widget_Label>(kAboutEnergy);
    words.setVisible(true);
    // The height must fit the text before it is used for the position. A text of 60 that starts at
    // 408 has its middle at 438, and the next row starts at 484.
    words.setSize({words.getSize().x, words.getTextSize().y});
    _place(kAboutEnergy, y + words.getSize().y / 2);
    return y + words.getSize().y + kGap;
}

float Screen_LevelPopup::_showGuest(const LevelPlacementRecord& level, float y) {
    const SynergyDuckSchedule& schedule = GameSettings::mysteryDuck();
    // Without a guest, y is returned unchanged, so the row takes no space.
    if (mOffer.level.version != LevelVersion::Normal || schedule.getDuckName() != level.id ||
        schedule.isUnlocked())
        return y;
    WidgetHelper::showAndEnableWidgetTree(mWidgets.neededWidget(kGuestGroup));
    _showPrice(kGuestCost, kGuestDrop);
    // This is the same level as in the row above; only the button's id tells that the guest was
    // chosen.
    mLevelOfButton[kGuestButton] = &level;
    _place(kGuestGroup, y + kChallengeHeight / 2);
    return y + kChallengeHeight;
}

float Screen_LevelPopup::_showChallenge(const LevelPlacementRecord& level, int row, float y) {
    WidgetHelper::showAndEnableWidgetTree(mWidgets.neededWidget(kChallengeGroup + row));
    const ChallengeType challenge = challengeTypeFromNameKey(level.shortDescription);
    mWidgets.neededWidget<Widget_Label>(kChallengeName + row)
        .setText(TextManager::getString(level.shortDescription));
    mWidgets.neededWidget(kChallengeIcon + row)
        .setTexture(0, TextureManager::getManager()->getTexture(GameSettings::getChallengeIcon(challenge)));
    _showPrice(kChallengeCost + row, kChallengeDrop + row);
    _showDucks(level, kChallengeDuck + row, kDuckIds, kChallengeDucks);
    // The offered level can be a challenge. Then the ducks of its row drop, with
    // "ShowDucksOfDare1" for the second row.
    if (level.id == mOffer.level.id)
        mDuckScript = "ShowDucksOfDare" + std::to_string(row);
    mLevelOfButton[kChallengeButton + row] = &level;
    // A completed challenge is 134 high. An open one also shows its rule and is 184 high, with its
    // middle at 92.
    const float height =
        kChallengeHeight + (GameSettings::isLevelCompleted(_progressOf(level)) ? 0 : _showRule(level, row));
    _place(kChallengeGroup + row, y + height / 2);
    return y + height;
}

// Shows the rule below the challenge's name, and makes the button higher. Returns the additional height.
float Screen_LevelPopup::_showRule(const LevelPlacementRecord& level, int row) {
    auto& rule = mWidgets.neededWidget<Widget_Label>(kChallengeRule + row);
    rule.setText(TitleCard::joinTexts(level.description));
    rule.setVisible(true);
    Widget& button = mWidgets.neededWidget(kChallengeButton + row);
    button.setSize(button.getSize() + Vector2(0, kRuleHeight));
    Widget& name = mWidgets.neededWidget(kChallengeName + row);
    name.setSize({name.getSize().x, kNameHeight});
    // The name moves up by 25, half of what the button has gained, and the price moves to the
    // height of the rule.
    name.translate({0, -kRuleHeight / 2});
    for (int id : {kChallengeCost, kChallengeDrop})
        _place(id + row, rule.getLocalPosition2D().y);
    return kRuleHeight;
}

// Shows the ducks that the player has won. They cover the empty slots.
void Screen_LevelPopup::_showDucks(const LevelPlacementRecord& level, int firstFull, int step, int slots) {
    const int won = GameSettings::getLevelDucksCollected(_progressOf(level));
    const std::string name = characterToString(level.character);
    const auto full = TextureManager::getManager()->getTexture(
        mOffer.level.version == LevelVersion::Expert
            ? "/Fluvo/Textures/PFD2_DUCK_InGame_duck_expert_filled.png"
            : "/Fluvo/Textures/PFD2_UI_ingame_banner_duck_" + name + "_full.png");
    for (int i = 0; i < slots; ++i) {
        // With 2 ducks won and 3 slots, the first two stay visible and the third is hidden.
        Widget& duck = mWidgets.neededWidget(firstFull + i * step);
        duck.setTexture(0, full);
        if (i >= won)
            WidgetHelper::hideAndDisableWidgetTree(duck);
    }
}

void Screen_LevelPopup::onAnimationFinished(bool opened, bool closed) {
    ResizablePopupScreen::onAnimationFinished(opened, closed);
    if (opened && mOffer.animatesDucks) {
        // The listener is added before the script plays, so that its event can't be missed.
        mWidgets.getActions().addPlayListener("DucksShown", [] { send(Messages::kDucksShown); });
        mWidgets.getActions().play(mDuckScript);
    }
}

void Screen_LevelPopup::buttonPressed(int id) {
    const auto found = mLevelOfButton.find(id);
    // A second tap during the closing must not replace the choice, and taps before the towel is
    // open don't count.
    if (found == mLevelOfButton.end() || mChosen || !isOpen())
        return;
    const LevelPlacementRecord& level = *found->second;
    const bool isChallenge = level.levelType == kChallengeLevel;
    // Challenges and expert levels aren't checked here.
    if (!isChallenge && mOffer.level.version != LevelVersion::Expert &&
        !GameSettings::isLevelUnlocked(level.id))
        return;
    if (GameSettings::energySystem().isEmpty()) {
        // Nothing is chosen yet, so the popup stays usable and the player can tap again later.
        mWidgets.getActions().play("OutOfEnergy", {{"widget", id}});
        return ScreenSettings::goEnergy({});   // the popup says when there is more energy
    }
    mIsGuestChosen = id == kGuestButton;
    // The film belongs to the level itself, so a challenge or the guest starts without it.
    if (isChallenge || mIsGuestChosen)
        mOffer.film.clear();
    mChosen = &level;
    // Set here without closeTowel, which from now on returns early. Starting a level is therefore
    // not logged as "close" and sends no kLevelPopupClosed.
    mClosing = true;
    mWidgets.getActions().play(Trigger::kCloseToPlay, {{"tappedLevelButton", id}});
}

bool Screen_LevelPopup::handlePushCommand(const PropertyList& properties) {
    if (properties.getString("to") != "Play" || !mChosen)
        return true;
    FluvoGame::getInstancePtr()->hideAdsForScreen(kScreenLevelPopup);
    const std::string& film = mOffer.film;
    if (film.empty()) {
        _startLevel();
    } else {
        logNavigation("video", "screen_level_poup", film);   // misspelt, but events have always used it
        // The level doesn't start here: its id goes along with the film, and messageRx starts it
        // later.
        ScreenSettings::goGame(
            {.file = ScreenSettings::movieFile(film), .next = Film::kChosenLevel, .level = mChosen->id});
        FluvoGame::getInstancePtr()->hideAdsForScreen(kScreenLocationMap);
    }
    return false;
}

bool Screen_LevelPopup::messageRx(Message& message) {
    if (message.id == Messages::kStartChosenLevel && mChosen)
        _startLevel();
    return false;
}

void Screen_LevelPopup::_startLevel() {
    const std::string id = mChosen->id;
    logNavigation(id, levelPopupName(id), "screen_game");
    // A challenge isn't on the map itself, so the map remembers the level that it belongs to.
    GameSettings::setLastPlayedLevel(mLevels.front().id);
    PlayOptions options = {.hasPresentation = true};
    if (mIsGuestChosen) {
        // Read before markTaken, or the first visit would already count as seen.
        options.hasSeenEntrance = GameSettings::mysteryDuck().isTaken();
        GameSettings::mysteryDuck().markTaken();
    }
    GameSettings::playLevel(
        {.id = id, .version = mIsGuestChosen ? LevelVersion::Mystery : mOffer.level.version}, options);
}

void Screen_LevelPopup::closeTowel() {
    if (mClosing)
        return;
    logNavigation("close", levelPopupName(mOffer.level.id), "screen_location_map");
    ResizablePopupScreen::closeTowel();
    send(Messages::kLevelPopupClosed);
}

}
