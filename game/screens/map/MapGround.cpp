#include "game/screens/map/MapGround.h"

#include "engine/ui/widgets/Widget_ScrollableGroup.h"
#include "game/ui/WidgetTemplates.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum { kWindow = 2, kStrip = 5, kOrigin = 6 };
// Fraction of the map's speed that is left a sixtieth of a second later, once the finger is lifted.
constexpr float kGlide = 0.96f;

}

MapGround::MapGround(WidgetManager& widgets, float width)
    : mWidgets(widgets), mWidth(std::max(width, widgets.getScreenSize().x)) {
    const Vector2 screen = widgets.getScreenSize();
    mWindow = widgets.getWidget<Widget_ScrollableGroup>(kWindow);
    if (!mWindow)
        mWindow = widgets.addWidget(std::make_unique<Widget_ScrollableGroup>(kWindow, screen / 2, screen));
    mWindow->setScrollScale({1, 0});
    mWindow->setGlide(kGlide);
    mWindow->setOverscroll(0);   // there is nothing to see beyond the ends of the map
    mStrip = widgets.addWidget(std::make_unique<Widget_Group>(kStrip, Vector2(), Vector2(mWidth, screen.y)),
                               0, *mWindow);
    mOrigin = widgets.addWidget(
        std::make_unique<Widget_Group>(kOrigin, -mStrip->getSize() / 2, Vector2(1, 1)), 0, *mStrip);
    mWindow->setContentWidget(mStrip);
    mCamera = Camera(screen / 2, screen);
    jumpTo(0);
}

Widget* MapGround::addCopy(int templateId, int id, Vector2 place) {
    const Widget* original = mWidgets.getWidget(templateId);
    if (!original)
        return nullptr;
    Widget* copy = ScreenSettings::copyWidgetTree(mWidgets, *original, id, *mOrigin);
    copy->clipToBounds = false;
    copy->setLocalPosition(place);
    copy->setVisible(true);
    return copy;
}

Vector2 MapGround::_positionFor(float x) const {
    const float hidden = (mWidth - mWidgets.getScreenSize().x) / 2;
    return {hidden > 0 ? std::clamp((x - mWidth / 2) / hidden, -1.f, 1.f) : 0, 0};
}

float MapGround::getDistanceTo(float x) const {
    const float half = mWidgets.getScreenSize().x / 2;
    return std::fabs(std::clamp(x, half, mWidth - half) - getX());
}

void MapGround::jumpTo(float x) {
    mWindow->setScrollPosition(_positionFor(x));
    _follow();
}

void MapGround::scrollTo(float x, float seconds) {
    mWindow->startEasedScroll(_positionFor(getX()), _positionFor(x), seconds);
    mSecondsLeft = std::max(mSecondsLeft, seconds);
}

void MapGround::arrive(float distance, float x, float seconds) {
    jumpTo(x);
    const float inside = getX() - mWidgets.getScreenSize().x / 2;
    mArrival = {distance, inside, seconds, seconds};
    mSecondsLeft = std::max(mSecondsLeft, seconds);
    _continueArrival(0);
    _follow();
}

// Until the map's left end is reached, everything moves at the same speed. If distant pictures moved more
// slowly here, there would be gaps behind them.
void MapGround::_continueArrival(float dt) {
    if (mArrival.left <= 0)
        return;
    mArrival.left = std::max(mArrival.left - dt, 0.f);
    const float toGo = mArrival.left / mArrival.seconds;
    const float gone = (mArrival.outside + mArrival.inside) * (1 - toGo * toGo);
    mArrival.toCome = std::max(mArrival.outside - gone, 0.f);
    mWindow->setScrollPosition(
        _positionFor(mWidgets.getScreenSize().x / 2 + std::max(gone - mArrival.outside, 0.f)));
}

bool MapGround::isInView(Vector2 place, float margin) const {
    return std::fabs(place.x - getX()) < mWidgets.getScreenSize().x / 2 - margin;
}

// Moves by whole pixels, which keeps pictures sharp. The map's left end isn't lifted above a banner: there is
// nothing at the bottom that the banner could hide, and a sign would reach the buttons at the top.
void MapGround::_follow() {
    const float offset = std::round(mWindow->getOffset().x);
    mCamera.setPosition({mWidth / 2 - offset, mCamera.getPosition().y});
    const float half = mWidgets.getScreenSize().x / 2;
    const float lift = mLift * std::clamp((getX() - half) / half, 0.f, 1.f);
    mStrip->setLocalPosition(Vector2(offset + std::round(mArrival.toCome), -std::round(lift)));
    mParallax.update();
}

void MapGround::update(float dt) {
    constexpr float kLiftSpeed = 240;   // pixels per second
    mLift += std::clamp(mWantedLift - mLift, -kLiftSpeed * dt, kLiftSpeed * dt);
    mSecondsLeft = std::max(mSecondsLeft - dt, 0.f);
    _continueArrival(dt);
    _follow();
}

}
