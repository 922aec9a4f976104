/*
 * Plays one film with the game muted, then passes it to goOn() to move on. The film is run by
 * messages: enter() sends kPlayMovie, update() reports to it each frame until the finish, and
 * exit() sends kStopMovie. The kMovieEnded message and a tap on the visible prompt's screen are
 * the two ways to finish, and both lead to _finish(). The volumes that _silenceOthers() saves are
 * given back by _restoreOthers(), which _finish() and exit() both call.
 */
#include "game/screens/video/Screen_Video.h"

#include "engine/actions/Action_Callback.h"
#include "engine/actions/Action_FloatTweenSineOut.h"
#include "engine/files/TextManager.h"
#include "engine/render/Projection.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/MoviePlayer.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/widgets/Widget_Canvas.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/data/progress/LevelProgress.h"
#include "game/flow/LevelLaunch.h"

#include <cmath>
#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum WidgetId { kScreenWide = 0, kPrompt = 2 };

constexpr int kPromptTrack = 0;
constexpr float kPromptHeight = 0.075f;                  // as a fraction of the screen's height
constexpr float kPromptMoves = 0.3f, kPromptStays = 2;   // seconds
constexpr const char* kSoil = "/Fluvo/Textures/PFD2_Pattern_Gubbo_Dirt.webp";
constexpr Vector2 kSoilSize = {1280, 1280};
constexpr Color kDepth(104, 84, 92);   // darkens the soil
constexpr float kEdge = 6;             // pixels between the soil and the film
constexpr Color kShade(26, 15, 20, 200);

void send(int id, const PropertyList& properties = {}) {
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, id, properties);
}

}

Screen_Video::Screen_Video() : WidgetScreen(kScreenVideo), MessageReceiver(kGameMessages) {
    mDrawScreensBelow = false;
    mUpdateScreensBelow = false;
}

// Has to run before enter(), which logs and plays mFilm.file.
void Screen_Video::loadPropertyList(const PropertyList& properties) {
    mFilm = fromProperties<Film>(properties);
}

void Screen_Video::enter() {
    _log("start");
    FluvoGame::getInstancePtr()->logEvent("page_view", {{"location", "screen_video"}});
    // Must come before kPlayMovie, whose Mute reads the saved mMusicVolume: a player who has the
    // music at 0 gets a silent film.
    _silenceOthers();

    mSoil = TextureManager::getManager()->getTexture(kSoil);
    const Vector2 screen = mWidgets.getScreenSize();
    mWidgets.addWidget(std::make_unique<Widget_Canvas>(kScreenWide, screen / 2, screen), 5);
    // A bar as wide as the screen. With a screen height of 1000, it is 75 high and centred at
    // 962.5, so it covers 925 to 1000.
    auto prompt = std::make_unique<Widget_Label>(
        kPrompt, Vector2(0.5f, 1 - kPromptHeight / 2) * screen, Vector2(1, kPromptHeight) * screen,
        TextureManager::getManager()->getTexture("/Fluvo/Textures/white.webp"),
        TextManager::getString("CINEMATIC_SKIP_PROMPT"), "normal");
    prompt->padding = {0.05f, 0.05f, 0.2f, 0.2f};
    prompt->textColor = Inks::kCream;
    prompt->textureColor = faded(kShade, kShade.a / 255.f);
    prompt->setLayer(6);
    prompt->setVisible(false);
    mWidgets.addWidget(std::move(prompt), 6);

    Property place;
    place.setValue(0, 0, screen.x, std::floor(0.45f * screen.y));
    send(Messages::kPlayMovie,
         {{"MovieURL", mFilm.file}, {"Mute", mMusicVolume == 0}, {"Rect", place}, {"Loop", 0}});
}

// Mutes the game, so that only the film is heard.
void Screen_Video::_silenceOthers() {
    SoundManager* sounds = SoundManager::getInstancePtr();
    mMusicVolume = sounds->getMusicVolume();
    mEffectVolume = sounds->getSoundEffectVolume();
    if (mMusicVolume > 0)
        sounds->setMusicVolume(0);
    if (mEffectVolume > 0)
        sounds->setSoundEffectVolume(0);
}

void Screen_Video::_restoreOthers() {
    SoundManager* sounds = SoundManager::getInstancePtr();
    // The music is stopped while still muted, so it isn't heard again. The exchange leaves 0
    // behind, so a second call, from exit() after _finish(), does nothing.
    if (mMusicVolume > 0) {
        sounds->stopMusic();   // this is the previous screen's music; the next screen starts its own
        sounds->setMusicVolume(std::exchange(mMusicVolume, 0));
    }
    if (mEffectVolume > 0)
        sounds->setSoundEffectVolume(std::exchange(mEffectVolume, 0));
}

void Screen_Video::exit() {
    _restoreOthers();
    send(Messages::kStopMovie);
}

void Screen_Video::update(bool isTop, float dt) {
    WidgetScreen::update(isTop, dt);
    if (mIsFinished)
        return;
    // Sent each frame, because the timeline changes mShrink while the prompt comes and goes.
    send(Messages::kShrinkMovie, {{"ShrinkHeight", mShrink}});
    send(Messages::kMovieGoesOn);
    // An end that comes while mCanRender is false is kept in mHasEnded and handled in a later
    // frame.
    if (mHasEnded && mCanRender)
        _finish(false);
}

bool Screen_Video::messageRx(Message& message) {
    mHasEnded = mHasEnded || message.id == Messages::kMovieEnded;
    return false;
}

void Screen_Video::draw(int pass) {
    if (pass == 0)
        return;
    const Rect screen = {{0, 0}, mWidgets.getScreenSize()};
    useScreenProjection();
    // In order, so that the soil lies under the film and the edges over both. The flush precedes
    // the widgets, so that the prompt ends up on top.
    mBatch.start(BatchMode::InOrder);
    // The film is surrounded by soil.
    mBatch.drawQuad(mSoil, {.centre = screen.centre(), .size = kSoilSize, .color = kDepth});
    const Rect film = MoviePlayer::getInstancePtr()->draw(mBatch, screen);
    // Each bar is centred on an edge of the film: of its 6 pixels, 3 lie on the film and 3 on the
    // soil.
    for (float y : {film.corner.y, film.end().y})
        mBatch.drawQuad({.centre = {film.centre().x, y}, .size = {film.size.x, kEdge}, .color = Inks::kBark});
    mBatch.flush();
    drawWidgets();
}

void Screen_Video::onWidgetUpdated(int id, WidgetUpdateRecord& record, Widget&) {
    if (id == kScreenWide && record.gesture == Widget_Canvas::kReleased)
        _tapped();
}

void Screen_Video::_tapped() {
    if (mIsFinished)
        return;
    // The first tap only shows the prompt. A tap skips the film while the prompt is visible; once
    // it has gone, the next tap shows it again.
    if (!mWidgets.neededWidget(kPrompt).isVisible())
        return _showPrompt();
    _log("skip");
    _finish(true);
}

// Queues the whole appearance on one track: the prompt is shown, the film shrinks for 0.3 seconds,
// both stay for 2, then the prompt is hidden and the film grows back for 0.3. That leaves about
// 2.3 seconds for the second tap.
void Screen_Video::_showPrompt() {
    const auto show = [this](bool isVisible, float shrink) {
        mTimeline.add<Action_Callback>(
            kPromptTrack, [this, isVisible] { mWidgets.neededWidget(kPrompt).setVisible(isVisible); });
        mTimeline.add<Action_FloatTweenSineOut>(kPromptTrack, mShrink, shrink, kPromptMoves);
    };
    mTimeline.clearTrack(kPromptTrack);   // the film may still be growing back
    show(true, kPromptHeight * mWidgets.getScreenSize().y);
    mTimeline.add<Action_Delay>(kPromptTrack, kPromptStays);
    show(false, 0);
}

void Screen_Video::_log(const char* action) const {
    FluvoGame::getInstancePtr()->logEvent(
        "game_action",
        {{"context", mFilm.file}, {"action", action}, {"type", ""}, {"level", ""}, {"message", ""}});
}

void Screen_Video::_finish(bool isSkipped) {
    constexpr int kIntroStep = 11;
    // From here on, update() and _tapped() return early, so the film can't finish twice.
    mIsFinished = true;
    _log("completed");
    // Cleared before the prompt is hidden, or a waiting callback could show it again.
    mTimeline.clearAllTracks();
    mWidgets.neededWidget(kPrompt).setVisible(false);
    _restoreOthers();
    // Before the first level, both outcomes log a tutorial step. Otherwise, only a skip logs a
    // further event.
    if (mFilm.next == Film::kFirstLevel)
        FluvoGame::getInstancePtr()->logTutorialStep(kIntroStep, isSkipped ? "FTUE video skipped"
                                                                           : "FTUE video complete");
    else if (isSkipped)
        FluvoGame::getInstancePtr()->logEvent(
            "navigation_action",
            {{"button_pressed", "skip_button"},
             {"from_location", "screen_video"},
             {"to_location", mFilm.next == Film::kMap ? "screen_location_map" : "screen_game"}});
    if (!mFilm.level.empty())
        GameSettings::setVideoPlayed(mFilm.level);
    ScreenSettings::goOn(mFilm, ScreenSettings::Cover::Wipe);
}

}
