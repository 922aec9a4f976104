/*
 * Shows how a level ended and leads on to the editor, the map or another try. The result must be
 * loaded before enter, which fills the page for either a dare or a normal level and starts the
 * arrival animation. Its "Arrived" trigger sets off the counters, the voice and the news, so
 * nothing runs while the widgets are still moving. The picture is drawn live from the game screen
 * that still exists, between the rear and front widget layers. The ways out that end the page set
 * mClosing, so that only the first one counts.
 */
#include "game/editors/Screen_EditorResult.h"

#include "engine/actions/NamedActionPlayer.h"
#include "engine/files/TextManager.h"
#include "engine/render/GraphicsGL.h"
#include "engine/render/Projection.h"
#include "engine/render/TextureManager.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/WidgetHelper.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "engine/ui/widgets/Widget_ScoreCounter.h"
#include "game/data/FluvoGame.h"
#include "game/data/Icons.h"
#include "game/data/levels/ChallengeType.h"
#include "game/data/levels/LevelDescription.h"
#include "game/data/settings/AudioSettings.h"
#include "game/editors/Screen_Editor.h"
#include "game/flow/Navigation.h"
#include "game/flow/NotificationSingleton.h"
#include "game/flow/VoiceOverManager.h"
#include "game/flow/overlay/ShortNotice.h"
#include "game/play/Screen_Game.h"
#include "game/play/TitleCard.h"

#include <algorithm>
#include <cstdio>
#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

// These ids must match the layout. The three ducks use consecutive ids from kFirstDuck on, and
// _showDare hides everything from kFirstDuck to kNewsLine, so a new id in that range disappears
// after dares too.
enum Widgets {
    kBalloon = 30,
    kTitle = 110,
    kFirstDuck = 130,
    kTimePoints = 150,
    kDuckPoints = 151,
    kOverflowPoints = 152,
    kSum = 153,
    kNewsLine = 170,
    kPicture = 190,
    kDare = 191,
    kRules = 192,
    kDareSign = 193,
    kReplay = 300,
    kToEditor = 301,
    kSettings = 304,
    kSaveStrokes = 999
};

constexpr int kAmbienceSound = 390;
constexpr int kDucks = 3;
constexpr int kBehindPicture = 4;   // the last layer behind the picture

}

// The screens below are not drawn behind this page; _drawPlay fetches the picture of the level
// itself.
Screen_EditorResult::Screen_EditorResult() : WidgetScreen(kScreenEditorResult) { mDrawScreensBelow = false; }

void Screen_EditorResult::enter() {
    FluvoGame::getInstancePtr()->logEvent("page_view", {{"location", "screen_editor_result"}});
    SoundManager::getInstancePtr()->playMusic(GameSettings::kMenuMusic);
    // When the layout fails to load, mAmbience stays null, which is why exit checks it.
    if (!loadLayout("/Fluvo/Data/SN_EditorResult.xml"))
        return;
    mAmbience = SoundManager::getInstancePtr()->requestSoundFromGroup(kAmbienceSound);
    mAmbience->play(1);
    if (mResult.type == kChallengeLevel)
        _showDare();
    else
        _showWords();
    _showButtons();
    // The listener is added before the animation starts, so that it can't miss the trigger.
    mWidgets.getActions().addPlayListener("Arrived", [this] {
        mHasArrived = true;
        _countPoints();
        _speak();
    });
    mWidgets.getActions().play("Arrive");
    if (mResult.isBonus) {
        WidgetHelper::showAndEnableWidgetTree(mWidgets.neededWidget(kBalloon));
        mWidgets.getActions().play("Rise");
    }
}

void Screen_EditorResult::exit() {
    if (mAmbience)
        mAmbience->stop();
    _hush();
}

void Screen_EditorResult::covered() {
    WidgetScreen::covered();
    _hush();   // the words would stand on top of the popup
}

void Screen_EditorResult::_hush() {
    VoiceOverManager::getInstancePtr()->stop();
    NotificationSingleton::getInstancePtr()->hideSubtitle();
}

void Screen_EditorResult::_showWords() {
    constexpr const char* kTitles[] = {"ZERO_STAR_WIN", "ONE_STAR_WIN", "TWO_STAR_WIN", "THREE_STAR_WIN"};
    // The clamp also keeps the index inside kTitles. With 2 ducks the title is TWO_STAR_WIN, and
    // only the widget 132 is hidden.
    const int ducks = std::clamp(mResult.ducks, 0, kDucks);
    mWidgets.neededWidget<Widget_Label>(kTitle).setText(TextManager::getString(kTitles[ducks]));
    for (int i = ducks; i < kDucks; ++i)
        WidgetHelper::hideAndDisableWidgetTree(mWidgets.neededWidget(kFirstDuck + i));
    _collectNews();
}

void Screen_EditorResult::_showDare() {
    const LevelDescription level = LevelDescription::of(mResult.level);
    mWidgets.neededWidget<Widget_Label>(kTitle).setText(TextManager::getString("RESULT_DARE"));
    // The range has gaps, so ids without a widget are skipped. A dare collects no news either,
    // which leaves _tellNews with nothing to do.
    for (int id = kFirstDuck; id <= kNewsLine; ++id)
        if (Widget* widget = mWidgets.getWidget(id))
            WidgetHelper::hideAndDisableWidgetTree(*widget);
    const std::string rules = TitleCard::joinTexts(level.name + "," + Screen_Game::findRules(level), "\n");
    if (rules.empty())   // a new dare
        return;
    WidgetHelper::showAndEnableWidgetTree(mWidgets.neededWidget(kDare));
    mWidgets.neededWidget<Widget_Label>(kRules).setText(rules);
    if (level.challenge != kNoChallenge)
        mWidgets.neededWidget(kDareSign).setTexture(
            0, TextureManager::getManager()->getTexture(GameSettings::getChallengeIcon(level.challenge)));
}

void Screen_EditorResult::_showButtons() {
    // In a test play the replay button goes; otherwise the button for saving strokes goes, and the
    // one to the editor is labelled as the way to the map. This must agree with what back does.
    WidgetHelper::hideAndDisableWidgetTree(mWidgets.neededWidget(_isTestPlay() ? kReplay : kSaveStrokes));
    if (!_isTestPlay())
        mWidgets.neededWidget<Widget_PushButton>(kToEditor).setText(TextManager::getString("MAP"));
}

void Screen_EditorResult::_collectNews() {
    if (const int seconds = mResult.secondsLeft; seconds > 0) {
        char time[32];
        // The seconds are padded to two digits: 125 becomes " 2:05".
        std::snprintf(time, sizeof time, " %d:%02d", seconds / 60, seconds % 60);
        mNews.push_back(TextManager::getString("BONUS_TIME") + time);
    }
    // Negative means that nothing was collected; 0 is a valid collectible.
    if (mResult.collectible >= 0)
        mNews.push_back(TextManager::getString("FIRST_COLLECTIBLE"));
}

void Screen_EditorResult::_countPoints() {
    // The higher speed lets the sum keep up with its parts. For 2000, 1500 and 0 points, the
    // longest part takes 2 seconds, and so does the sum of 3500.
    constexpr float kPartSpeed = 1000, kSumSpeed = 1750;   // points a second
    const int sum = mResult.timePoints + mResult.duckPoints + mResult.overflowPoints;
    for (const auto& [row, points] : {std::pair{kTimePoints, mResult.timePoints},
                                      {kDuckPoints, mResult.duckPoints},
                                      {kOverflowPoints, mResult.overflowPoints},
                                      {kSum, sum}})
        mWidgets.neededWidget<Widget_ScoreCounter>(row).countTo(points, row == kSum ? kSumSpeed : kPartSpeed);
}

// The level's friend says something, unless a balloon gets all the attention, or a popup is open, which the
// words would cover.
void Screen_EditorResult::_speak() {
    if (mResult.isBonus || ScreenManager::peekTop() != this)
        return;
    // Widget coordinates grow downwards, so max.y is the lower edge of the picture, and the
    // subtitle is placed at its middle.
    const AABB picture = mWidgets.neededWidget(kPicture).getDrawRect();
    NotificationSingleton::getInstancePtr()->placeSubtitle(Vector2(picture.centre().x, picture.max.y));
    VoiceOverManager::getInstancePtr()->request(mResult.character == kGrumbo ? VoiceOverManager::VexoLevelWin
                                                                             : VoiceOverManager::LevelWin,
                                                {characterToString(mResult.character)});
}

void Screen_EditorResult::update(bool isTop, float dt) {
    WidgetScreen::update(isTop, dt);
    if (mHasArrived && !mClosing)
        _tellNews(dt);
}

// Shows the news one after the other. Each fades in and out, except the last, which stays.
void Screen_EditorResult::_tellNews(float dt) {
    constexpr float kLine = 4, kFade = 0.7f;   // seconds
    auto* line = mWidgets.getWidget<Widget_Label>(kNewsLine);
    // Must come before mNews is indexed, since a result may bring no news.
    if (!line || mNews.empty())
        return;
    mSecondsOfNews += dt;
    // Determined before the step to the next text. In the frame of the change it is still false,
    // but the time is 0 then, so the new text starts invisible either way.
    const bool isLast = mNewsShown + 1 == mNews.size();
    if (mSecondsOfNews > kLine && !isLast) {
        ++mNewsShown;
        mSecondsOfNews = 0;
    }
    // The lower of the two ramps decides. At 0.35 seconds the fade in gives 0.5, at 3.65 the fade
    // out gives 0.5, and in between the clamp holds 1.
    const float end = isLast ? 1 : (kLine - mSecondsOfNews) / kFade;
    line->setText(mNews[mNewsShown]);
    line->setOpacity(std::clamp(std::min(mSecondsOfNews / kFade, end), 0.0f, 1.0f));
}

void Screen_EditorResult::back() {
    // Sets the flag and returns if it was already set, so a second press can't leave twice.
    if (std::exchange(mClosing, true))
        return;
    if (_isTestPlay())
        ScreenSettings::popToScreenAndCommit(kScreenEditor, toProperties(mResult));
    else
        ScreenSettings::goLocationMap({});
}

void Screen_EditorResult::buttonPressed(int id) {
    const Screen_Game* game = Screen_Game::find();
    if (mClosing)
        return;
    // Leaves mClosing to back, which would do nothing if the flag were set here already.
    if (id == kToEditor) {
        back();
    } else if (id == kReplay && game) {
        // Only starts the closing animation. The level restarts in handlePushCommand; until then
        // the flag blocks the other buttons and back.
        mClosing = true;
        mWidgets.getActions().play(Trigger::kCloseToPlay);
    } else if (id == kSaveStrokes && game) {
        const bool isSaved = game->saveStrokes();
        NotificationSingleton::getInstancePtr()->post(
            TextManager::getString(isSaved ? "EDITOR_SAVED" : "EDITOR_NOT_SAVED"), ShortNotice::kShort);
    } else if (id == kSettings) {
        // With an editor open, the settings are opened by the callback given to dropWork, so the
        // editor deals with its work first.
        if (Screen_Editor* editor = Screen_Editor::find())
            editor->dropWork([] { ScreenSettings::goSettings(); });
        else
            ScreenSettings::goSettings();
    }
}

bool Screen_EditorResult::handlePushCommand(const PropertyList&) {
    if (Screen_Game* game = Screen_Game::find()) {
        // Resets the game first, then returns to its screen.
        game->retryFromResults();
        ScreenSettings::goBackToGameScreen();
    }
    return false;
}

void Screen_EditorResult::draw(int pass) {
    if (pass == 0)
        return;
    useScreenProjection();
    mBatch.start();
    mWidgets.drawLayers(mBatch, -1, kBehindPicture);
    // The rear layers must reach the screen before _drawPlay changes the viewport, or they would
    // be squeezed into the picture. The projection is set again afterwards, so the front layers
    // don't depend on what drawing the level leaves behind.
    mBatch.flush();
    _drawPlay();
    useScreenProjection();
    mBatch.start();
    mWidgets.drawLayers(mBatch, kBehindPicture + 1, -1);
    mBatch.flush();
}

// Draws the level, which still exists as it was at the end.
void Screen_EditorResult::_drawPlay() {
    const Widget* frame = mWidgets.getWidget(kPicture);
    Screen_Game* game = Screen_Game::find();
    if (!frame || !game)
        return;
    GLint whole[4];
    glGetIntegerv(GL_VIEWPORT, whole);
    // Pixels per widget unit, taken from the current viewport, which needn't start at 0.
    const float scale = float(whole[3]) / mWidgets.getScreenSize().y;
    const AABB area = frame->getDrawRect();
    const Vector2 size = area.size() * scale;
    // OpenGL measures from the bottom, widgets from the top. With a viewport 1200 high and a scale
    // of 2, a frame from y 50 to 350 begins at 1200 - 700 = 500 and is 600 high, which leaves 100
    // pixels above it.
    GraphicsGL::setViewport(whole[0] + int(area.min.x * scale), whole[1] + whole[3] - int(area.max.y * scale),
                            int(size.x), int(size.y));
    game->drawWon(mBatch, size.x / size.y);
    // Restores the viewport, since the front layers are drawn next and need the whole area.
    GraphicsGL::setViewport(whole[0], whole[1], whole[2], whole[3]);
}

}
