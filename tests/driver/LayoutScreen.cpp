/*
 * Shows a layout with stand-alone rules in place of a screen's own code. Loading reads the widgets
 * from the file that the property "Layout" names, and gives each one the behaviour that its class
 * calls for. From then on, the widgets' updates are counted and kept by id, and some of them drive
 * counters and progress bars. Player::getState() collects what is kept through getReports().
 */
#include "tests/driver/LayoutScreen.h"

#include "engine/ui/WidgetHelper.h"
#include "engine/ui/WidgetType.h"
#include "engine/ui/widgets/Widget_ProgressBar.h"
#include "engine/ui/widgets/Widget_ScoreCounter.h"
#include "engine/ui/widgets/Widget_ScrollableCamera.h"
#include "engine/ui/widgets/Widget_ScrollableGroup.h"
#include "engine/ui/widgets/Widget_ScrollableSet.h"
#include "engine/ui/widgets/Widget_Slider.h"
#include "engine/ui/widgets/Widget_TimedButton.h"
#include "tests/driver/Player.h"

using namespace Tessaro;

namespace {

// Child nodes that aren't widgets are left out. Each child goes to the front, because the siblings
// are linked in reverse.
std::vector<Widget*> childrenOf(Widget& widget) {
    std::vector<Widget*> children;
    for (Node* child = widget.getFirstChild(); child; child = child->getNextSibling())
        if (auto* found = dynamic_cast<Widget*>(child))
            children.insert(children.begin(), found);   // in the order of the file
    return children;
}

}

void LayoutScreen::loadPropertyList(const PropertyList& properties) {
    if (WidgetHelper::loadWidgetsFromFile(properties.getString("Layout"), mWidgets) != kLoaded)
        throw Failure("the layout can't be read");
    mWidgets.setMultiTouch(true);
    // Comes after the whole file is loaded, because _setUp() also needs the children of each
    // widget.
    mWidgets.visitWidgets([this](Widget& widget) { _setUp(widget); });
}

void LayoutScreen::_setUp(Widget& widget) {
    const std::vector<Widget*> children = childrenOf(widget);
    // The first child becomes the content, so a window without children is passed over.
    if (auto* window = dynamic_cast<Widget_ScrollableGroup*>(&widget); window && !children.empty()) {
        window->setScrollScale({0, 1});
        window->setContentWidget(children[0]);
        window->setScrollPosition({0, -1});
    } else if (auto* set = dynamic_cast<Widget_ScrollableSet*>(&widget)) {
        for (Widget* page : children)
            set->addEntry(*page);
    } else if (auto* camera = dynamic_cast<Widget_ScrollableCamera*>(&widget)) {
        for (Widget* follower : children) {   // the children scroll from one end of the strip to the other
            // A strip 3000 wide in a camera 1000 wide gives the limits 2000 and 0.
            camera->setLimits(follower->getSize().x - widget.getSize().x, 0);
            camera->addFollowerWidget(*follower);
        }
    } else if (auto* clock = dynamic_cast<Widget_TimedButton*>(&widget)) {
        clock->setEnabled(true);
        clock->refill();
    } else if (widget.getType() == WT_ANIMATION) {
        widget.setLocalScale(Vector2(0.25f, 0.25f));
    }
}

void LayoutScreen::onWidgetUpdated(int id, WidgetUpdateRecord& record, Widget& widget) {
    Report& report = mReports[id];
    // The right side is built from the old count before it is stored. operator[] creates an
    // unknown id with 0, so its first report counts as 1.
    report = {record, report.count + 1};
    // Each report gives another number, so the counter has to roll again: first to 107, then to
    // 207.
    if (auto* counter = dynamic_cast<Widget_ScoreCounter*>(&widget))
        counter->rollTo(100 * report.count + 7);
    // Bars take a share of the slider's range: 30 of a maximum of 120 sets each bar to 0.25.
    if (const auto* slider = dynamic_cast<Widget_Slider*>(&widget))
        mWidgets.visitWidgets([&](Widget& other) {
            if (auto* bar = dynamic_cast<Widget_ProgressBar*>(&other))
                bar->setValue(record.value / slider->maximum);
        });
}

// The values go through exactly(), so that their texts don't show digits that the float doesn't
// have.
PellFields LayoutScreen::getReports() const {
    PellFields reports;
    for (const auto& [id, report] : mReports)
        reports[std::to_string(id)] = PellFields{{"count", report.count},
                                                 {"flag", report.last.flag},
                                                 {"value", exactly(report.last.value)},
                                                 {"number", report.last.number},
                                                 {"gesture", report.last.gesture}};
    return reports;
}
