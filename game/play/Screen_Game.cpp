/*
 * Runs a level from the opening of the screen to the results or another try. loadPropertyList
 * fills the attempt and the options, enter loads the layout and builds the level, and each retry
 * builds it again. In a frame, update moves the timeline and the view, steps the world and then
 * looks at the outcome; draw paints the world in pass 0 and the widgets and the front in other
 * passes. The parts share mStage, whose world is replaced by each build and gone after
 * releaseLevel, so functions that may run without a level test for it.
 */
#include "game/play/Screen_Game.h"

#include "engine/core/PropertyList.h"
#include "engine/files/TextManager.h"
#include "engine/render/Projection.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/Inks.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/rewards/Inventory.h"
#include "game/data/rewards/PowerupTutorial.h"
#include "game/data/settings/GraphicsQuality.h"
#include "game/flow/Navigation.h"
#include "game/flow/VoiceOverManager.h"
#include "game/ground/Ground.h"
#include "game/play/Demands.h"
#include "game/play/LevelExits.h"
#include "game/play/LevelMusic.h"
#include "game/play/PlayEvents.h"
#include "game/world/BannerRoom.h"
#include "game/world/LevelFriend.h"
#include "game/world/LevelObjects.h"
#include "game/world/effects/LevelSounds.h"
#include "game/world/loading/LevelStart.h"
#include "game/world/winning/LevelChallenges.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

// A new try begins with a movement: friends hop, ducks and signs grow, and water sways.
constexpr float kUntilSettled = 2.5f;   // seconds

}

Screen_Game::Screen_Game() : WidgetScreen(kScreenGame), MessageReceiver(kGameMessages) {
    // Adds tracks until the last number, kTracks - 1, is reached, so that the track constants of
    // Stage can be used from the start.
    while (mTimeline.addTrack() < Stage::kTracks - 1) {
    }
    mWidgets.setMultiTouch(true);
}

Screen_Game::~Screen_Game() = default;

// Null if there is no such screen, or if it has another type.
Screen_Game* Screen_Game::find() {
    return dynamic_cast<Screen_Game*>(ScreenManager::getScreenWithName(kScreenGame));
}

// The demands are read from the world that is built at the moment, so the description should be
// that of the level being played. Without a world, only the level's own words are returned.
std::string Screen_Game::findRules(const LevelDescription& level) {
    const Screen_Game* game = find();
    return game && game->mStage.world ? level.words + "," + Demands(*game->mStage.world).describe(level.words)
                                      : level.words;
}

// Opening and closing

void Screen_Game::loadPropertyList(const PropertyList& properties) {
    mStage.attempt = Attempt(LevelDescription::of(LevelChoice::of(properties)));
    mStage.options = fromProperties<PlayOptions>(properties);
    mStage.isIntroDue = mStage.options.hasPresentation;
    mStage.camera.load(properties);
}

void Screen_Game::enter() {
    FluvoGame* game = FluvoGame::getInstancePtr();
    game->getAppFlowManager()->addModule(this);
    game->getAppFocusNotifier()->addListener(this);
    game->setCrashValue("level", mStage.attempt.level().id);
    game->setCrashValue("levelOrder", mStage.attempt.level().number);
    game->logEvent("page_view", {{"location", "screen_game"}});
    game->onGameFlowEvent(3);
    game->deferBottomSystemGestures(true);
    mStage.attempt.arrive();
    // Without a check, the optional stays empty and _measure does nothing.
    if (!GraphicsQuality::isKnown() && !mStage.options.isWatched && !mStage.options.isPerformanceTest)
        mQualityCheck.emplace();

    mSky.load(mStage.attempt.level().isExpert());
    LevelMusic::fadeIn(mTimeline, Stage::kMusic);
    // The display has to know its widgets before _buildLevel hands it a level.
    if (loadLayout("/Fluvo/Data/SN_Game.xml"))
        mDisplay.layoutLoaded();
    _buildLevel(false);
}

void Screen_Game::exit() {
    FluvoGame* game = FluvoGame::getInstancePtr();
    game->deferBottomSystemGestures(false);
    game->getAppFlowManager()->removeModule(this);
    game->getAppFocusNotifier()->removeListener(this);
    game->onGameFlowEvent(4);
    VoiceOverManager::getInstancePtr()->stop();
    LevelMusic::stop();
    // If the player leaves after a win but before the results, the feats are still kept here.
    _tellOutcome();
    GameSettings::hints().setInUse(false);
}

void Screen_Game::covered() {
    mTalk.stop();   // the words would stand on top of the popup
    WidgetScreen::covered();
    mIsCovered = true;
    // The popup already pauses the level. An older wish would otherwise open the pause menu as
    // soon as the popup closes.
    mIsPauseWanted = false;
    mDigArea.letGo();
    onSuspend();
    FluvoGame::getInstancePtr()->deferBottomSystemGestures(false);
}

void Screen_Game::uncovered() {
    mIsCovered = false;
    FluvoGame::getInstancePtr()->deferBottomSystemGestures(true);
    startMusic();
}

// The window system has ended all touches, although the player may still hold a finger down.
void Screen_Game::onFocusLost() {
    mDigArea.letGo();
    _lookAway();
}

// Opens the pause menu, except in test play: there, developers also look at other windows. Below a popup, the
// level is paused already.
void Screen_Game::_lookAway() {
    if (ScreenManager::peekTop() == this || ScreenManager::isTransitionActive())
        mIsPauseWanted = !mStage.attempt.level().isTestPlay();
}

void Screen_Game::startMusic() {
    if (SoundManager::getInstancePtr()->isMusicPaused())
        SoundManager::getInstancePtr()->resumeMusic();
}

// Also called by covered, so a popup silences the world just as leaving the app does. Music goes
// on once the attempt is decided.
void Screen_Game::onSuspend() {
    if (mStage.world)
        mStage.world->stopAllSounds();
    if (!mStage.attempt.isDecided())
        SoundManager::getInstancePtr()->pauseMusic();
}

// Usually the pause menu has opened, and the music resumes when that menu is closed. Test play has no pause
// menu, so the music resumes here.
void Screen_Game::onResume() {
    if (!mIsCovered && !mIsPauseWanted)
        startMusic();
}

void Screen_Game::reloadGraphics() {
    if (mStage.world)
        mStage.world->rebuildGraphics();
}

bool Screen_Game::adoptsFingers() { return mStage.world && mStage.world->getRules().touches.empty(); }

// The level

void Screen_Game::_buildLevel(bool isRetry) {
    // Comes first, because the hint, the display, the camera and the opening below depend on the
    // new world.
    _buildWorld(isRetry);
    mTalk.levelStarted();
    const bool isHintDue = GameSettings::powerupTutorial().isHintDueFor(mStage.attempt.level().id);
    mDisplay.setHint(mHint.exists(), isHintDue && !mHint.isShown());
    mDisplay.levelStarted(isRetry);
    const LevelStart& start = mStage.world->getStart();
    if (start.hasPresentation && start.type == kNormalLevel && mStage.camera.canScroll())
        mStage.camera.beginAt(mStage.world->getStartPoint());   // the presentation then moves the view down
    mOpening.levelStarted(isRetry);
    if (mStage.options.isPerformanceTest)
        ScreenSettings::goPerformanceTest();
    if (!mStage.options.isWatched)
        LevelMusic::play(mStage.attempt.level());
    // Sent last, so that receivers find the level complete.
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kLevelStarted);
}

// Builds everything that depends on the world. Challenges that turn the level upside-down do this twice.
void Screen_Game::_buildWorld(bool isRetry) {
    LevelStart start = LevelStart::of(mStage.attempt.level());
    // A retry doesn't repeat the presentation, even if the options ask for it.
    start.hasPresentation = mStage.options.hasPresentation && !isRetry;
    // While the intro is due, the level is built upright; a build after that may turn it.
    start.staysUpright = mStage.isIntroDue;
    // Destroys the old world before the new one is made. With the assignment alone, both would
    // exist for a moment.
    mStage.world.reset();
    mStage.world = std::make_unique<World>(start, static_cast<WorldListener*>(this));
    const float bannerRoom = getBannerRoom(*mStage.world);
    // Only noted here; the next update makes the offer and clears the flag. Two builds before that
    // update therefore lead to one offer.
    mIsBannerDue = bannerRoom > 0;
    mStage.camera.fit(mStage.world->getBounds(), bannerRoom);
    mSky.levelBuilt(mStage.world->getProperties());
    // The order matters: the camera must fit the new bounds first, since the sky's edge is found
    // for that view, and the ground takes over this edge.
    mStage.world->setGroundEdge(mSky.getEdge(mStage.camera));
    mStage.speed = 1;
    mStage.ducks = 0;
    const auto& guests = mStage.world->objects().specialDucks();
    // Remembers the kind of the first special duck in the attempt. A level without such ducks
    // leaves the guest unchanged.
    if (mStage.attempt.level().isMystery() && !guests.empty())
        mStage.attempt.guest = guests.front()->getKind();
    // Time saved up for the old world must not move the new one.
    mStepsDue = 0;

    mDigArea.levelBuilt();
    mOutcome.reset();
    mStrokes.clear();
    mHint.levelStarted();
    mDisplay.worldBuilt(start.hasPresentation && mStage.isIntroDue);
    mRush.levelStarted();
    if (!mStage.options.isWatched)
        mStage.world->sounds().startAir(LevelMusic::getBackgroundSound(mStage.attempt.level()));
}

// Frames

void Screen_Game::update(bool, float dt) {
    // Below a popup, the timeline stands still like the level, while the widgets at the end of
    // this function still get their time.
    if (!mIsCovered)
        mTimeline.step(dt);
    if (!mIsCovered && mStage.world) {
        if (std::exchange(mIsBannerDue, false))
            LevelExits::offerAds(LevelExits::kBelowLevel);
        mStage.camera.update(dt);
        mSky.update(dt);
        mIntro.update(dt);
        mRush.update(dt, mStage.attempt.isWon());
        mDisplay.update(dt);
        mHint.update(dt);
        mStrokes.nextFrame();
        mOpening.update();
        // The rush starts with the player's digging, not with the level.
        if (mDigArea.digLifted(dt))
            mRush.start();
        // An explanation stops the world only after the first movements have settled. Until then,
        // _stepWorld has to run, since it also advances the seconds of the attempt that are tested
        // here.
        if (mDisplay.isExplaining() && mStage.attempt.getSeconds() > kUntilSettled) {
            mStage.world->standStill(dt);
        } else {
            _measure(dt);
            _stepWorld(dt);
            _checkOutcome(dt);
            if (mOpening.isOver() && !mStage.attempt.isDecided())
                mTalk.update(dt);
        }
        // The wish is kept until a pause is allowed. If the window loses the focus during the
        // opening, the menu appears when the opening is over.
        if (mIsPauseWanted && isPauseAllowed()) {
            mIsPauseWanted = false;
            ScreenSettings::goPause(getChoice());
        }
    }
    if (mIsCovered && mStage.world && ScreenManager::peekTop()->getScreenId() == kScreenPerformanceTest)
        _stepWorld(dt);   // the test has to measure a moving picture
    mWidgets.update(dt);
}

void Screen_Game::_measure(float dt) {
    // Only frames of real play count, not those of the opening or the ending. A finished check
    // gets no more frames, because another one could reset its isFinished.
    if (mQualityCheck && !mQualityCheck->isFinished() && mOpening.isOver() && !mStage.attempt.isDecided())
        mQualityCheck->addFrame(dt);
}

void Screen_Game::_stepWorld(float dt) {
    World& world = *mStage.world;
    mStage.showWorld();
    world.preUpdate();
    // The world moves in steps of a fixed length, whatever the frame rate is. If a frame is worth
    // 2.5 steps, two run now and the remaining half is kept for the next frame.
    for (mStepsDue += World::kSpeed * mStage.speed * dt; mStepsDue >= World::kStep; mStepsDue -= World::kStep)
        world.update(World::kStep);
    world.postUpdate(dt);
    // Players who look at the hint before they touch the ground lose no time.
    const bool isLookingAtHint =
        mDisplay.isExplaining() || (mHint.isShown() && world.fingers().getWorkCount() == 0);
    // The clock runs only while the player can act: not during the opening, after the decision,
    // while the view moves or while something is explained.
    if (mOpening.isOver() && !mStage.attempt.isDecided() && !mStage.camera.isMoving() && !isLookingAtHint)
        mDisplay.clock.run(dt);
    mStage.attempt.update(dt, hasPlayerDug());
}

// The end of an attempt

void Screen_Game::_checkOutcome(float dt) {
    // A watched level has no outcome, and a running intro puts the decision off.
    if (mStage.options.isWatched || mIntro.isRunning())
        return;
    Attempt& attempt = mStage.attempt;
    const bool isLeaving = ScreenManager::isTransitionActive();
    // Read before the update, which may decide the attempt. Comparing both values makes the block
    // below run once, in the frame of the decision.
    const bool wasDecided = attempt.isDecided();
    const Outcome::Next next = mOutcome.update(dt, mRush.isFinaleRunning() || isLeaving);
    if (!wasDecided && attempt.isDecided()) {
        mDisplay.attemptEnded(attempt.isWon());
        mHint.stop();
        mTalk.stop();
        if (!attempt.isWon())
            mRush.fail();
    }
    if (next == Outcome::Next::Results)
        _showResults();
    else if (next == Outcome::Next::AfterLoss)
        _goOnAfterLoss();
    else if (attempt.phase() == Attempt::Phase::Told && !attempt.isWon() && !isLeaving)
        _offerAnotherTry();   // the player has closed the popup about energy
}

void Screen_Game::_goOnAfterLoss() {
    // From here on, the attempt counts as told. That is the state in which _checkOutcome offers
    // another try once the popup about energy has closed.
    mStage.attempt.tell();
    if (mStage.attempt.level().isTestPlay())
        return mDisplay.title.say(TextManager::getString("TEST_LOST"));
    LevelExits::offerAds(LevelExits::kAfterLoss);
    _offerAnotherTry();
}

void Screen_Game::_offerAnotherTry() {
    if (!mStage.attempt.level().isTestPlay())
        tryAgain();
}

void Screen_Game::_showResults() {
    const LevelDescription& level = mStage.attempt.level();
    // Ducks must not change any more while the level is still visible.
    mStage.world->objects().setAllDucksFlag(false);
    const LevelResult result = mOutcome.describe();
    // Kept for getReport, which may be asked long after this.
    mResults = toProperties(result);
    mIsPauseWanted = false;
    if (level.isTestPlay()) {
        // Shows what was drunk against what was needed: if the thirst were 10 and the overflow 3,
        // the title would end with (13/10).
        const int thirst = int(LevelChallenges::kThirst);
        const int drunk = thirst + mStage.world->challenges().goalOverflow();
        mDisplay.title.say(TextManager::getString("TEST_WON") + " (" + std::to_string(drunk) + "/" +
                           std::to_string(thirst) + ")");
    } else {
        LevelExits::offerAds(mStage.attempt.isFirstWin() ? LevelExits::kAfterFirstWin
                                                         : LevelExits::kAfterWin);
    }
    // Has to come before the results open, so that the feats are already kept by then.
    _tellOutcome();
    LevelExits::toResults(level, result);
}

// Also called when the player leaves before the results.
void Screen_Game::_tellOutcome() {
    // Feats are kept only in the phase Won, before tell is called. The later call from exit
    // therefore doesn't keep them a second time after the results.
    if (mStage.attempt.phase() == Attempt::Phase::Won)
        mOutcome.keepFeats();
    mStage.attempt.tell();
}

// Without enough energy, the popup opens instead and covers this screen, which stops the checks in
// update. After it closes, _checkOutcome leads here again if the attempt was lost.
void Screen_Game::tryAgain() {
    if (!mStage.attempt.canPayForRetry())
        return ScreenSettings::goEnergy({.next = EnergyRequest::kRetry});
    _startAgain();
}

void Screen_Game::_startAgain() {
    // Both values are needed further down, but again() begins a new attempt, so they are read
    // first.
    const bool wasDecided = mStage.attempt.isDecided(), wasLost = wasDecided && !mStage.attempt.isWon();
    // Must come before again(), or a win that hasn't been told would lose its feats.
    _tellOutcome();
    mStage.attempt.again();
    _buildLevel(true);
    if (wasLost)   // the player goes on at once; the retry button offers the power-ups again
        mOpening.skipNextOffer();
    // After a decided attempt, the camera is still close to the friend. It starts there and moves
    // back to the level's focus.
    if (wasDecided && mStage.world->getFriend())   // the view still shows only the sad friend
        mStage.camera.visit(mStage.world->getFocus(), Outcome::kDistance, 0, 0.5f);
    const bool wantsTip = GameSettings::shouldShowSmartPowerupTip(mStage.attempt.level().id);
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kPowerupTip,
                                                  {{"showSmartPowerupTip", wantsTip}});
}

void Screen_Game::retryFromResults() {
    mIsPauseWanted = false;   // the window may have lost the focus while the results appeared
    // While the results were shown, releaseLevel may have deleted all widgets. A missing dig area
    // is the sign of this, and the layout is then loaded again before the level is built.
    if (!mWidgets.getWidget(HeadsUpDisplay::kDigArea) && loadLayout("/Fluvo/Data/SN_Game.xml"))
        mDisplay.layoutLoaded();
    _startAgain();
}

void Screen_Game::releaseLevel() {
    // The steps on the timeline refer to the stage and its world, as the pull lesson does, so they
    // have to go before the world.
    mTimeline.clearAllTracks();
    mStage.world.reset();
    mWidgets.deleteAllWidgets();
}

// Pause

bool Screen_Game::isPauseAllowed() const {
    const GameScreen* top = ScreenManager::peekTop();
    // The last two tests cover the time between the request for a screen and its appearance, so
    // the pause menu isn't asked for twice.
    return top == this && mOpening.isOver() && !mStage.attempt.isDecided() &&
           !mStage.options.isPerformanceTest && !ScreenManager::isTransitionActive() &&
           !ScreenManager::isScreenQueued(kScreenPause);
}

bool Screen_Game::areAllDucksCollected() const {
    // Empty entries and ducks that can't be collected don't count, so a level without open ducks
    // gives true. The world must exist.
    const auto isOpen = [](const auto& duck) { return duck && duck->isCollectable(); };
    const LevelObjects& objects = mStage.world->objects();
    return std::none_of(objects.ducks().begin(), objects.ducks().end(), isOpen) &&
           std::none_of(objects.specialDucks().begin(), objects.specialDucks().end(), isOpen);
}

// Drawing

void Screen_Game::draw(int pass) {
    if (!mStage.world)
        return;
    if (pass != 0)
        return _drawFront();
    mStage.showWorld();   // the world may have been rebuilt since the last update
    mStage.camera.camera().applyProjection();
    mBatch.start();
    mSky.draw(mBatch, mStage.camera, mStage.world->ground().soil);
    mStage.world->draw(mBatch);
    mRush.drawBath(mBatch);
    // Drawn after the world and the bath, so that the lamps lie above both.
    mSky.drawLamps(mBatch, mStage.camera, mStage.world->ground().soil);
    mIntro.draw(mBatch);
    mHint.draw(mBatch);
    mBatch.flush();
}

void Screen_Game::drawWon(SpriteBatch& batch, float shape) {
    constexpr Color kStrokes[] = {{224, 112, 90, 255},
                                  {249, 203, 80, 255},
                                  {85, 200, 204, 255},
                                  {152, 186, 90, 255},
                                  {192, 120, 170, 255}};
    if (!mStage.world)
        return;
    const AABB& bounds = mStage.world->getBounds();
    // Finds the smallest view of the given shape, width divided by height, that holds the whole
    // level. A level of 60 x 90 units gives 90 x 90 for shape 1, and 60 x 120 for shape 0.5.
    const float width = std::max(bounds.size().x, bounds.size().y * shape);
    const Vector2 size(width, width / shape);
    mStage.world->setCamera(bounds.centre(), size);
    mStage.world->draw(batch);
    useWorldProjection(bounds.centre(), size);
    batch.start(BatchMode::InOrder);
    // The strokes lie on top of the world in the order of the list. The colours repeat, so the
    // sixth stroke looks like the first.
    for (std::size_t i = 0; const Stroke& stroke : mStrokes.getStrokes())
        stroke.draw(batch, kStrokes[i++ % std::size(kStrokes)]);
    batch.flush();
}

void Screen_Game::_drawFront() {
    drawWidgets();
    // The friend is placed in the world, but the sparkles and the veil on the screen. The batch is
    // flushed before the projection changes, so that the friend's quads are drawn with the right
    // one.
    mStage.camera.camera().applyProjection();
    mBatch.start(BatchMode::InOrder);
    mRush.drawFriend(mBatch);
    mBatch.flush();
    useScreenProjection();
    mBatch.start();
    mRush.drawSparkles(mBatch);
    // Comes last, since the veil has to darken everything below it, widgets included.
    if (mIntro.getVeil() > 0) {
        const Vector2 screen = mWidgets.getScreenSize();
        mBatch.drawQuad(
            {.centre = screen / 2, .size = screen, .color = faded(Inks::kDark, mIntro.getVeil())});
    }
    mBatch.flush();
}

TestReport Screen_Game::getReport() const {
    TestReport report = mStage.world ? TestReport::of(*mStage.world) : TestReport();
    // The phase is used as index, so the words must keep the order of Attempt::Phase.
    static const char* const kPhases[] = {"arriving", "playing", "won", "lost", "told"};
    report.phase = kPhases[int(mStage.attempt.phase())];
    // A retry doesn't clear the results, so during a new try they still describe the last win.
    report.results = mResults;
    return report;
}

}
