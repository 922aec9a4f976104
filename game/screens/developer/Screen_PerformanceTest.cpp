/*
 * Feeds the duration of each frame to a quality check while this screen is on top, and shows the
 * check's progress. When the check reports its end, _finish() picks the next screen: the menu or
 * the location map.
 */
#include "game/screens/developer/Screen_PerformanceTest.h"

#include "engine/files/TextManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_ProgressBar.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/flow/Navigation.h"
#include "game/ui/ShadedLayers.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets { kBar = 0, kStepLabel = 1, kRateLabel = 2 };

}

void Screen_PerformanceTest::enter() { mHasLayout = loadLayout("/Fluvo/Data/SN_PerformanceTest.xml"); }

void Screen_PerformanceTest::update(bool isTop, float dt) {
    // Frames during which another screen lies on top are left out of the measurement.
    if (!isTop)
        return;
    WidgetScreen::update(isTop, dt);
    // Without the layout, the needed widgets below wouldn't exist.
    if (mCheck.isFinished() || !mHasLayout)
        return;
    const FrameRateMeter::Step step = mCheck.addFrame(dt);
    const FrameRateMeter& meter = mCheck.meter();
    mWidgets.neededWidget<Widget_ProgressBar>(kBar).setValue(meter.getProgress());
    // As long as the meter has no rate, the label keeps its text. The cast cuts off decimals: 59.9
    // is shown as 59.
    if (const float rate = meter.getFramesPerSecond(); rate > 0)
        mWidgets.neededWidget<Widget_Label>(kRateLabel).setText(std::to_string(int(rate)));
    // The text changes just on the frame in which the quality drops, and depends on the level
    // reached: 2 has its own message, other levels share the second one.
    if (step == FrameRateMeter::Lowered)
        mWidgets.neededWidget<Widget_Label>(kStepLabel)
            .setText(
                TextManager::getString(meter.getQuality() == 2 ? "FRAMERATE_CHECK_1" : "FRAMERATE_CHECK_2"));
    else if (step == FrameRateMeter::Finished)
        _finish();
}

void Screen_PerformanceTest::_finish() {
    // New players go to the menu, which plays the intro video before it first opens the map.
    if (!GameSettings::getPlayerValue("HasPlayedIntroVideo").asBool())
        return ScreenSettings::goMainMenu();
    ScreenSettings::goLocationMap({.isNight = false, .transition = "main", .showsReached = true},
                                  ScreenSettings::Cover::None);
}

void Screen_PerformanceTest::draw(int pass) {
    if (pass != 0)
        drawShadedLayers(mWidgets, mBatch);
}

}
