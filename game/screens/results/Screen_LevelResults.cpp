/*
 * Plays the results as a timed sequence and then leads the player on. loadPropertyList must run
 * before enter, because it picks the row of ducks, the friend, the score and the news that enter
 * lays out. Ducks, score and news run on separate tracks of mTimeline, which stands still during
 * screen transitions, while mSecondsToButtons holds the buttons back. Leaving takes two steps: a
 * button or back() plays a closing animation, and handlePushCommand then opens the next screen. A
 * popup that closes leads to uncovered(), which shows the next piece of news.
 */
#include "game/screens/results/Screen_LevelResults.h"

#include "engine/actions/Action_Callback.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/files/TextManager.h"
#include "engine/render/Projection.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/SkeletonActor.h"
#include "engine/scene/SkeletonActorManager.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/WidgetHelper.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_ScoreCounter.h"
#include "game/data/DataTableManager.h"
#include "game/data/FluvoGame.h"
#include "game/data/Icons.h"
#include "game/data/Messages.h"
#include "game/data/advertising/AdSettings.h"
#include "game/data/levels/ChallengeType.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/progress/SynergyDuckSchedule.h"
#include "game/data/rewards/EnergySystem.h"
#include "game/data/settings/AudioSettings.h"
#include "game/flow/Navigation.h"
#include "game/flow/Transitions.h"
#include "game/objects/StarSeed.h"
#include "game/play/Screen_Game.h"
#include "game/screens/map/Action_Bounce.h"
#include "game/screens/results/ResultNews.h"

#include <algorithm>
#include <utility>

namespace Fluvo {

using namespace Tessaro;

// The widgets that show the ducks.
struct DuckPlaces {
    // The full ducks have `slots` consecutive ids from firstDuck, and the empty places have the
    // next `slots` ids. In kDucks, 73 to 75 are full and 76 to 78 are empty.
    int group, firstDuck, slots;
    float interval = 0.3f;   // seconds between two ducks
    int sound = 440;         // of the first duck; the next ones have the next sounds
};

namespace {

// Screens and timeline callbacks keep pointers and references to these rows, so they must stay
// constants that live as long as the program.
constexpr DuckPlaces kDucks = {70, 73, 3}, kDucksWithBigOne = {150, 151, 3}, kRushDucks = {80, 86, 6},
                     kTenDucks = {100, 110, 10, 0.1f, 450}, kStrangeDuck = {130, 131, 1, 0.75f},
                     kTraveller = {140, 141, 1, 0.45f};

// The version is checked before the type, so a mystery level gets its guest's row whatever its
// type is.
const DuckPlaces& findPlaces(const LevelResult& result) {
    if (result.level.version == LevelVersion::Mystery)
        return result.guest == StarSeed::Baby        ? kTenDucks
               : result.guest == StarSeed::Traveller ? kTraveller
                                                     : kStrangeDuck;
    if (result.type == kDuckRush)
        return kRushDucks;
    const auto level = GameSettings::findLevel(result.level.id);
    // What counts is that the value is present, not that it is true: a big duck that was missed
    // still needs its empty place. An unknown level falls back to the row of three.
    return result.isBigDuckWon.has_value()                ? kDucksWithBigOne
           : level && level->ducksPossible > kDucks.slots ? kTenDucks
                                                          : kDucks;
}

enum Widgets {
    kTowel = 2,
    kRoom = 3,
    kFront = 41,   // in front of the friend and the ducks
    kHeading = 32,
    kScore = 30
};
constexpr float kRoomForFriends = 52;   // pixels
// Layers below this one are drawn behind the friend, this one and those above it in front.
constexpr int kFrontLayer = 9;

constexpr int kJoySound = 430;        // of the first friend; the others have the next sounds
constexpr float kFirstDuck = 0.15f;   // seconds until the first duck drops
constexpr float kSecondsToButtons = 1.1f, kSecondsForDuck = 0.3f;
constexpr float kPointsPerSecond = 500, kLongestCount = 1.5f, kSecondsToReadScore = 0.8f;
constexpr int kTickSound = 145;
constexpr float kSecondsBetweenTicks = 0.08f;

struct FriendLook {
    const char* actor;
    const char* skeleton;
    const char* movements;
    Vector2 feet;   // from the middle of kFront, in pixels
    float scale;    // per pixel of the screen's diagonal
    const char* heading;
    const char* duck;
};
// Indexed by Character, so the order must match that of the enum.
constexpr FriendLook kFriends[kCharacterCount] = {
    {"GUBBO",
     "/Fluvo/Skeletons/Gubbo_gubbo_bind-P.skeleton",
     "/Fluvo/Animations/Gubbo_Gubbo.xml",
     {-137, 17},
     0.0008667191f,
     "RESULT_GUBBO",
     "/Fluvo/Textures/PFD2_duck_results_filled.png"},
    {"GRUMBO",
     "/Fluvo/Skeletons/Grumbo_grumbo_bind-P.skeleton",
     "/Fluvo/Animations/Grumbo_Grumbo.xml",
     {-176, 90},
     0.0005547f,
     "RESULT_GRUMBO",
     "/Fluvo/Textures/PFD2_grumbo_duck_results_filled.png"},
    {"FERRA",
     "/Fluvo/Skeletons/Ferra_ferra_rig-P.skeleton",
     "/Fluvo/Animations/Ferra_Ferra.xml",
     {-196, 92},
     0.0008667191f,
     "RESULT_FERRA",
     "/Fluvo/Textures/PFD2_ferra_duck_results_filled.png"},
};

// The stamps have consecutive ids from kFirstStamp.
constexpr int kCard = 300, kCardName = 301, kCardPicture = 302, kCardWords = 303, kFirstStamp = 306;
constexpr int kStampSound = 608;

SharedPtr<Texture> picture(const std::string& path) { return TextureManager::getManager()->getTexture(path); }

}

Screen_LevelResults::Screen_LevelResults()
    : WidgetScreen(kScreenLevelResults), MessageReceiver(kGameMessages), mPlaces(&kDucks) {}

// mPlaces must be set before mDucks, which is limited to the number of slots in the row, and
// mFriend before mDuckKind, which falls back to it.
void Screen_LevelResults::loadPropertyList(const PropertyList& properties) {
    const auto result = fromProperties<LevelResult>(properties);
    // Characters index kFriends, so a number outside the table is moved to its nearest end.
    const auto known = [](Character character) {
        return Character(std::clamp(int(character), 0, kCharacterCount - 1));
    };
    mLevel = result.level;
    mPlaces = &findPlaces(result);
    mDucks = std::clamp(result.ducks, 0, mPlaces->slots);
    mAreDucksAsleep = result.areDucksAsleep;
    mHasBigDuck = result.isBigDuckWon.value_or(false);
    mScore = result.timePoints + result.duckPoints + result.overflowPoints;
    mLevelType = result.type;
    mFriend = known(result.character);
    mNews = findNews(mLevel, result.collectible);
    mDuckKind = known(result.duckKind.value_or(mFriend));
}

void Screen_LevelResults::enter() {
    if (Screen_Game* game = Screen_Game::find())
        game->releaseLevel();
    startMusic();
    // The music has started by now, so it plays even if the layout can't be loaded. Everything
    // below needs the layout's widgets.
    if (!loadLayout("/Fluvo/Data/SN_Result.xml"))
        return;
    const float secondsToScore = _secondsToLastDuck() + 0.25f;
    // Three ducks give 1.1 + 3 * 0.3 = 2 seconds.
    mSecondsToButtons = kSecondsToButtons + float(mDucks) * kSecondsForDuck;
    // With three ducks and 3000 points, the score starts after 1.3 seconds, rises for 1.5 and
    // stays readable for 0.8, so the wait grows from 2 to 3.6 seconds.
    if (!mNews.empty())   // it covers the score, so it waits until players have read that
        mSecondsToButtons = std::max(mSecondsToButtons, secondsToScore + float(mScore) / _pointsPerSecond() +
                                                            kSecondsToReadScore);
    // This comes before _showRoom, which fits the towel's frame to the place where the towel is
    // then. It also needs the final mSecondsToButtons.
    _showFriends();
    _showRoom();
    _showButtons();
    mButtons.fade(mSecondsToButtons);
    _dropDucks();
    mTimeline.add<Action_DelayedCallback>(1, secondsToScore, [this] { _countScore(); });
    _showCard();
    // The same wait as for the buttons, so the first popup opens about when they begin to work.
    mTimeline.add<Action_DelayedCallback>(2, mSecondsToButtons, [this] { _tellNews(); });
    _offerAds();
}

// New players don't see advertisements.
void Screen_LevelResults::_offerAds() const {
    constexpr std::size_t kFirstLevels = 1;
    // One completed level isn't enough; advertisements start with the second.
    if (GameSettings::shouldShowAds() && mLevel.version != LevelVersion::Mystery &&
        DataTableManager::getInstance()->getCompletedLevelProgressRows().size() > kFirstLevels)
        FluvoGame::getInstancePtr()->showAds(kScreenLevelResults);
}

void Screen_LevelResults::_countScore() {
    if (auto* counter = mWidgets.getWidget<Widget_ScoreCounter>(kScore)) {
        // Starts from zero each time, because both the timeline and the message kDucksShown can
        // call this.
        counter->setValue(0);
        counter->countTo(mScore, _pointsPerSecond());
    }
}

float Screen_LevelResults::_pointsPerSecond() const {
    // Up to 750 points, the score rises by 500 per second, so 600 points take 1.2 seconds. Larger
    // scores rise faster and take 1.5 seconds: 3000 points rise by 2000 per second.
    return std::max(kPointsPerSecond, float(mScore) / kLongestCount);
}

void Screen_LevelResults::_tick(float dt) {
    const auto* counter = mWidgets.getWidget<Widget_ScoreCounter>(kScore);
    // The order matters: dt is only subtracted while the score is rolling, so the pause between
    // two sounds doesn't run down before the count starts.
    if (!counter || !counter->isRolling() || (mSecondsToTick -= dt) > 0)
        return;
    mSecondsToTick = kSecondsBetweenTicks;
    SoundManager::getInstancePtr()->playSound(kTickSound);
}

// News

// Whether there is something to show after the ducks have dropped.
bool Screen_LevelResults::_hasMoreToShow() const {
    // While this is true, update() also stops the countdown of the buttons during transitions, so
    // that it keeps pace with the timeline.
    return !mNews.empty() || mLevel.version == LevelVersion::Mystery;
}

// Shows the next popup. When it closes, this screen is uncovered and shows the one after it.
void Screen_LevelResults::_tellNews() {
    // If another screen is on top, the news stays in the list, and uncovered() tries again later.
    if (mNews.empty() || ScreenManager::peekTop() != this)
        return;
    // Taken off the list before the popup opens, so that the next call goes on with the following
    // one.
    News news = std::move(mNews.front());
    mNews.erase(mNews.begin());
    news.button = TextManager::getString("OK");
    ScreenSettings::goSimplePopup(news);
}

// Moves the towel down, to make room for the friends above it. Ducks from the dresser's drawers aren't
// counted, so all friends would seem to have none.
void Screen_LevelResults::_showFriends() {
    const std::optional<LevelPlacementRecord> level = GameSettings::findLevel(mLevel.id);
    if (mLevel.version == LevelVersion::Mystery || mLevel.from == LevelOrigin::Drawer || !level)
        return;
    // The expert version has an id of its own, and the friends are looked up by the version that
    // was played.
    const std::string& played = mLevel.version == LevelVersion::Expert ? level->expertModeLevelID : level->id;
    if (mFriends.build(played, mPlaces->slots, mSecondsToButtons))
        mWidgets.neededWidget(kTowel).translate({0, kRoomForFriends});
}

void Screen_LevelResults::_showRoom() {
    const FriendLook& look = kFriends[mFriend];
    const std::string name = characterToString(mFriend);
    Widget& front = mWidgets.neededWidget(kFront);
    mWidgets.neededWidget(kRoom).setTexture(0, picture("/Fluvo/Textures/results_" + name + ".webp"));
    front.setTexture(0, picture("/Fluvo/Textures/results_" + name + "_front.webp"));
    mWidgets.neededWidget<Widget_Label>(kHeading).setText(TextManager::getString(look.heading));
    // The actor's name is also the name of the layout's animation.
    mWidgets.getActions().play(look.actor);   // animates the things in this room

    mActor = SkeletonActorManager::getInstancePtr()->getCharacter("result_character", look.actor);
    // The manager can hand out an actor that already has its skeleton, which then isn't loaded
    // again.
    if (!mActor->getSkeleton())
        mActor->load(look.actor, look.skeleton, look.movements);
    // Keeps the friend's size in proportion to the screen: a diagonal of 1000 pixels gives Gubbo a
    // scale of about 0.87.
    const float scale = screenMetrics().size.length() * look.scale;
    mActor->setScene(front.getWorldPosition2D() + look.feet, "LevelResults", {scale, -scale}, true);
    mActor->playAnimation("ResultMain");
    SoundManager::getInstancePtr()->playSound(kJoySound + mFriend);

    const AABB towel = mWidgets.neededWidget(kTowel).getDrawRect();
    if (mTowel.load()) {
        mTowel.setVisible(true, false);
        mTowel.leaveOutVeil();
        const Vector2 hem = mTowel.getHem();
        // The frame is laid out inside its hem: with a hem of 20, a towel from 0 to 400 gives a
        // frame from 20 to 380.
        mTowel.layOut(AABB(towel.min + hem, towel.max - hem));
    }
}

void Screen_LevelResults::_showButtons() {
    using Again = ResultButtons::Again;
    // Two of three ducks make the button wide, to suggest another try. With none or all of them,
    // it is small.
    const bool hasLeftDucks = mDucks > 0 && mDucks < mPlaces->slots;
    mButtons.show(_hasStamp() ? Again::Hidden : hasLeftDucks ? Again::Wide : Again::Small, _findDareSign());
    if (mLevel.from == LevelOrigin::Drawer)
        mButtons.leadToDresser();
}

// True if this was a mystery level and its strange duck has been won.
bool Screen_LevelResults::_hasStamp() const {
    // The win is looked up under the id that getMysteryLevel returns, not under mLevel.id itself.
    return mLevel.version == LevelVersion::Mystery &&
           GameSettings::isLevelCompleted(GameSettings::getMysteryLevel(mLevel.id));
}

// The icon of the level's challenge. Null: there is none to offer.
SharedPtr<Texture> Screen_LevelResults::_findDareSign() const {
    const auto dare = GameSettings::findLevel(GameSettings::getChallengeLevel(mLevel.id));
    // `dare` is tested first because the later conditions read from it. After an expert level, the
    // challenge is only offered if it has an expert version too.
    if (!dare || mLevelType == kChallengeLevel || mLevel.version == LevelVersion::Mystery ||
        (mLevel.version == LevelVersion::Expert && dare->expertModeLevelID.empty()))
        return nullptr;
    return picture(GameSettings::getChallengeIcon(challengeTypeFromNameKey(dare->shortDescription)));
}

float Screen_LevelResults::_secondsToLastDuck() const {
    // One interval after the last drop, so that it can finish: three ducks of kDucks drop at 0.15,
    // 0.45 and 0.75 seconds, and this returns 1.05. Without ducks, it returns 0.15.
    return kFirstDuck + float(mDucks) * mPlaces->interval;
}

// The card shows the duck that comes home once the card is full.
void Screen_LevelResults::_showCard() {
    const auto card = GameSettings::getMysteryCard();
    if (mLevel.version != LevelVersion::Mystery || !card)
        return;
    const bool isFull = card->stamps == GameSettings::MysteryCard::kStamps;
    WidgetHelper::showAndEnableWidgetTree(mWidgets.neededWidget(kCard));
    mWidgets.neededWidget<Widget_Label>(kCardName).setText(TextManager::getString(card->name));
    mWidgets.neededWidget<Widget_Label>(kCardWords)
        .setText(TextManager::getString(isFull ? "DUCK_CAME_HOME" : "STAMPS_BRING_DUCK"));
    mWidgets.neededWidget(kCardPicture).setTexture(0, picture("/Fluvo/Textures/" + card->texture));
    // Shows all the stamps, including one that was just won; that one is hidden again below until
    // it lands.
    for (int i = 0; i < GameSettings::MysteryCard::kStamps; ++i)
        mWidgets.neededWidget(kFirstStamp + i).setVisible(i < card->stamps);
    if (!_hasStamp())
        return;
    // The newest stamp: with four stamps, this is widget 309.
    Widget& stamp = mWidgets.neededWidget(kFirstStamp + card->stamps - 1);
    stamp.setVisible(false);
    // A track of its own lets the stamp land without delaying the ducks. The bounce is added
    // behind the callback, so it starts when the stamp is visible.
    const int track = mTimeline.addTrack();
    mTimeline.add<Action_DelayedCallback>(track, _secondsToLastDuck(), [&stamp] {
        stamp.setVisible(true);
        SoundManager::getInstancePtr()->playSound(kStampSound);
    });
    mTimeline.add<Action_Bounce>(track, stamp, 0.5f);
}

void Screen_LevelResults::_dropDucks() {
    const DuckPlaces& row = *mPlaces;
    WidgetHelper::showAndEnableWidgetTree(mWidgets.neededWidget(row.group));
    // Sleeping ducks take precedence over the expert look, and that over the ducks of a friend.
    const SharedPtr<Texture> full = picture(mAreDucksAsleep ? "/Fluvo/Textures/duck_results_asleep.png"
                                            : mLevel.version == LevelVersion::Expert
                                                ? "/Fluvo/Textures/PFD2_DUCK_InGame_duck_expert_filled.png"
                                                : kFriends[mDuckKind].duck);
    for (int i = 0; i < row.slots; ++i) {
        if (mFriend != kGubbo)   // the walls of the other friends' rooms are dark
            mWidgets.neededWidget(row.firstDuck + row.slots + i)
                .setTexture(0, picture("/Fluvo/Textures/PFD2_duck_results_empty.png"));
        Widget& duck = mWidgets.neededWidget(row.firstDuck + i);
        duck.setTexture(0, full);
        // All full ducks start hidden, and only those that were won get a drop below.
        duck.setVisible(false);
    }
    for (int i = 0; i < mDucks; ++i) {
        // With three slots and two ducks, one of them big, the places are 0 and 2, so the middle
        // one stays empty.
        const int place = mHasBigDuck && i == mDucks - 1 ? row.slots - 1 : i;   // the big duck comes last
        // The actions of a track run one after the other, so each delay counts from the drop
        // before it. `i` picks the sound and `place` the widget, as a big duck can skip places.
        mTimeline.add<Action_DelayedCallback>(0, i == 0 ? kFirstDuck : row.interval, [this, &row, i, place] {
            SoundManager::getInstancePtr()->playSound(row.sound + i);
            mWidgets.getActions().play("Drop" + std::to_string(row.firstDuck + place));
        });
    }
}

void Screen_LevelResults::startMusic() {
    // Each friend has its own music, so mFriend must be known before this is called.
    SoundManager::getInstancePtr()->playMusic(GameSettings::kResultsMusic + int(mFriend));
}

void Screen_LevelResults::exit() { FluvoGame::getInstancePtr()->hideAdsForScreen(kScreenLevelResults); }

void Screen_LevelResults::update(bool, float dt) {
    if (mActor)
        mActor->update(dt);
    mWidgets.update(dt);
    const bool isCovered = ScreenManager::isTransitionActive();
    // If there is nothing more to show, the buttons' wait also runs down during the transition,
    // and they work sooner.
    if (!isCovered || !_hasMoreToShow())
        mSecondsToButtons = std::max(0.0f, mSecondsToButtons - dt);
    mButtons.fade(mSecondsToButtons);
    if (isCovered)   // the ducks wait until the player can see them
        return;
    mTimeline.step(dt);
    _tick(dt);
}

void Screen_LevelResults::draw(int pass) {
    if (pass == 0)
        return;
    useScreenProjection();
    mBatch.start();
    // The friend stands between two groups of layers: the room and the ducks are behind it, and
    // kFront covers it. All go through one batch, so the order of these calls is the order on the
    // screen.
    mWidgets.drawLayers(mBatch, 0, kFrontLayer - 1);
    if (mActor)
        mActor->draw(mBatch);
    mWidgets.drawLayers(mBatch, kFrontLayer, -1);
    mBatch.flush();
}

// Leaving

void Screen_LevelResults::buttonPressed(int id) {
    // The pale buttons are shown but do nothing until the wait is over.
    if (mSecondsToButtons > 0)
        return;
    if (id == ResultButtons::kAgain || id == ResultButtons::kAgainWide)
        _leave(Trigger::kCloseToPlay);
    else if (id == ResultButtons::kOnward)
        _leave(Trigger::kCloseToMap);
    else if (id == ResultButtons::kDare)
        _leave(Trigger::kCloseToChallenge);
}

// News is only told here, so it is shown before the player leaves.
void Screen_LevelResults::back() {
    // Unlike the buttons, this doesn't wait for mSecondsToButtons, so it can bring the news
    // forward. Each call shows one popup, and the first call with an empty list leaves.
    if (mNews.empty())
        _leave(Trigger::kCloseToMap);
    else if (!mIsLeaving)
        _tellNews();
}

void Screen_LevelResults::_leave(const char* way) {
    // Only the first call plays an animation, so a second tap can't send the player two ways.
    // uncovered() lifts this again.
    if (!std::exchange(mIsLeaving, true))
        mWidgets.getActions().play(way);
}

bool Screen_LevelResults::messageRx(Message& message) {
    // The other two messages act like the back button, so they can't skip the news either.
    if (message.id == Messages::kDucksShown)
        _countScore();
    else if (message.id == Messages::kLeaveResults || message.id == Messages::kSkipResults)
        back();
    return false;
}

void Screen_LevelResults::uncovered() {   // a popup has closed, and no level was started
    // Without this, the buttons would stay dead after a popup that was opened from here.
    mIsLeaving = false;
    _tellNews();
    _offerAds();
}

bool Screen_LevelResults::handlePushCommand(const PropertyList& properties) {
    const std::string to = properties.getString("to");
    // Whatever is neither Play nor Challenge leads away from the level. The drawer is checked
    // before the film, so levels from the dresser return there without showing one.
    if (to == "Play")
        _playAgain();
    else if (to == "Challenge")
        _openChallenge();
    else if (mLevel.from == LevelOrigin::Drawer)
        ScreenSettings::startWaterWipe(
            true, ScreenSettings::popToScreen(kScreenCollectibles,
                                              toProperties(DresserVisit{.drawer = mLevel.id})));
    else if (!_showOutro())
        ScreenSettings::goLocationMap({.location = GameSettings::getLevelLocation(mLevel.id),
                                       .goesNext = mLevel.version != LevelVersion::Mystery});
    return false;
}

// Shows the film that follows the last level of a location, unless the player has seen it.
bool Screen_LevelResults::_showOutro() {
    const std::optional<LevelPlacementRecord> level = GameSettings::findLevel(mLevel.id);
    if (!level || level->videoType != "outro" || level->levelType == kChallengeLevel ||
        GameSettings::getLevelProgress(mLevel.id).hasPlayedVideo)
        return false;
    // For location2, the film is location2_outro.
    const std::string film = level->location + "_outro";
    FluvoGame::getInstancePtr()->logEvent(
        "navigation_action",
        {{"button_pressed", "video"}, {"from_location", "screen_result"}, {"to_location", film}});
    ScreenSettings::goGame(
        {.file = ScreenSettings::movieFile(film), .location = level->location, .level = mLevel.id});
    return true;
}

void Screen_LevelResults::_playAgain() {
    Screen_Game* game = Screen_Game::find();
    // While the game's screen still exists, this counts as a further try, otherwise as a first
    // one, and canPay is asked accordingly. If the player can't pay, the energy screen opens and
    // is told that a retry was wanted.
    if (!GameSettings::canPay(mLevel, game ? GameSettings::Try::Further : GameSettings::Try::First))
        return ScreenSettings::goEnergy({.next = EnergyRequest::kRetryFromResults});
    // A game screen that still exists is reused; otherwise the level is started anew.
    if (game) {
        game->retryFromResults();
        ScreenSettings::goBackToGameScreen();
    } else {
        GameSettings::playLevel(mLevel);
    }
}

void Screen_LevelResults::_openChallenge() {
    FluvoGame::getInstancePtr()->logEvent("navigation_action", {{"button_pressed", "challenge_button"},
                                                                {"from_location", "screen_result"},
                                                                {"to_location", "screen_level_popup"}});
    // Passes the id of the level that was played, not that of its challenge. The popup gets the
    // button's place as its origin.
    ScreenSettings::goLevelPopup(
        {.level = {.id = mLevel.id, .version = mLevel.version}, .origin = mButtons.getPlaceOfDare()});
}

}
