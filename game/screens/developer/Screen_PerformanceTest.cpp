#include "game/screens/developer/Screen_PerformanceTest.h"

#include "engine/files/TextManager.h"
#include "engine/render/GraphicsGL.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_ProgressBar.h"
#include "game/data/GraphicsQuality.h"
#include "game/data/PlayerPlace.h"
#include "game/data/PlayerSettings.h"
#include "game/flow/Navigation.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/ShadedLayers.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets { kBar = 0, kStepLabel = 1, kRateLabel = 2 };

int firstQuality() { return GraphicsGL::getExtensions().renderToTexture ? GraphicsQuality::kBest : 1; }

}

Screen_PerformanceTest::Screen_PerformanceTest()
    : WidgetScreen(kScreenPerformanceTest), mTest(firstQuality()) {}

void Screen_PerformanceTest::enter() {
    GraphicsQuality::set(mTest.getQuality());
    mIsFinished = !loadLayout("/Fluvo/Data/SN_PerformanceTest.xml");
}

void Screen_PerformanceTest::update(bool isTop, float dt) {
    if (!isTop)
        return;
    WidgetScreen::update(isTop, dt);
    if (mIsFinished)
        return;
    const FrameRateTest::Step step = mTest.addFrame(dt);
    mWidgets.neededWidget<Widget_ProgressBar>(kBar).setValue(mTest.getProgress());
    if (const float rate = mTest.getFramesPerSecond(); rate > 0)
        mWidgets.neededWidget<Widget_Label>(kRateLabel).setText(std::to_string(int(rate)));
    GraphicsQuality::setHighDetail(mTest.isHighDetail());
    GraphicsQuality::set(mTest.getQuality());
    if (step == FrameRateTest::Lowered)
        mWidgets.neededWidget<Widget_Label>(kStepLabel)
            .setText(
                TextManager::getString(mTest.getQuality() == 2 ? "FRAMERATE_CHECK_1" : "FRAMERATE_CHECK_2"));
    else if (step == FrameRateTest::Finished)
        _finish();
}

void Screen_PerformanceTest::_finish() {
    mIsFinished = true;
    GraphicsQuality::save();
    if (!GameSettings::getPlayerValue("HasPlayedIntroVideo").asBool())   // nobody has been on the map yet
        return ScreenSettings::goMainMenu();
    ScreenSettings::goLocationMap({.isNight = false, .transition = "main", .showsReached = true},
                                  ScreenSettings::Cover::None);
}

void Screen_PerformanceTest::draw(int pass) {
    if (pass != 0)
        drawShadedLayers(mWidgets, mBatch);
}

}
