/*
 * Tests the scripted actions, first through XML and then directly on a timeline. The Scripts
 * fixture loads snippets into the action player of a WidgetManager, plays triggers by name and
 * advances time in fixed frames; the widgets that end up hidden tell which actions ran and when.
 * The Timeline tests step an ActionTimeline by hand and compare the action units left on its
 * tracks. Since an action takes at least one frame, the expected results depend on the exact
 * number of steps.
 */
#include "engine/actions/ActionTimeline.h"
#include "engine/actions/Action_Callback.h"
#include "engine/actions/Action_Delay.h"
#include "engine/actions/Action_FloatTweenSineOut.h"
#include "engine/actions/Action_MusicFadeIn.h"
#include "engine/actions/Action_WaitForMessage.h"
#include "engine/actions/NamedActionPlayer.h"
#include "engine/files/Xml.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/widgets/Widget_Label.h"

#include <gtest/gtest.h>

#include <string>

using namespace Tessaro;

namespace {

// Widgets 1 to 5, and scripts that hide them.
class Scripts : public testing::Test {
protected:
    Scripts() {
        for (int id = 1; id <= 5; id++)
            widgets.addWidget(std::make_unique<Widget_Label>(id, Vector2(100.0f * id, 0), Vector2(50, 50)));
    }
    // The added root lets a snippet hold several elements side by side. Each call adds to what
    // earlier calls in the same test have defined.
    void read(const std::string& script) {
        const std::string layout = "<Widgets>" + script + "</Widgets>";
        const XMLDocument document(layout.data(), layout.size(), "Widgets");
        for (auto node = document.getRootIterator().getChildIterator(); node; ++node)
            EXPECT_TRUE(widgets.getActions().addElement(node));
    }
    // The widgets that are hidden after the trigger has run, such as "1 5".
    std::string hiddenBy(const std::string& trigger, const PropertyList& variables = {}) {
        // Widgets hidden by an earlier trigger would otherwise be counted again. Triggers that
        // still run are not stopped here.
        for (int id = 1; id <= 5; id++)
            widgets.getWidget(id)->setVisible(true);
        widgets.getActions().play(trigger, variables);
        // These are 2 seconds, so an action that takes longer has not finished when the result is
        // read.
        step(20);
        return hidden();
    }
    std::string hidden() {
        std::string ids;
        for (int id = 1; id <= 5; id++)
            if (!widgets.getWidget(id)->isVisible())
                ids += (ids.empty() ? "" : " ") + std::to_string(id);
        return ids;
    }
    void step(int frames, float dt = 0.1f) {
        for (int i = 0; i < frames; i++)
            widgets.update(dt);
    }

    WidgetManager widgets;
};

// The variable comes from the loop around this action or, outside a loop, from the caller of
// play().
const char* const kHide = R"(<Action type="WidgetInvisibleByDelay" widget="@widget"/>)";

}

TEST_F(Scripts, ChooseTheirWidgets) {
    // Loops pass over a widget that isn't included, so 1 to 5 in steps of 2 hides 1 and 5. The
    // rows of the group "cards" are widget 2 with picture 3, and widget 4 with picture 5. The
    // first row drops out because of its picture, unless requireWidgets names only @widget.
    widgets.getWidget(3)->setIncluded(false);
    // A loop sets "widget" just for its body: the second case hides 1 and 2, then the caller's 4.
    // "True" counts as true, while "yes" and a missing variable don't. A variable's value isn't
    // looked up again, so "@widget" inside "indirect" hides nothing. A step of 0 hides nothing
    // either.
    const struct {
        const char* script;
        const char* hidden;
        PropertyList variables = {};
    } cases[] = {
        {R"(<ForEachWidget from="1" to="5" step="2">%</ForEachWidget>)", "1 5"},
        {R"(<foreachwidget from="1" to="2">%</foreachwidget>%)", "1 2 4", {{"widget", 4}}},
        {R"(<ForEachWidget from="3" to="1">%</ForEachWidget>)", ""},
        {R"(<ForEachWidget from="1" to="5" step="0">%</ForEachWidget>)", ""},
        {R"(<IfTrue condition="@x">%</IfTrue>)", "2", {{"widget", 2}, {"x", "True"}}},
        {R"(<IfTrue condition="@x">%</IfTrue>)", "", {{"widget", 2}, {"x", "yes"}}},
        {R"(<IfTrue condition="@x">%</IfTrue><IfFalse condition="@x">%</IfFalse>)", "2", {{"widget", 2}}},
        {R"(<IfIncluded widget="3">%</IfIncluded>)", "", {{"widget", 2}}},
        {R"(<IfIncluded widget="1">%</IfIncluded>)", "2", {{"widget", 2}}},
        {R"(<Action widget="1"/><Action type="WidgetInvisibleByDelay" widget="9"/>)", ""},
        {R"(<Action type="Delay" delayTime="-1"/>%)", "2", {{"widget", 2}}},
        {R"(<Action type="WidgetInvisibleByDelay" widget="@indirect"/>)",
         "",
         {{"indirect", "@widget"}, {"widget", 1}}},
        {R"(<ForEachWidgetIn grouping="cards">%</ForEachWidgetIn>)", "4"},
        {R"(<ForEachWidgetIn grouping="cards" requireWidgets="@widget">%</ForEachWidgetIn>)", "2 4"},
        {R"(<ForEachWidgetIn grouping="none">%</ForEachWidgetIn>)", ""},
    };
    read(R"(<WidgetGrouping name="cards" from="2" to="5" step="2">
              <Each name="picture" offset="1"/><Each name="widget" offset="0"/></WidgetGrouping>)");
    int number = 0;
    for (const auto& test : cases) {
        std::string script = test.script;
        // The replacement contains no % itself, so the loop ends.
        for (std::size_t at; (at = script.find('%')) != std::string::npos;)
            script.replace(at, 1, kHide);
        // Each case needs its own name, because triggers that share a name all run together.
        const std::string name = "case" + std::to_string(number++);
        read("<Trigger name=\"" + name + "\">" + script + "</Trigger>");
        EXPECT_EQ(hiddenBy(name, test.variables), test.hidden) << test.script;
    }
}

TEST_F(Scripts, PerformEveryStepThatFits) {
    // With go="true" the first S hides 1 and the second hides 2; the third is left out because
    // there is no widget 9. Without "go" the second is left out too. The first S also performs S
    // from within itself, which must not change the result.
    read(R"(<Step name="S"><Action type="WidgetInvisibleByDelay" widget="1"/><PerformStep name="S"/></Step>
            <Step name="S" mustBeTrue="@go"><Action type="WidgetInvisibleByDelay" widget="@which"/></Step>
            <Step name="S" requireWidgets="1,9"><Action type="WidgetInvisibleByDelay" widget="3"/></Step>
            <Trigger name="both"><PerformStep name="S" go="true" which="2"/></Trigger>
            <Trigger name="one"><PerformStep name="S" which="2"/></Trigger>)");
    EXPECT_EQ(hiddenBy("both"), "1 2");
    EXPECT_EQ(hiddenBy("one"), "1");
}

TEST_F(Scripts, RunInOrderSideBySideAndQueued) {
    read(R"(<Trigger name="T"><Action type="Delay" delayTime="0.1"/><Action type="Delay" delayTime="0.1"/>
              <Action type="WidgetInvisibleByDelay" widget="1"/></Trigger>
            <Trigger name="T"><Background><Action type="Delay" delayTime="0.35"/>
              <Action type="WidgetInvisibleByDelay" widget="3"/></Background>
              <Action type="WidgetInvisibleByDelay" widget="2"/></Trigger>
            <Trigger name="after"><Action type="WidgetInvisibleByDelay" widget="4"/></Trigger>)");
    NamedActionPlayer& player = widgets.getActions();
    player.play("T");
    // Queued, it waits for both triggers named T, including the background part. Otherwise widget
    // 4 would be hidden in the first frame.
    player.play("after", {}, NamedActionPlayer::kQueued);
    // One entry for each frame of 0.1 seconds. The two delays take frames 1 and 2, so widget 1
    // follows in frame 3. The delay of 0.35 ends in frame 4, at 0.4, so widget 3 follows in frame
    // 5 and the queued trigger in frame 6.
    const char* const hiddenAfter[] = {"2", "2", "1 2", "1 2", "1 2 3", "1 2 3 4"};
    for (const char* expected : hiddenAfter) {
        step(1);
        EXPECT_EQ(hidden(), expected);
    }
    EXPECT_FALSE(player.isRunning("T"));
}

TEST_F(Scripts, LoopUntilTheyAreStopped) {
    read(R"(<Trigger name="loop"><Loop><Action type="Delay" delayTime="0.3"/></Loop>
              <Action type="WidgetInvisibleByDelay" widget="1"/></Trigger>
            <Trigger name="stop"><StopTrigger name="loop" waitForLoop="@wait"/></Trigger>)");
    for (bool wait : {true, false}) {
        widgets.getWidget(1)->setVisible(true);
        widgets.getActions().play("loop");
        // A pass of 0.3 seconds needs three frames of 0.125, because two reach only 0.25.
        step(3, 0.125f);   // the end of the first pass
        EXPECT_FALSE(widgets.getActions().isRunning("loop"))
            << "a trigger that only loops counts as finished";
        widgets.getActions().play("stop", {{"wait", wait}});
        // With waitForLoop the trigger goes on only after the current pass, so widget 1 is still
        // visible here. Without it the loop is left in the middle of the pass.
        step(3, 0.125f);
        EXPECT_EQ(hidden(), wait ? "" : "1") << "its second pass isn't over";
        step(2, 0.125f);
        EXPECT_EQ(hidden(), "1");
    }
}

TEST_F(Scripts, StopAllLoopsOfATriggerAndWaitForNoBackground) {
    read(R"(<Trigger name="loops"><Loop><Action type="Delay" delayTime="0.3"/></Loop>
              <Loop><Action type="WidgetInvisibleByDelay" widget="1"/></Loop>
              <Action type="WidgetInvisibleByDelay" widget="2"/></Trigger>
            <Trigger name="stop"><StopTrigger name="loops"/></Trigger>
            <Trigger name="background"><Concurrent>
                <Background><Action type="Delay" delayTime="9"/></Background>
                <Background><Action type="Delay" delayTime="9"/></Background></Concurrent>
              <Action type="WidgetInvisibleByDelay" widget="3"/></Trigger>)");
    widgets.getActions().play("loops");
    step(2);
    // The stop also covers the loop that is still to come. It is skipped without a single pass, so
    // widget 1 stays visible and the trigger goes on to widget 2.
    EXPECT_EQ(hiddenBy("stop"), "2") << "the second loop never began";
    // The background delays take 9 seconds and hiddenBy() runs for 2, so widget 3 is hidden only
    // if nothing waits for them.
    EXPECT_EQ(hiddenBy("background"), "3");
}

TEST_F(Scripts, InterruptAndOutliveTheirWidgets) {
    read(R"(<Trigger name="long" canBeInterrupted="true"><Action type="Delay" delayTime="1"/>
              <Action type="WidgetInvisibleByDelay" widget="1"/></Trigger>
            <Trigger name="now" canInterrupt="yes"><Action type="Delay" delayTime="1"/></Trigger>
            <Trigger name="move"><Action type="NodeLerpOut" widget="2" offset="100 0" timeToLerp="1"/></Trigger>
            <Trigger name="clear"><Action type="WidgetFadeOut" widget="3" duration="1"/></Trigger>)");
    widgets.getActions().play("long");
    step(2);
    widgets.getActions().play("now");
    // Checked before the next step: play() itself ends the interrupted trigger.
    EXPECT_FALSE(widgets.getActions().isRunning("long"));
    widgets.getActions().play("move");
    step(2);
    widgets.removeWidget(widgets.getWidget(2));
    step(2);
    // Only 0.4 of the movement's 1 second have passed, so it ended because its widget is gone.
    EXPECT_FALSE(widgets.getActions().isRunning("move"));
    widgets.getActions().play("clear");
    widgets.deleteAllWidgets();
    EXPECT_FALSE(widgets.getActions().isRunning("clear"));
    // Nothing is compared after these frames; they only have to run without the deleted widgets.
    step(2);
}

TEST(Timeline, RunsOneActionAFrameOnEachTrack) {
    ActionTimeline timeline(2);
    std::string log;
    for (int i = 0; i < 3; i++)
        timeline.add<Action_Delay>(0, 0.0f);
    timeline.add<Action_DelayedCallback>(1, 0.2f, [&] {
        log += "called ";
        timeline.add<Action_Callback>(1, [&] { log += "again"; });
    });
    // The units left on each track after each frame. Delays of zero still take a frame each. The
    // delayed callback counts as two units, the delay and the call: the delay ends in frame 2, the
    // call in frame 3 adds one more action, and that runs in frame 4.
    const int units[][2] = {{2, 2}, {1, 1}, {0, 1}, {0, 0}};
    for (const auto& expected : units) {
        timeline.step(0.1f);
        EXPECT_EQ(timeline.getActionUnitsForTrack(0), expected[0]);
        EXPECT_EQ(timeline.getActionUnitsForTrack(1), expected[1]);
    }
    EXPECT_EQ(log, "called again");

    timeline.add<Action_DelayedCallback>(0, 0.1f, [&] { log = "too late"; });
    timeline.step(0.05f);
    // Only half of the 0.1 seconds has passed, so the callback is dropped before it is due.
    timeline.clearAllTracks();
    timeline.step(1);
    EXPECT_EQ(log, "called again");
}

TEST(Timeline, IgnoresMessagesThatComeBeforeItsTurn) {
    ActionTimeline timeline(1);
    timeline.add<Action_WaitForMessage>(0, 1222);
    // The action has not had its first step and isn't listening yet, so this message doesn't
    // count.
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, 1222);
    timeline.step(0.1f);
    timeline.step(0.1f);
    EXPECT_EQ(timeline.getActionUnitsForTrack(0), 1);
    // By now the action has had its turn, so the same message ends it with the next step.
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, 1222);
    timeline.step(0.1f);
    EXPECT_EQ(timeline.getActionUnitsForTrack(0), 0);
}

TEST(Timeline, FadesTheMusicInAndTweensNumbers) {
    ActionTimeline timeline(2);
    float number = 10;
    timeline.add<Action_MusicFadeIn>(0, 0.5f, 1.8f);
    timeline.add<Action_FloatTweenSineOut>(1, number, 20.0f, 1.8f);
    // Half of 1.8 seconds. The volume rises evenly, to half of 0.5, while the number follows a
    // sine: sin(45°) is 0.70711, which gives about 17.07.
    timeline.step(0.9f);
    EXPECT_FLOAT_EQ(SoundManager::getInstancePtr()->getMusicVolume(), 0.25f);
    EXPECT_NEAR(number, 10 + 10 * 0.70711f, 0.001f);
    // This goes past the end, to 1.9 seconds, and both values must stop exactly at their targets.
    timeline.step(1);
    EXPECT_FLOAT_EQ(SoundManager::getInstancePtr()->getMusicVolume(), 0.5f);
    EXPECT_EQ(number, 20);
    EXPECT_EQ(timeline.getActionUnitsForTrack(0) + timeline.getActionUnitsForTrack(1), 0);
}
