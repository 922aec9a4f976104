// Which widget gets a finger, and what the screen is told.

#include "engine/ui/widgets/Widget_Canvas.h"
#include "engine/ui/widgets/Widget_Group.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "tests/ui/Menu.h"

#include <gtest/gtest.h>

using namespace Tessaro;

namespace {

constexpr Vector2 kSize(100, 60);

TEST(WidgetTouch, ATapClicksOnlyWhereItBeganAndEnded) {
    Menu menu;
    menu.add<Widget_PushButton>(1, {100, 100}, kSize);
    auto* disabled = menu.add<Widget_PushButton>(2, {300, 100}, kSize);
    disabled->setEnabled(false);

    menu.widgets.touchDown(0, {110, 100});
    menu.widgets.touchUp(0, {110, 100});   // between two frames
    EXPECT_EQ(menu.takeFingers(), "1:down 1:up ");
    menu.step(0.1f);
    ASSERT_EQ(menu.reports.size(), 1u);
    EXPECT_TRUE(menu.takeReports()[0].flag);

    // The finger slides 300 pixels down before it is lifted, so the button hears that it left and
    // not that it was released there.
    menu.down({110, 100});
    menu.move({110, 400});
    menu.up();
    EXPECT_EQ(menu.takeFingers(), "1:down 1:left ");

    menu.down({300, 100});
    // A disabled button still shows the press; only its report to the screen is held back.
    EXPECT_TRUE(disabled->isPressed());
    menu.up();
    EXPECT_TRUE(menu.reports.empty());
}

TEST(WidgetTouch, HiddenWidgetsForgetTheirFinger) {
    Menu menu;
    auto* button = menu.add<Widget_PushButton>(1, {100, 100}, kSize);
    auto* field = menu.add<Widget_Canvas>(2, {300, 100}, kSize);
    for (const bool isLifted : {false, true})   // whether the finger is lifted before the widget is hidden
        for (Widget* widget : {static_cast<Widget*>(button), static_cast<Widget*>(field)}) {
            menu.down(widget->getWorldPosition2D());
            menu.takeReports();
            // The lift reaches the manager without a step after it, so a click may still be
            // pending when the widget is hidden; it must be dropped as well.
            if (isLifted)
                menu.widgets.touchUp(0, widget->getWorldPosition2D());
            widget->setVisible(false);
            if (!isLifted)
                menu.up();
            widget->setVisible(true);
            menu.step(0.1f);
            EXPECT_FALSE(button->isPressed());
            EXPECT_TRUE(menu.takeReports().empty()) << widget->getWidgetNameAsInt() << isLifted;
            // A fresh tap must work again, or the widget would have kept its old finger for good.
            menu.tap(widget->getWorldPosition2D());
            menu.step();
            EXPECT_FALSE(menu.takeReports().empty());
        }
}

TEST(WidgetTouch, ButtonsCanBePressedTogether) {
    Menu menu;
    auto* button = menu.add<Widget_PushButton>(1, {100, 100}, kSize);
    // The second button hangs below the first through a group and lies 300 pixels to the side, so
    // the finger at 100, 100 presses it only by way of propagateToChildren.
    auto* shelf = menu.widgets.addWidget(std::make_unique<Widget_Group>(2, Vector2(), kSize), 0, *button);
    auto* below =
        menu.widgets.addWidget(std::make_unique<Widget_PushButton>(3, Vector2(300, 0), kSize), 1, *shelf);
    button->propagateToChildren = true;
    menu.down({100, 100});
    EXPECT_TRUE(below->isPressed());
    menu.up();
    EXPECT_FALSE(below->isPressed());
    ASSERT_EQ(menu.takeReports().size(), 1u);   // but only one is clicked
}

TEST(WidgetTouch, AWidgetThatIsAskedFirstTakesAFingerOver) {
    Menu menu;
    // The canvas covers the whole 720 x 1280 area with 5 as its last argument; the buttons at x =
    // 300 and x = 700 get 3 and 7, so one is asked before the canvas and the other after it.
    menu.add<Widget_Canvas>(5, {360, 640}, {720, 1280}, 5);
    for (int id : {3, 7})
        menu.add<Widget_PushButton>(id, {100.f * float(id), 100}, kSize, id)->acceptSlideIn = true;
    menu.down({360, 600});
    menu.takeFingers();
    // This point lies on button 7, which comes after the canvas, so the canvas keeps the finger
    // and nothing is reported.
    menu.move({700, 100});
    EXPECT_EQ(menu.takeFingers(), "");
    menu.move({300, 100});
    EXPECT_EQ(menu.takeFingers(), "5:lost 3:entered ");
}

TEST(WidgetTouch, OneFingerAtATimeUnlessTheScreenWantsMore) {
    Menu menu;
    menu.add<Widget_PushButton>(1, {100, 100}, kSize);
    menu.add<Widget_PushButton>(2, {300, 100}, kSize);
    for (bool multiTouch : {false, true}) {
        menu.widgets.setMultiTouch(multiTouch);
        menu.widgets.touchDown(0, {100, 100});
        menu.widgets.touchDown(1, {300, 100});
        menu.step();
        EXPECT_EQ(menu.takeFingers(), multiTouch ? "1:down 2:down " : "1:down ");
        menu.widgets.releaseAllFingers();
    }
    // After it was disabled during a touch, a manager must accept new fingers.
    menu.widgets.setMultiTouch(false);
    menu.widgets.touchDown(0, {100, 100});
    menu.widgets.setEnabled(false);
    // The lift arrives while the manager is disabled. If finger 0 still counted as down
    // afterwards, finger 1 would be refused as a second finger.
    menu.widgets.touchUp(0, {100, 100});
    menu.widgets.setEnabled(true);
    menu.widgets.touchDown(1, {300, 100});
    menu.step();
    EXPECT_EQ(menu.takeFingers(), "2:down ");
}

TEST(WidgetTouch, AScreenMayRebuildItselfFromAClick) {
    Menu menu;
    menu.add<Widget_PushButton>(1, {100, 100}, kSize);
    menu.add<Widget_PushButton>(2, {300, 100}, kSize)->fireOnPress = true;
    // The handler deletes the very button whose press is being reported, so code that runs after
    // it must not use that widget.
    menu.onReport = [&](int) {
        menu.widgets.deleteAllWidgets();
        menu.add<Widget_PushButton>(3, {300, 100}, kSize);
    };
    menu.down({300, 100});
    menu.up();
    // Button 3 now lies under the finger, but the touch began on button 2, so neither the lift nor
    // a click reaches it.
    EXPECT_EQ(menu.takeFingers(), "2:down ");
    EXPECT_EQ(menu.reports.size(), 1u);
    EXPECT_EQ(menu.widgets.getWidget(1), nullptr);
    EXPECT_NE(menu.widgets.getWidget(3), nullptr);
}

TEST(WidgetTouch, ThePlayerMayMoveTheButtons) {
    Menu menu;
    auto* button = menu.add<Widget_PushButton>(1, {300, 300}, kSize);
    menu.add<Widget_PushButton>(2, {100, 100}, kSize)->allowCustomize = false;
    menu.widgets.setCustomizeMode(true);
    menu.down({100, 100});
    menu.up();
    EXPECT_FALSE(menu.widgets.hasLayoutChanged());
    menu.down({310, 300});
    menu.move({77, 500});   // the button is 13 pixels from the place where it snaps to the edge
    // The finger took the button 10 pixels right of its position, so 77 gives 67. At 76 it would
    // be 66, 12 pixels from 54, and it snaps.
    EXPECT_EQ(button->getLocalPosition2D(), Vector2(67, 500));
    menu.move({76, 500});
    EXPECT_EQ(button->getLocalPosition2D(), Vector2(54, 500));
    menu.up();
    EXPECT_TRUE(menu.widgets.hasLayoutChanged());
    menu.widgets.setCustomizeMode(false);
    menu.step(0.1f);
    EXPECT_TRUE(menu.reports.empty());
}

}
