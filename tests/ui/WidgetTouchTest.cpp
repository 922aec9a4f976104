// Who gets the finger, and what the screen hears of it.

#include "engine/ui/WidgetManager.h"
#include "engine/ui/widgets/Widget_Canvas.h"
#include "engine/ui/widgets/Widget_Group.h"
#include "engine/ui/widgets/Widget_PushButton.h"

#include <gtest/gtest.h>

#include <functional>
#include <string>

using namespace Tessaro;

namespace {

constexpr float kFrame = 1 / 60.f;

// Writes down what happens, "2:down 2:click".
class Menu : public WidgetListener {
public:
    void onWidgetUpdated(int id, WidgetUpdateRecord& record, Widget&) override {
        log += std::to_string(id) + (record.flag ? ":click " : ":release ");
        if (onEvent)
            onEvent(id);
    }
    void onWidgetFingerEvent(Widget& widget, WidgetFingerEvent event) override {
        static constexpr const char* kNames[] = {"down",    "entered", "left", "dropped",
                                                 "dropped", "up",      "lost"};
        log += std::to_string(widget.getWidgetNameAsInt()) + ":" + kNames[event] + " ";
    }
    std::string heard() { return std::exchange(log, {}); }

    Widget_PushButton* addButton(int id, Vector2 centre, int priority = 1) {
        return widgets.addWidget(std::make_unique<Widget_PushButton>(id, centre, Vector2(100, 60)), priority);
    }

    std::string log;
    std::function<void(int)> onEvent;
    WidgetManager widgets{this, {720, 1280}};
};

TEST(WidgetTouch, ATapClicksOnlyWhereItBeganAndEnded) {
    Menu menu;
    menu.addButton(1, {100, 100});
    Widget_PushButton* off = menu.addButton(2, {300, 100});
    off->setEnabled(false);

    menu.widgets.touchDown(0, {110, 100});
    menu.widgets.touchUp(0, {110, 100});   // between two frames
    EXPECT_EQ(menu.heard(), "1:down 1:up ");
    menu.widgets.update(kFrame);
    menu.widgets.update(kFrame);
    EXPECT_EQ(menu.heard(), "1:click ");

    menu.widgets.touchDown(0, {110, 100});
    menu.widgets.update(kFrame);
    menu.widgets.touchMoved(0, {110, 400}, {110, 100});
    menu.widgets.update(kFrame);
    menu.widgets.touchUp(0, {110, 400});
    menu.widgets.update(kFrame);
    EXPECT_EQ(menu.heard(), "1:down 1:left ");

    menu.widgets.touchDown(0, {300, 100});
    menu.widgets.update(kFrame);
    EXPECT_TRUE(off->isPressed());
    menu.widgets.touchUp(0, {300, 100});
    menu.widgets.update(kFrame);
    EXPECT_EQ(menu.heard(), "2:down 2:up ");
}

TEST(WidgetTouch, AWidgetThatIsAskedFirstTakesAFingerOver) {
    Menu menu;
    menu.widgets.addWidget(std::make_unique<Widget_Canvas>(5, Vector2(360, 640), Vector2(720, 1280)), 5);
    for (const auto& [id, priority] : {std::pair(3, 3), std::pair(7, 7)})
        menu.addButton(id, {100.f * id, 100}, priority)->acceptSlideIn = true;

    menu.widgets.touchDown(0, {360, 600});
    menu.widgets.update(kFrame);
    menu.heard();
    menu.widgets.touchMoved(0, {700, 100}, {360, 600});
    menu.widgets.update(kFrame);
    EXPECT_EQ(menu.heard(), "5:release ");   // stays with the canvas
    menu.widgets.touchMoved(0, {300, 100}, {700, 100});
    menu.widgets.update(kFrame);
    EXPECT_EQ(menu.heard(), "5:lost 3:entered 5:release ");
}

TEST(WidgetTouch, OneFingerAtATimeUnlessTheScreenWantsMore) {
    Menu menu;
    menu.addButton(1, {100, 100});
    menu.addButton(2, {300, 100});
    for (bool multiTouch : {false, true}) {
        menu.widgets.setMultiTouch(multiTouch);
        menu.widgets.touchDown(0, {100, 100});
        menu.widgets.touchDown(1, {300, 100});
        menu.widgets.update(kFrame);
        EXPECT_EQ(menu.heard(), multiTouch ? "1:down 2:down " : "1:down ");
        menu.widgets.releaseAllFingers();
        menu.widgets.update(kFrame);
        EXPECT_EQ(menu.heard(), "");
    }
    // A manager that was switched off under a finger is not deaf afterwards.
    menu.widgets.touchDown(0, {100, 100});
    menu.widgets.setEnabled(false);
    menu.widgets.touchUp(0, {100, 100});
    menu.widgets.setEnabled(true);
    menu.widgets.touchDown(1, {300, 100});
    menu.widgets.update(kFrame);
    EXPECT_EQ(menu.heard(), "2:down ");
}

TEST(WidgetTouch, AScreenMayRebuildItselfFromAClick) {
    Menu menu;
    menu.addButton(1, {100, 100});
    menu.addButton(2, {300, 100})->fireOnPress = true;
    menu.onEvent = [&](int) {
        menu.widgets.deleteAllWidgets();
        menu.addButton(3, {300, 100});
    };
    menu.widgets.touchDown(0, {300, 100});
    menu.widgets.update(kFrame);
    EXPECT_EQ(menu.heard(), "2:down 2:click ");
    EXPECT_EQ(menu.widgets.getWidget(1), nullptr);
    menu.widgets.touchUp(0, {300, 100});
    menu.widgets.update(kFrame);
    EXPECT_EQ(menu.heard(), "");
}

}
