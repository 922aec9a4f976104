/*
 * Slides two groups of widgets across the screen for a limited time, at a speed that follows a
 * sine curve. setScrollDirection() starts a glide, also when the screen's properties ask for one,
 * and update() moves the widgets until mRemaining has run down to 0. A new call replaces a glide
 * under way, and the widgets go on from where they are.
 */
#include "game/screens/menu/Screen_MenuBackground.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/core/Trigonometry.h"
#include "engine/sound/SoundManager.h"
#include "game/data/settings/AudioSettings.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/StoryLayout.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

struct Layer {
    int firstId;
    int lastId;
    float speed;   // highest speed, in screen widths per second
};
constexpr Layer kLayers[] = {{10, 19, 2}, {20, 99, 0.5f}};

}

Screen_MenuBackground::Screen_MenuBackground() : WidgetScreen(kScreenMenuBackground) {}

void Screen_MenuBackground::loadPropertyList(const PropertyList& properties) {
    if (properties.keyExists("AnimateDirection") && properties.keyExists("AnimateDuration"))
        setScrollDirection(properties.getVector2("AnimateDirection"), true,
                           properties.getFloat("AnimateDuration"));
}

void Screen_MenuBackground::enter() {
    if (!SoundManager::getInstancePtr()->isMusicPlaying())
        SoundManager::getInstancePtr()->playMusic(GameSettings::kGardenMusic);
    loadLayout(StoryLayout::find("/Fluvo/Data/SN_MenuBackground.xml"));
}

void Screen_MenuBackground::setScrollDirection(Vector2 direction, bool singlePhase, float seconds) {
    const float length = direction.length();
    // A direction of zero can't be normalized. It is kept, and the time runs down without any
    // movement.
    mDirection = length > 0 ? direction * (1 / length) : direction;
    mSinglePhase = singlePhase;
    mDuration = mRemaining = std::max(seconds, 0.0f);
}

void Screen_MenuBackground::update(bool isTop, float dt) {
    WidgetScreen::update(isTop, dt);
    if (mRemaining <= 0)
        return;
    mRemaining = std::max(mRemaining - dt, 0.0f);
    // mDuration can't be 0 here, since mRemaining starts out equal to it. With 0.25 of 1 second
    // left, a single phase gives sin(22.5°), about 0.38, and two phases give sin(45°), about 0.71,
    // after a peak of 1 at half time.
    const float half = mDuration / 2;
    const float speed = mSinglePhase        ? sine(mRemaining / mDuration * kPi / 2)
                        : mRemaining > half ? sine((mDuration - mRemaining) / half * kPi / 2)
                                            : sine(mRemaining / half * kPi / 2);
    for (const Layer& layer : kLayers)
        for (int id = layer.firstId; id <= layer.lastId; ++id)
            if (Widget* widget = mWidgets.getWidget(id))
                widget->translate(mDirection * (speed * layer.speed * dt * screenMetrics().size.x));
}

}
