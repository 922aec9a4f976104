/*
 * Ties a set of widgets to the life of a screen: loading, updating, drawing and closing. The
 * widgets report back through the listener methods, where a click is passed on to buttonPressed()
 * and a finger event to playWidgetSound(). Subclasses can override both.
 */
#include "game/ui/WidgetScreen.h"

#include "engine/render/Projection.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/WidgetHelper.h"
#include "engine/ui/WidgetType.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "game/ui/DeveloperTools.h"
#include "game/ui/FingerDot.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr int kPressSound = 140;
constexpr int kReleaseSound = 141;

}

bool WidgetScreen::loadLayout(const std::string& path) {
    FingerDot::addTo(mWidgets);
    // Results other than kLoaded count as failure, so callers should stop setting up their widgets
    // on false.
    return WidgetHelper::loadWidgetsFromFile(DeveloperTools::pageOf(path), mWidgets) == kLoaded;
}

void WidgetScreen::close() {
    if (mClosing)
        return;
    // Set before the change is requested, so that a close() called in the meantime returns at
    // once.
    mClosing = true;
    ScreenManager::change({.closes = {this}});
}

void WidgetScreen::update(bool, float dt) {
    // Goes first, so that what the timeline changes is in place when the widgets are updated in
    // the same frame.
    mTimeline.step(dt);
    mWidgets.update(dt);
}

void WidgetScreen::drawWidgets() {
    useScreenProjection();
    mBatch.start();
    mWidgets.draw(mBatch);
    mBatch.flush();
}

void WidgetScreen::draw(int pass) {
    if (pass != 0)
        drawWidgets();
}

void WidgetScreen::onWidgetUpdated(int id, WidgetUpdateRecord& record, Widget& widget) {
    if (record.flag && widget.getType() == WT_PUSH_BUTTON && !ScreenManager::isChanging())
        buttonPressed(id);
}

void WidgetScreen::onWidgetFingerEvent(Widget& widget, WidgetFingerEvent event) {
    playWidgetSound(widget, event);
}

void WidgetScreen::playWidgetSound(Widget& widget, WidgetFingerEvent event) {
    auto* button = dynamic_cast<Widget_PushButton*>(&widget);
    if (!button || button->silent)
        return;
    // A finger that slides off a button sounds the same as one that is lifted.
    if (event == kFingerDown)
        SoundManager::getInstancePtr()->playSound(kPressSound);
    else if (event == kFingerLeft || event == kFingerUp)
        SoundManager::getInstancePtr()->playSound(kReleaseSound);
}

}
