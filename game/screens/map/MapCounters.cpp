/*
 * Keeps two displays on the map up to date: the number of ducks and the tray with the player's
 * energy. The duck counter shows the total less the ducks still pending, and its update() lets
 * these arrive one after another. The energy tray instead reads the energy system again every
 * quarter of a second.
 */
#include "game/screens/map/MapCounters.h"

#include "engine/render/TextureManager.h"
#include "engine/scene/Curve.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/DataTableManager.h"
#include "game/data/rewards/EnergySystem.h"
#include "game/screens/map/Action_Bounce.h"
#include "game/screens/map/MapLocation.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum { kEnergyWater = 1201, kTimer, kEnergyDrop, kNextDrop, kDuck = 1402, kDucks = 1404 };
enum { kOthersTray = 1406, kOthers = 1409 };

constexpr float kCountSeconds = 0.75f;   // for all new ducks together
constexpr float kPulseSeconds = 0.3f;
constexpr float kNudgeSeconds = 0.5f;
constexpr float kLookAgain = 0.25f;
constexpr float kLeastWater = 0.125f;   // fraction of the drop's height; its outline hides the lowest part

}

DuckCounter::DuckCounter(WidgetManager& widgets, const MapLocation& location)
    : mWidgets(widgets), mLocation(location), mBounce(bounceCurve()) {
    if (!location.isExpert)
        return;
    if (Widget* duck = widgets.getWidget(kDuck))
        duck->setTexture(0, TextureManager::getManager()->getTexture(
                                "/Fluvo/Textures/PFD2_UI_global_button_duckcount_expert.png"));
    if (Widget* tray = widgets.getWidget(kOthersTray))
        tray->setVisible(true);
    if (auto* others = widgets.getWidget<Widget_Label>(kOthers))
        others->setText(std::to_string(DataTableManager::getInstance()->getTotalDucksCollected()));
}

void DuckCounter::setPending(int ducks) {
    mPending = ducks;
    // Five ducks arrive 0.15 seconds apart. With none, the divisor is 1 instead of 0.
    mInterval = kCountSeconds / float(std::max(ducks, 1));
    refresh();
}

void DuckCounter::refresh() {
    const int all = mLocation.isExpert ? mLocation.ducksOfAll().collected
                                       : DataTableManager::getInstance()->getTotalDucksCollected();
    if (auto* label = mWidgets.getWidget<Widget_Label>(kDucks))
        label->setText(std::to_string(all - mPending));
}

bool DuckCounter::nudge() {
    // The value runs from 0 to 1 during the movement, so a nudge is refused until the last one has
    // ended.
    if (mNudge < 1)
        return false;
    mNudge = 0;
    return true;
}

void DuckCounter::update(float dt) {
    // The time advances only while ducks are pending. After a slow frame several arrive at once:
    // with 0.35 seconds gone at 0.15 each, two arrive and 0.05 is kept for the next.
    if (mCounts && mPending > 0 && (mTime += dt) >= mInterval) {
        const int arrived = std::min(int(mTime / mInterval), mPending);
        mTime -= float(arrived) * mInterval;
        mPending -= arrived;
        mPulse = 0;
        refresh();
    }
    // Follows the bounce curve from 0 to 1 and then leaves the widget alone. The direction says
    // how each axis takes part: at a curve value of 1.2, {1, -1} makes the duck 1.2 wide and 0.8
    // high.
    const auto swell = [&](int id, float& way, float seconds, Vector2 direction) {
        Widget* widget = mWidgets.getWidget(id);
        if (!widget || !mBounce || way >= 1)
            return;
        way = std::min(way + dt / seconds, 1.f);
        widget->setLocalScale(Vector2(1, 1) + direction * (mBounce->evaluate(way) - 1));
    };
    swell(kDucks, mPulse, kPulseSeconds, {1, 1});
    swell(kDuck, mNudge, kNudgeSeconds, {1, -1});
}

void EnergyTray::update(float dt) {
    mWait -= dt;
    if (mWait > 0)
        return;
    mWait = kLookAgain;
    _refresh();
}

void EnergyTray::_refresh() {
    EnergySystem& energy = GameSettings::energySystem();
    const float shown = energy.getEnergy();
    if (auto* water = mWidgets.getWidget<Widget_Label>(kEnergyWater)) {
        const float share = shown / std::max(energy.getMaxEnergy(), 1.f);
        // Half the energy fills 0.125 + 0.875 * 0.5 = 0.5625 of the drop, and none leaves it
        // empty.
        const float level = shown > 0 ? kLeastWater + (1 - kLeastWater) * share : 0;
        const Vector2 full = mWidgets.neededWidget(kEnergyDrop).getSize();
        water->setSize({full.x, full.y * level});
        // Moves the centre down by half of the missing height, so that the water's lower edge
        // stays in place.
        water->setLocalPosition(mWidgets.neededWidget(kEnergyDrop).getLocalPosition2D() +
                                Vector2(0, full.y * (1 - level) / 2));
        // Shows just the matching part of the texture, which would otherwise be squashed.
        water->tiles = {1, level};
        water->tileOffset = {0, 1 - level};
    }
    // The small addition keeps a value such as 2.9999 from counting as 2 drops.
    const int drops = int(shown + 0.001f);
    std::string wait = energy.getTimeRemainingText();
    if (wait.starts_with('0'))
        wait.erase(0, 1);   // "04:59" becomes "4:59"
    if (auto* timer = mWidgets.getWidget<Widget_Label>(kTimer))
        timer->setText(drops > 0 ? std::to_string(drops) : wait);
    if (auto* next = mWidgets.getWidget<Widget_Label>(kNextDrop)) {
        // Without a whole drop the timer already shows the wait, and with full energy there is
        // none.
        next->setVisible(drops > 0 && !energy.isFull());
        next->setText("+ " + wait);
    }
}

}
