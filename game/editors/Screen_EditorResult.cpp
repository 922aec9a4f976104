#include "game/editors/Screen_EditorResult.h"

#include "engine/files/TextManager.h"
#include "engine/render/GraphicsGL.h"
#include "engine/render/Projection.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "engine/ui/widgets/Widget_ScoreCounter.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/flow/Navigation.h"
#include "game/play/Screen_Game.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <numbers>
#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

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
    kReplay = 300,
    kToEditor = 301,
    kSaveStrokes = 999
};

constexpr int kAmbienceSound = 390;
constexpr int kDucks = 3;
constexpr int kFirstArriving = 100, kLastArriving = 192;
constexpr float kArrival = 1.25f;   // seconds
constexpr int kBehindPicture = 4;   // the last layer behind the picture

}

Screen_EditorResult::Screen_EditorResult() : WidgetScreen(kScreenEditorResult) { mDrawScreensBelow = false; }

void Screen_EditorResult::enter() {
    if (!loadLayout("/Fluvo/Data/SN_EditorResult.xml"))
        return;
    mAmbience = SoundManager::getInstancePtr()->requestSoundFromGroup(kAmbienceSound);
    mAmbience->play(1);
    _showWords();
    _collectNews();
    if (Widget* replay = mWidgets.getWidget(kReplay))
        replay->setVisible(!_isTestPlay());
    if (Widget* balloon = mWidgets.getWidget(kBalloon)) {
        mBalloonPlace = balloon->getLocalPosition2D();
        balloon->setVisible(mResult.isBonus);
        _raiseBalloon();
    }
    const float height = mWidgets.getScreenSize().y;
    for (int id = kFirstArriving; id <= kLastArriving; ++id)
        if (Widget* widget = mWidgets.getWidget(id); widget && id != kPicture) {
            const bool isDuck = id >= kFirstDuck && id < kFirstDuck + kDucks;
            mArrivals.push_back({widget, widget->getLocalPosition2D(), isDuck,
                                 isDuck ? kArrival + 0.025f * float(id - kFirstDuck) : 0});
            if (isDuck)
                widget->setLocalScale(Vector2(0.01f, 0.01f));
            else
                widget->translate({0, -height / 2});
        }
}

void Screen_EditorResult::exit() {
    if (mAmbience)
        mAmbience->stop();
}

void Screen_EditorResult::_showWords() {
    constexpr const char* kTitles[] = {"ZERO_STAR_WIN", "ONE_STAR_WIN", "TWO_STAR_WIN", "THREE_STAR_WIN"};
    const int ducks = std::clamp(mResult.ducks, 0, kDucks);
    if (auto* title = mWidgets.getWidget<Widget_Label>(kTitle))
        title->setText(TextManager::getString(kTitles[ducks]));
    if (auto* back = mWidgets.getWidget<Widget_PushButton>(kToEditor); back && !_isTestPlay())
        back->setText(TextManager::getString("MAP"));
    for (int i = ducks; i < kDucks; ++i)
        if (Widget* duck = mWidgets.getWidget(kFirstDuck + i))
            duck->setVisible(false);
}

void Screen_EditorResult::_collectNews() {
    if (const int seconds = mResult.secondsLeft; seconds > 0) {
        char time[32];
        std::snprintf(time, sizeof time, " %d:%02d", seconds / 60, seconds % 60);
        mNews.push_back(TextManager::getString("BONUS_TIME") + time);
    }
    if (mResult.collectible >= 0)
        mNews.push_back(TextManager::getString("FIRST_COLLECTIBLE"));
}

void Screen_EditorResult::_showPart(int row, int points, float perSecond) {
    if (auto* counter = mWidgets.getWidget<Widget_ScoreCounter>(row))
        counter->countTo(points, perSecond);
}

void Screen_EditorResult::update(bool isTop, float dt) {
    constexpr float kPartSpeed = 1000, kSumSpeed = 1750;   // points a second
    WidgetScreen::update(isTop, dt);
    mSeconds += dt;
    const float height = mWidgets.getScreenSize().y;
    for (const Arrival& arrival : mArrivals) {
        const float way = std::clamp((mSeconds - arrival.delay) / kArrival, 0.0f, 1.0f);
        const float left = 0.5f + 0.5f * std::cos(std::numbers::pi_v<float> * way);
        if (arrival.grows)
            arrival.widget->setLocalScale(Vector2(1, 1) * std::max(1 - left, 0.01f));
        else
            arrival.widget->setLocalPosition(arrival.place - Vector2(0, height / 2 * left));
    }
    if (mSeconds >= kArrival && !std::exchange(mCounts, true)) {
        _showPart(kTimePoints, mResult.timePoints, kPartSpeed);
        _showPart(kDuckPoints, mResult.duckPoints, kPartSpeed);
        _showPart(kOverflowPoints, mResult.overflowPoints, kPartSpeed);
        _showPart(kSum, mResult.timePoints + mResult.duckPoints + mResult.overflowPoints, kSumSpeed);
    }
    _tellNews(dt);
    _raiseBalloon();
}

// The balloon rises from below the screen, and then sways.
void Screen_EditorResult::_raiseBalloon() const {
    constexpr float kRise = 2.5f, kCalm = 5;           // seconds
    constexpr float kSway = 0.0575f / 2, kSpeed = 1;   // fraction of the screen's height; radians a second
    Widget* balloon = mWidgets.getWidget(kBalloon);
    if (!balloon)
        return;
    const float height = mWidgets.getScreenSize().y;
    const float left = 0.5f + 0.5f * std::cos(std::numbers::pi_v<float> * std::min(mSeconds / kRise, 1.0f));
    const float sway = kSway * std::min(mSeconds / kCalm, 1.0f) * std::sin(kSpeed * mSeconds);
    balloon->setLocalPosition(mBalloonPlace + Vector2(0, height * (left + sway)));
}

// Shows the news one after the other. Each fades in and out, except the last, which stays.
void Screen_EditorResult::_tellNews(float dt) {
    constexpr float kLine = 4, kFade = 0.7f;   // seconds
    auto* line = mWidgets.getWidget<Widget_Label>(kNewsLine);
    if (!line || mNews.empty())
        return;
    mSecondsOfNews += dt;
    const bool isLast = mNewsShown + 1 == mNews.size();
    if (mSecondsOfNews > kLine && !isLast) {
        ++mNewsShown;
        mSecondsOfNews = 0;
    }
    const float end = isLast ? 1 : (kLine - mSecondsOfNews) / kFade;
    line->setText(mNews[mNewsShown]);
    line->setOpacity(std::clamp(std::min(mSecondsOfNews / kFade, end), 0.0f, 1.0f));
}

void Screen_EditorResult::back() {
    if (std::exchange(mClosing, true))
        return;
    if (_isTestPlay())
        ScreenSettings::popToScreenAndCommit(kScreenEditor, toProperties(mResult));
    else
        ScreenSettings::goLocationMap({});
}

void Screen_EditorResult::buttonPressed(int id) {
    if (id == kToEditor)
        return back();
    Screen_Game* game = Screen_Game::find();
    if (game && id == kSaveStrokes) {
        game->saveStrokes();
    } else if (game && id == kReplay && !std::exchange(mClosing, true)) {
        game->retryFromResults();
        ScreenSettings::goBackToGameScreen();
    }
}

void Screen_EditorResult::draw(int pass) {
    if (pass == 0)
        return;
    useScreenProjection();
    mBatch.start();
    mWidgets.drawLayers(mBatch, -1, kBehindPicture);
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
    const float scale = float(whole[3]) / mWidgets.getScreenSize().y;
    const AABB area = frame->getDrawRect();
    const Vector2 size = area.size() * scale;
    GraphicsGL::setViewport(whole[0] + int(area.min.x * scale), whole[1] + whole[3] - int(area.max.y * scale),
                            int(size.x), int(size.y));
    game->drawWon(mBatch, size.x / size.y);
    GraphicsGL::setViewport(whole[0], whole[1], whole[2], whole[3]);
}

}
