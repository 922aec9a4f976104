// What each kind of widget does with a tap, a drag or a flick.

#include "engine/scene/Camera.h"
#include "engine/ui/widgets/Widget_Canvas.h"
#include "engine/ui/widgets/Widget_ClassicControls.h"
#include "engine/ui/widgets/Widget_ColorPicker.h"
#include "engine/ui/widgets/Widget_Group.h"
#include "engine/ui/widgets/Widget_IconList.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_NumberSpinner.h"
#include "engine/ui/widgets/Widget_ProgressBar.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "engine/ui/widgets/Widget_ScoreCounter.h"
#include "engine/ui/widgets/Widget_ScrollableCamera.h"
#include "engine/ui/widgets/Widget_ScrollableGroup.h"
#include "engine/ui/widgets/Widget_ScrollableSet.h"
#include "engine/ui/widgets/Widget_SlideWheel.h"
#include "engine/ui/widgets/Widget_Slider.h"
#include "engine/ui/widgets/Widget_Spinner.h"
#include "engine/ui/widgets/Widget_TimedButton.h"
#include "engine/ui/widgets/Widget_Toggle.h"
#include "tests/ui/Menu.h"

#include <gtest/gtest.h>

using namespace Tessaro;

namespace {

// Feeds finger events to widgets in a Menu, moves time on in steps, and compares the reports and
// the widgets' state with numbers worked out by hand. Reports pile up until takeReports() hands
// them over, so a test has to take them before it counts new ones or expects none. Widgets are
// placed by their centres, so an edge lies half a size away, and y grows downwards. The Menu's own
// down, move and up act for finger 0; a second finger goes straight to `menu.widgets` as finger 1.
constexpr Vector2 kMiddle(360, 640);

TEST(WidgetKinds, ToggleStaysOrFlipsBack) {
    Menu menu;
    auto* toggle = menu.add<Widget_Toggle>(1, kMiddle, {120, 60});
    menu.tap(kMiddle);
    EXPECT_TRUE(toggle->isOn());
    menu.step(5);
    EXPECT_TRUE(toggle->isOn());
    ASSERT_EQ(menu.takeReports().size(), 1u);

    toggle->setOn(false);
    // The two steps of one second add up to the delay of 2 seconds. The tap between them must
    // neither turn the toggle off nor start the delay again, so exactly two reports come: on from
    // the first tap, off from the delay.
    toggle->resetDelay = 2;
    menu.tap(kMiddle);
    menu.step(1);
    menu.tap(kMiddle);   // ignored
    EXPECT_TRUE(toggle->isOn());
    menu.step(1);
    const auto reports = menu.takeReports();
    ASSERT_EQ(reports.size(), 2u);
    EXPECT_TRUE(reports[0].flag);
    EXPECT_FALSE(reports[1].flag);

    // The delay is over before the next frame comes. Both changes must still be reported, on and
    // then off, so that the owner can't miss the tap.
    toggle->resetDelay = 0.001f;   // shorter than a frame
    menu.tap(kMiddle);
    menu.step(0.1f);
    EXPECT_EQ(menu.takeReports().size(), 2u);

    toggle->resetDelay = 0;
    // The first part, with no sound or delay set here, stays on for five seconds. With a sound
    // set, the toggle has to be off again after 1.5 seconds even though the delay is zero and the
    // sound can't be found.
    toggle->sound = 123456;   // doesn't exist, and must not lock the toggle
    menu.tap(kMiddle);
    menu.step(1.5f);
    EXPECT_FALSE(toggle->isOn());
    EXPECT_EQ(menu.takeReports().size(), 2u);
}

TEST(WidgetKinds, TimedButtonRunsOutAndSwitchesItselfOff) {
    Menu menu;
    auto* button = menu.add<Widget_TimedButton>(1, kMiddle, {100, 100});
    button->maxTime = 1;
    menu.tap(kMiddle);
    EXPECT_TRUE(menu.takeReports().empty());   // disabled until its owner enables it
    button->setEnabled(true);
    button->refill();
    menu.tap(kMiddle);
    EXPECT_TRUE(menu.takeReports()[0].flag);
    // The second tap halts the button. Had it gone on running, the 2 seconds would have used up
    // the 1 second of maxTime; instead more than 0.9 is left. The third tap lets it run on, and
    // this time it does run out.
    menu.tap(kMiddle);
    menu.step(2);
    EXPECT_FALSE(button->isRunning());
    EXPECT_GT(button->getTimeLeft(), 0.9f);
    menu.tap(kMiddle);
    menu.step(2);
    const auto last = menu.takeReports().back();
    EXPECT_EQ(last.value, 0);
    EXPECT_EQ(last.number, 0);
    EXPECT_FALSE(button->isEnabled());
}

TEST(WidgetKinds, SliderSnapsToWholeSteps) {
    Menu menu;
    auto* slider = menu.add<Widget_Slider>(1, kMiddle, {240, 40});
    slider->handleSize = {40, 40};   // leaves a track of 200
    slider->maximum = 10;
    slider->step = 1;
    // The slider spans 240 to 480, and half a handle is kept free at each end, so the handle's
    // centre travels from 260 to 460. A touch 74 into these 200 means 3.7 of 10, and 3 is
    // expected: a value between two steps goes to the lower one, not to the nearer.
    menu.down({260 + 74, 640});
    EXPECT_EQ(menu.takeReports().at(0).value, 3);
    menu.step(0.5f);
    EXPECT_TRUE(menu.takeReports().empty());   // nothing moved
    menu.move({900, 640});                     // far beyond the end
    EXPECT_EQ(menu.takeReports().at(0).value, 10);
    menu.up();

    menu.down({465, 650});   // on the handle: it doesn't jump
    EXPECT_EQ(slider->getValue(), 10);
    menu.up();
    // Steps are counted from zero, not from the minimum. Counted from 0.5 they would be 0.5, 1.5
    // and 2.5, and neither 1 nor 2 could be kept.
    slider->minimum = 0.5f;
    slider->maximum = 2.5f;
    for (float value : {0.f, 1.f, 2.f}) {
        slider->setValue(value);
        EXPECT_EQ(slider->getValue(), value);
    }
    menu.takeReports();
    slider->setEnabled(false);
    menu.tap(kMiddle);
    EXPECT_TRUE(menu.takeReports().empty());
}

TEST(WidgetKinds, DialsAndWheelsRunOnWhenTheyAreLetGo) {
    Menu menu;
    auto* dial = menu.add<Widget_Spinner>(1, {200, 200}, {200, 200});
    // The dial is a circle of radius 100 around (200, 200). This point is 95 away on both axes,
    // about 134 in a straight line, and so outside the circle though inside the square.
    menu.tap({105, 105});   // the corners of its square aren't part of it
    EXPECT_TRUE(menu.reports.empty());
    menu.down({290, 200});
    menu.move({200, 290});   // a quarter turn clockwise
    EXPECT_NEAR(dial->getAngle(), 90, 0.1f);
    menu.up();
    menu.takeReports();
    menu.step();
    // Two differences between three frames give the damping: each frame turns the dial by 0.95 of
    // what the frame before did. The first angle is read after a step, so that only free running
    // is compared, without the drag. Running on sends no reports.
    const float first = dial->getAngle();
    menu.step();
    const float second = dial->getAngle();
    menu.step();
    EXPECT_NEAR((dial->getAngle() - second) / (second - first), 0.95f, 0.001f);
    EXPECT_TRUE(menu.reports.empty());

    auto* wheel = menu.add<Widget_SlideWheel>(2, {500, 200}, {100, 200});
    menu.down({500, 200});
    menu.move({500, 230});
    EXPECT_EQ(menu.takeReports().back().value, 30);
    menu.up();
    // The drag itself accounts for 30, so a position beyond 60 shows that the wheel ran on by more
    // than that after the finger had left.
    menu.step(0.2f);
    EXPECT_GT(wheel->getPosition(), 60);
}

TEST(WidgetKinds, ASecondFingerDoesNotDisturbADrag) {
    Menu menu;
    menu.widgets.setMultiTouch(true);
    auto* window = menu.add<Widget_ScrollableGroup>(1, {200, 640}, {300, 400});
    window->setContentWidget(menu.add<Widget_Group>(2, {200, 640}, {300, 1000}));
    auto* wheel = menu.add<Widget_SlideWheel>(3, {500, 640}, {100, 400});
    for (const float x : {200.f, 500.f}) {
        // Lets one loop check both widgets: x tells which of them is under the finger, the window
        // at 200 or the wheel at 500.
        const auto position = [&] { return x < 300 ? window->getOffset().y : wheel->getPosition(); };
        menu.down({x, 600});
        menu.move({x, 650});   // the drag begins
        // Read only once the drag is under way, so that whatever the start of a drag does to the
        // position stays out of the sum. From here finger 0 goes from 650 to 680, which makes 30.
        // Finger 1 moves by 100 and is lifted in between; any share of its way would show in the
        // result.
        const float start = position();
        menu.widgets.touchDown(1, {x, 700});
        menu.move({x, 660});
        menu.widgets.touchMoved(1, {x, 800}, {x, 700});
        menu.move({x, 670});
        menu.widgets.touchUp(1, {x, 800});
        menu.move({x, 680});
        EXPECT_EQ(position() - start, 30);
        menu.up();
    }
}

// A finger moves to the left at a steady speed and is lifted. `framesASecond` and `reportsASecond` are the
// rates of the screen and of the touch panel.
void flick(Menu& menu, float seconds, float speed, float framesASecond, float reportsASecond) {
    Vector2 finger = kMiddle;
    menu.widgets.touchDown(0, finger);
    // The first report comes 0.4 of a period after the touch, so reports and frames don't start in
    // step with each other.
    float nextReport = 0.4f / reportsASecond;
    for (float time = 0; time < seconds; time += 1 / framesASecond) {
        // Hands over all reports that fell due up to this frame, then lets the widgets update. A
        // fast panel sends several in one frame, while a slow one leaves some frames without any.
        // At 20 frames and 1000 reports a second, about 50 come together.
        for (; nextReport <= time; nextReport += 1 / reportsASecond) {
            const Vector2 place = kMiddle - Vector2(speed * nextReport, 0);
            // The exchange passes the last reported place as the previous one and stores the new
            // one in the same go, so the moves join up without gaps.
            menu.widgets.touchMoved(0, place, std::exchange(finger, place));
        }
        menu.widgets.update(1 / framesASecond);
    }
    // The finger is lifted where it was last reported, not where it would be by now. The widget
    // thus has to find the speed from the moves alone.
    menu.widgets.touchUp(0, finger);
}

TEST(WidgetKinds, AFlickGoesEquallyFarOnAnyScreenAndTouchPanel) {
    for (const float framesASecond : {20.f, 60.f, 144.f, 240.f})
        for (const float reportsASecond : {60.f, 120.f, 1000.f})
            for (int phase = 0; phase < 8; ++phase) {   // changes when the last report comes within its frame
                Menu menu;
                auto* window = menu.add<Widget_ScrollableGroup>(1, kMiddle, {700, 400});
                // Centred, this content has (7000 - 700) / 2 = 3150 hidden on either side. The
                // drag covers at most about 250 and the glide about as much, so no end can cut the
                // way short.
                window->setContentWidget(menu.add<Widget_Group>(2, kMiddle, {7000, 400}));
                flick(menu, 0.15f + 0.002f * float(phase), 1500, framesASecond, reportsASecond);
                // Taken after the finger has left, so only the glide is measured. The length of
                // the drag, which differs with the phase, has no part in it.
                const float before = window->getOffset().x;
                for (float time = 0; time < 3; time += 1 / framesASecond)
                    menu.widgets.update(1 / framesASecond);
                EXPECT_NEAR(before - window->getOffset().x, 237, 60)
                    << framesASecond << " frames, " << reportsASecond << " reports a second";
            }
}

TEST(WidgetKinds, NumberSpinnerWrapsAndSettlesOnANumber) {
    Menu menu;
    auto* spinner = menu.add<Widget_NumberSpinner>(1, kMiddle, {100, 210});   // rows of 30
    EXPECT_EQ(spinner->getValue(), -1);
    menu.down(kMiddle);
    // The wheel starts out at 0, though its value is -1 until it is turned. 40 upwards is one
    // whole row of 30 and gives 1. The next move ends 30 below the first touch, one row the other
    // way, and wraps from 0 to 99.
    menu.move(kMiddle - Vector2(0, 40));   // past more than one row in a frame
    EXPECT_EQ(menu.takeReports().back().number, 1);
    menu.move(kMiddle + Vector2(0, 30));
    EXPECT_EQ(menu.takeReports().back().number, 99);
    menu.up();
    menu.step(4);
    const int settled = spinner->getValue();
    menu.takeReports();
    menu.step(1);
    EXPECT_EQ(spinner->getValue(), settled);
    EXPECT_TRUE(menu.reports.empty());
}

TEST(WidgetKinds, IconListScrollsAndChooses) {
    Menu menu;
    auto* list = menu.add<Widget_IconList>(1, {100, 100}, {0, 0});
    list->setLayout({50, 50}, 2, 110, 5, 0);   // two columns, two rows to be seen
    for (int value = 10; value < 18; ++value)
        list->addIcon(nullptr, value);
    // Icons fill the rows from left to right, so the second column of the first row holds the
    // second value, 11.
    menu.tap({125, 75});
    ASSERT_EQ(menu.reports.size(), 1u);
    EXPECT_EQ(menu.takeReports()[0].number, 11);

    menu.down({75, 125});
    menu.move({75, 75});
    menu.up();
    EXPECT_TRUE(menu.reports.empty());   // a drag selects nothing
    EXPECT_LT(list->getScrollOffset(), -50);
    menu.step(3);
    // Eight icons in two columns make four rows. Two are in view, so two rows of 50 can be
    // scrolled away, and the list must stop exactly there.
    EXPECT_EQ(list->getScrollOffset(), -100);   // the last row, after a flick

    // A tap, then another finger beside the icons in the same frame.
    menu.down({75, 75});
    menu.widgets.touchUp(0, {75, 75});
    menu.widgets.touchDown(0, {52, 52});
    menu.step();
    // With two rows of two scrolled away, the icon at (75, 75) is 10 + 2 * 2 = 14. The tap was
    // already complete when the second finger came down, so that finger must not replace or cancel
    // it.
    EXPECT_EQ(menu.takeReports().at(0).number, 14);
}

TEST(WidgetKinds, ScrollableGroupDistinguishesTapsFromDrags) {
    Menu menu;
    auto* window = menu.add<Widget_ScrollableGroup>(1, kMiddle, {300, 400});
    auto* content = menu.add<Widget_Group>(2, kMiddle, {300, 1000});
    auto* button = menu.widgets.addWidget(
        std::make_unique<Widget_PushButton>(3, Vector2(0, -450), Vector2(200, 80)), 1, *content);
    window->setScrollScale({0, 1});
    window->setContentWidget(content);
    // The content is 600 taller than the window, so -1 moves it down by half of that, to a centre
    // of 940. The button lies 450 above the centre, at 490.
    window->setScrollPosition({0, -1});
    EXPECT_EQ(button->getWorldPosition2D(), Vector2(360, 490));   // the upper end is seen

    const auto tapAfter = [&](float way) {
        // Asked anew for each call, because a drag moves the content and the button with it.
        const Vector2 at = button->getWorldPosition2D();
        menu.down(at);
        menu.move(at - Vector2(0, way));
        menu.up();
        return menu.takeReports().size();
    };
    EXPECT_EQ(tapAfter(window->dragThreshold - 1), 1u);
    EXPECT_EQ(tapAfter(window->dragThreshold + 1), 0u);
    EXPECT_EQ(tapAfter(window->dragThreshold - 1), 1u);   // the distance is measured anew for each finger

    // A finger stops the gliding content, and can tap a button there at once.
    menu.down({360, 700});
    menu.move({360, 675});
    menu.move({360, 665});
    menu.up();
    const float gliding = window->getOffset().y;
    menu.step();
    EXPECT_LT(window->getOffset().y, gliding - 5);
    // Read after the step, while the content still glides. The touch has to hold the button at
    // this very place for 0.15 seconds, and lifting the finger must count as a tap, not as the end
    // of a drag.
    const Vector2 place = button->getWorldPosition2D();
    menu.down(place);
    menu.step(0.15f);
    EXPECT_EQ(button->getWorldPosition2D(), place);
    menu.up();
    EXPECT_EQ(menu.takeReports().size(), 1u);
    window->setScrollPosition({0, -1});

    window->setOverscroll(100);
    menu.down({360, 450});
    // The finger goes down by 360 in all. Beyond the end at 300 even half of that would exceed the
    // overscroll of 100, so the offset stays at 300 + 100 = 400. Once let go, it returns to 300.
    for (int i = 1; i < 10; ++i)
        menu.move({360, 450.f + 40 * float(i)});
    EXPECT_EQ(window->getOffset().y, 400);   // at half the finger's speed, and no further
    menu.up();
    menu.step(2);
    EXPECT_EQ(window->getOffset(), Vector2(0, 300));
    EXPECT_EQ(content->getLocalPosition2D().x, 0);

    // Three runs of 0.5 seconds after a wait of 0.25: down to -300 at 0.75, back to 300 at 1.25,
    // and to -300 again at 1.75. The last step goes past this time and shows that no fourth run
    // follows.
    window->startRepeatingScroll({0, -1}, {0, 1}, 3, 0.5f, 0.25f);
    menu.step(0.25f + 0.5f);
    EXPECT_NEAR(window->getOffset().y, -300, 1);
    menu.step(0.5f);
    EXPECT_NEAR(window->getOffset().y, 300, 1);
    menu.step(1);
    EXPECT_EQ(window->getOffset().y, -300);

    // The window must let go of content that is removed on its own; otherwise it would keep a
    // pointer to a widget that is gone.
    menu.widgets.removeWidget(content);
    menu.step();
    EXPECT_EQ(window->getContentWidget(), nullptr);
}

TEST(WidgetKinds, AMouseWheelScrollsToTheEndAndNoFurther) {
    Menu menu;
    for (const bool isWide : {false, true}) {
        auto* window = menu.add<Widget_ScrollableGroup>(1, kMiddle, {300, 400});
        window->setScrollScale({float(isWide), float(!isWide)});
        EXPECT_FALSE(window->turnWheel(-1)) << "nothing is hidden";
        window->setContentWidget(menu.add<Widget_Group>(2, kMiddle, {isWide ? 1000.f : 300, 1000}));
        window->setScrollPosition({-1, -1});
        const Vector2 start = window->getOffset();
        EXPECT_TRUE(window->turnWheel(-1));
        menu.step(1);
        // The measure for the following turns. Three notches have to fit into the hidden part, 600
        // when tall and 700 when wide, or the end would cut the sum short.
        const float notch = distance(window->getOffset(), start);
        EXPECT_GT(notch, 50);
        EXPECT_TRUE(window->turnWheel(-1) && window->turnWheel(-1));
        menu.step(1);
        EXPECT_NEAR(distance(window->getOffset(), start), 3 * notch, 1) << "quick notches add up";
        // Checked in each frame and not just at the end, as running past the end and springing
        // back would give the same final offset. The limits are half of what is hidden: 350
        // across, 300 down.
        for (int i = 0; i < 60; ++i) {
            window->turnWheel(-1);
            menu.step();
            EXPECT_GE(isWide ? window->getOffset().x : window->getOffset().y, isWide ? -350 : -300);
        }
        menu.step(1);
        EXPECT_EQ(window->getOffset(), -start);

        window->startEasedScroll({0, 0}, {-1, -1}, 0.5f);
        EXPECT_FALSE(window->turnWheel(-1)) << "the game itself is scrolling";
        menu.widgets.removeWidget(window);
    }

    auto* spinner = menu.add<Widget_NumberSpinner>(1, kMiddle, {100, 210});
    for (int i = 0; i < 7; ++i) {
        spinner->turnWheel(-1);
        menu.step(0.1f);
    }
    EXPECT_EQ(spinner->getValue(), 7);
}

TEST(WidgetKinds, ScrollableSetTurnsPages) {
    Menu menu;
    auto* set = menu.add<Widget_ScrollableSet>(1, kMiddle, {400, 300});
    auto* slider = menu.add<Widget_Slider>(2, {360, 900}, {300, 40});
    set->setSpacing(100);
    set->setIndicator(slider);
    for (int id = 10; id < 13; ++id)
        set->addEntry(*menu.widgets.addWidget(
            std::make_unique<Widget_Group>(id, Vector2(0, 7), Vector2(80, 80)), 0, *set));
    menu.down(kMiddle);
    menu.move(kMiddle - Vector2(10, 0));
    menu.move(kMiddle - Vector2(30, 0));
    menu.up();
    menu.step(2);
    EXPECT_EQ(set->getIndex(), 1);   // a short flick is enough
    // Turning pages sets an entry's x only; the 7 it was given as y has to survive. The indicator
    // shows 1 of the 2 steps between three entries, which is 0.5.
    EXPECT_EQ(menu.widgets.getWidget(11)->getLocalPosition2D(), Vector2(0, 7));
    EXPECT_NEAR(slider->getValue(), 0.5f, 0.001f);

    // The index is limited to the last entry, 2, and 0.5 is a wait before the scroll: after 0.1
    // seconds nothing has moved yet.
    set->scrollToIndex(5, 0.5f);   // there are three
    menu.step(0.1f);
    EXPECT_EQ(set->getOffset(), -100);
    menu.step(0.7f);
    EXPECT_EQ(set->getIndex(), 2);
    EXPECT_EQ(set->getOffset(), -200);

    // The indicator works both ways: it follows the set, and a touch on it turns the pages. It
    // spans 210 to 510, so 220 stands for the first entry.
    menu.tap({220, 900});   // the left end of the indicator
    menu.step(2);
    EXPECT_EQ(set->getIndex(), 0);
}

TEST(WidgetKinds, ScrollableCameraGlidesBetweenItsEndsAndPlaysScrolls) {
    Menu menu;
    Camera camera({}, {720, 1280});
    auto* scroll = menu.add<Widget_ScrollableCamera>(1, kMiddle, {720, 1280});
    auto* follower = menu.add<Widget_Group>(2, {100, 50}, {10, 10});
    Widget_Group bounds(3, {}, {1000, 10});
    scroll->setCamera(&camera);
    scroll->setBoundsFromWidget(true, bounds);
    scroll->addFollowerWidget(*follower);

    // With true the offset may lie past the end; with false it is brought back into the range,
    // here from 60 to 0. A finger may pull past the end as well, and the camera glides back when
    // it is let go.
    scroll->setOffset(true, 60);
    scroll->setOffset(false, scroll->getOffset());
    EXPECT_EQ(scroll->getOffset(), 0);
    menu.down({});
    menu.move({60, 0});
    EXPECT_EQ(scroll->getOffset(), 60);
    menu.up();
    menu.step(0.25f);
    EXPECT_EQ(scroll->getOffset(), 0);
    EXPECT_TRUE(scroll->isIdle());

    EXPECT_TRUE(scroll->startScroll(2, false, Scroller::kEaseOut, 0, -500, 1, 0));
    menu.step(0.5f);
    // Easing out is cubic: halfway through the time, 1 - 0.5³ = 0.875 of the 500 is done, which is
    // 437.5.
    EXPECT_NEAR(scroll->getOffset(), -437.5f, 0.1f);
    menu.step(0.5f);
    EXPECT_NEAR(scroll->getOffset(), -500, 0.1f);
    // The camera moves against the offset, so -500 puts it at 500. The follower keeps its distance
    // to the camera and goes from 100 to 600. The second of the two runs then leads back to 0.
    EXPECT_NEAR(camera.getPosition().x, 500, 0.1f);
    EXPECT_NEAR(follower->getLocalPosition2D().x, 600, 0.1f);
    menu.step(1.1f);
    EXPECT_NEAR(scroll->getOffset(), 0, 0.1f);
    EXPECT_TRUE(scroll->isIdle());
    // The target lies beyond the end at -1000. The call returns false, yet the scroll is played
    // and stops at the end.
    EXPECT_FALSE(scroll->startScroll(1, false, Scroller::kLinear, 0, -2000, 1, 0));
    menu.step(2);
    EXPECT_EQ(scroll->getOffset(), -1000);
}

TEST(WidgetKinds, ScrollableCameraSnapsFromPageToPage) {
    Menu menu;
    auto* scroll = menu.add<Widget_ScrollableCamera>(1, kMiddle, {720, 1280});
    for (int page = 0; page < 3; ++page)
        scroll->addPage(*menu.add<Widget_Group>(10 + page, {720.f * float(page), 0}, {720, 1280}));
    // `rest` is the time the finger lies still before it is lifted. It takes the speed out of the
    // drag, so that only the distance decides: 100 is less than half a page of 720 and falls back,
    // 500 is more and goes on.
    const auto drag = [&](float way, float rest) {
        menu.down(kMiddle);
        menu.move(kMiddle + Vector2(way * 0.5f, 0));
        menu.move(kMiddle + Vector2(way, 0));
        menu.step(rest);
        menu.up();
        menu.step(2);
        return scroll->getOffset();
    };
    EXPECT_EQ(drag(-100, 0), -720);      // a flick turns the page
    EXPECT_EQ(drag(-100, 0.5f), -720);   // a short drag that rests doesn't
    EXPECT_EQ(drag(-500, 0.5f), -1440);
    EXPECT_EQ(drag(-500, 0), -1440);   // the last one
    EXPECT_EQ(scroll->getPageIndex(), 2);

    scroll->goToPage(0, 1);
    menu.widgets.addWidget(scroll->clone(2));   // the clone has no pages
    menu.step(1.1f);
    EXPECT_EQ(scroll->getPageIndex(), 0);
}

TEST(WidgetKinds, CanvasesReportGestures) {
    Menu menu;
    menu.widgets.setMultiTouch(true);
    auto* field = menu.add<Widget_Canvas>(1, kMiddle, {720, 1000});
    menu.tap(kMiddle);
    menu.step(0.1f);
    auto reports = menu.takeReports();
    ASSERT_EQ(reports.size(), 2u);
    EXPECT_EQ(reports[0].gesture, Widget_Canvas::kDown);
    EXPECT_EQ(reports[1].gesture, Widget_Canvas::kReleased);

    menu.widgets.touchDown(0, kMiddle);   // a tap between two frames counts, too
    menu.widgets.touchUp(0, kMiddle);
    menu.step(0.1f);
    EXPECT_EQ(menu.takeReports().size(), 2u);

    menu.down(kMiddle);
    // The field begins at y = 140, so the finger is now well outside, but it belongs to the field
    // until it is lifted and is still followed.
    menu.move({360, 5});   // beyond its edge
    EXPECT_EQ(field->getFingers().at(0).position, Vector2(360, 5));
    EXPECT_EQ(field->getFingers().at(0).previous, kMiddle);
    menu.widgets.touchDown(1, {100, 700});
    menu.step();
    menu.widgets.touchMoved(1, {120, 700}, {100, 700});
    menu.step();
    EXPECT_EQ(menu.reports.back().gesture, Widget_Canvas::kTwoFingers);
    menu.up();
    EXPECT_EQ(menu.reports.back().gesture, Widget_Canvas::kLetGo);
    EXPECT_EQ(menu.reports.back().number, 1);
}

TEST(WidgetKinds, PicturesMoveEquallyFastAtAnyFrameRate) {
    for (const int framesASecond : {30, 60, 144}) {
        Menu menu;
        auto* water = menu.add<Widget_Label>(1, kMiddle, {100, 100});
        water->setTileAnimation({0, 0.012f});
        for (int i = 0; i < framesASecond; ++i)
            menu.widgets.update(1.f / float(framesASecond));
        // The speed is meant for a sixtieth of a second: 60 times 0.012 is 0.72 in one second. At
        // 30 frames a second each update therefore has to move the picture by 0.024.
        EXPECT_NEAR(water->tileOffset.y, 0.72f, 0.001f) << framesASecond;
    }
}

TEST(WidgetKinds, TheOthersReportWhatTheyShow) {
    Menu menu;
    auto* bar = menu.add<Widget_ProgressBar>(1, {100, 100}, {100, 20});
    // Values are limited to 0 to 1. The last pair repeats the one before, because setting the same
    // value again must be reported, too.
    for (const auto& [given, kept] : {std::pair(1.5f, 1.f), {-2.f, 0.f}, {0.5f, 0.5f}, {0.5f, 0.5f}}) {
        bar->setValue(given);
        menu.step(0.1f);
        ASSERT_EQ(menu.reports.size(), 1u);
        EXPECT_EQ(menu.takeReports()[0].value, kept);
    }

    auto* score = menu.add<Widget_ScoreCounter>(2, {300, 100}, {100, 40});
    score->rollTo(307);
    menu.step(0.1f);
    EXPECT_EQ(score->getShownText().size(), 3u);
    EXPECT_TRUE(score->isRolling());
    menu.step(4);
    EXPECT_EQ(score->getShownText(), "307");
    EXPECT_FALSE(score->isRolling());
    menu.tap({300, 100});
    EXPECT_TRUE(menu.takeReports().at(0).flag);
    score->setValue(0);
    // 500 at 1000 a second takes 0.5 seconds, so the counter still rolls after 0.4 and has stopped
    // after 0.6.
    score->countTo(500, 1000);   // the digits roll, as on a water meter
    menu.step(0.4f);
    EXPECT_TRUE(score->isRolling());
    menu.step(0.2f);
    EXPECT_FALSE(score->isRolling());
    EXPECT_EQ(score->getShownText(), "500");

    auto* colors = menu.add<Widget_ColorPicker>(3, {100, 300}, {160, 80});
    menu.tap({30, 270});
    EXPECT_EQ(menu.takeReports().at(0).number, 0);
    EXPECT_EQ(colors->getColor(), Color(255, 0, 0));

    menu.add<Widget_ClassicControls>(4, {500, 500}, {200, 200});
    // The stick reaches 100 from its centre, so 50 to the right gives 0.5. At 400 it is held at 1,
    // and letting go reports 0, without which a game would keep on steering.
    menu.down({550, 500});
    EXPECT_NEAR(menu.takeReports().at(0).value, 0.5f, 0.001f);
    menu.move({900, 500});
    EXPECT_NEAR(menu.takeReports().at(0).value, 1, 0.001f);
    menu.up();
    EXPECT_EQ(menu.takeReports().at(0).value, 0);
}

}
