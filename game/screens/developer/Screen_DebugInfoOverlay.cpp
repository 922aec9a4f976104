/*
 * Counts frames and, about twice a second, writes the frame rate, memory use and open screens to
 * three labels. The static toggle() leaves creating and destroying the overlay to ScreenManager.
 */
#include "game/screens/developer/Screen_DebugInfoOverlay.h"

#include "engine/ui/ScreenManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/ui/ScreenIds.h"
#include "host/Device.h"

#include <cmath>
#include <string>

namespace Fluvo {

using Tessaro::ScreenManager;
using Tessaro::Widget_Label;

namespace {

enum Widgets { kFrames = 2, kMemory = 3, kScreens = 4 };

// Set by the constructor and cleared by the destructor, so it stays right even if the overlay is
// destroyed by other means than toggle().
bool sIsShown = false;

std::string describeStack() {
    std::string ids;
    for (int i = 0; i < ScreenManager::getStackSize(); ++i)
        ids += (i > 0 ? " " : "") + std::to_string(ScreenManager::getScreenAt(i)->getScreenId());
    return ids;
}

}

Screen_DebugInfoOverlay::Screen_DebugInfoOverlay() : WidgetScreen(kScreenDebugInfoOverlay) {
    sIsShown = true;
}

Screen_DebugInfoOverlay::~Screen_DebugInfoOverlay() { sIsShown = false; }

void Screen_DebugInfoOverlay::toggle() {
    if (sIsShown)
        ScreenManager::destroyDebugOverlay();
    else
        ScreenManager::initDebugOverlay(kScreenDebugInfoOverlay);
}

void Screen_DebugInfoOverlay::enter() { loadLayout("/Fluvo/Data/SN_DebugInfoOverlay.xml"); }

void Screen_DebugInfoOverlay::update(bool isTop, float dt) {
    constexpr float kInterval = 0.5f;   // in seconds; long enough to read the numbers
    constexpr double kMegabyte = 1 << 20;
    WidgetScreen::update(isTop, dt);
    ++mFrames;
    mSeconds += dt;
    if (mSeconds < kInterval)
        return;
    const auto say = [&](int id, const std::string& words) {
        // A label that the layout lacks is skipped.
        if (auto* label = mWidgets.getWidget<Widget_Label>(id))
            label->setText(words);
    };
    // Divides by the time that really passed, which may exceed the interval: 31 frames in 0.52 s
    // give 59.6, shown as 60.
    say(kFrames, std::to_string(std::lround(float(mFrames) / mSeconds)) + " fps");
    say(kMemory,
        std::to_string(std::lround(double(Host::Device::residentMemoryBytes()) / kMegabyte)) + " MB");
    say(kScreens, describeStack());
    mFrames = 0;
    mSeconds = 0;
}

}
