// Checks what each scripted action does to its widget: at the start, half way, and at the end.

#include "engine/actions/NamedActionPlayer.h"
#include "engine/files/FileManager.h"
#include "engine/files/Xml.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/actions/Action_NodeScaleTo.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "tests/Hush.h"
#include "tests/TestCanvas.h"
#include "tests/scene/GameFiles.h"

#include <gtest/gtest.h>

#include <cmath>
#include <sstream>
#include <string>

using namespace Tessaro;

namespace {

// Runs actions on labels the way a game script does: play() wraps the script in a trigger and
// starts it, a test steps time with widgets.update(), and look() tells how label 1 differs from
// its usual state. That state, position 100 0 and layer 5, is set here and repeated in look(), so
// both must change together.
class ScriptedActions : public testing::Test {
protected:
    TestCanvas canvas;   // the error texture needs OpenGL, and later tests use it, too
    ScriptedActions() {
        for (int id : {1, 2})
            widgets.addWidget(std::make_unique<Widget_Label>(id, Vector2(100, 0), Vector2(50, 50)));
        widget().setAuthoredPosition({100, 0});
        widget().setLayer(5);
    }
    Widget_Label& widget() { return *widgets.getWidget<Widget_Label>(1); }

    // Adds a trigger with this script and plays it.
    void play(const std::string& name, const std::string& script) {
        const std::string layout =
            "<Widgets><Trigger name=\"" + name + "\">" + script + "</Trigger></Widgets>";
        const XMLDocument document(layout.data(), layout.size(), "Widgets");
        EXPECT_TRUE(widgets.getActions().addElement(document.getRootIterator().getChildIterator()));
        widgets.getActions().play(name);
    }
    bool isRunning(const std::string& name) { return widgets.getActions().isRunning(name); }

    // The widget's changes, such as "at 150 20 scale 2 2 hidden ".
    std::string look() {
        std::ostringstream text;
        // Reports a value if it is more than 0.001 away from the usual one, so that small rounding
        // errors from adding up time steps don't show. Opacity and layer travel as the x of a
        // vector, which is why half opacity reads "opacity 0.5 0 ".
        const auto tell = [&](const char* what, Vector2 value, Vector2 usual) {
            if ((value - usual).length() > 0.001f)
                text << what << ' ' << std::round(value.x * 100) / 100 << ' '
                     << std::round(value.y * 100) / 100 << ' ';
        };
        tell("at", widget().getLocalPosition2D(), {100, 0});
        tell("scale", widget().getLocalScale2D(), {1, 1});
        tell("opacity", {widget().getOpacity(), 0}, {1, 0});
        tell("shaken", widget().getDrawOffset(), {});
        tell("layer", {float(widget().getLayer()), 0}, {5, 0});
        text << (widget().isVisible() ? "" : "hidden ") << widget().getText()
             << (widget().hasTexture(0) ? "picture" : "");
        return text.str();
    }

    const Hush hush;   // missing pictures are logged
    WidgetManager widgets;
};

}

TEST_F(ScriptedActions, ChangeTheirWidgetOverTime) {
    // The curve falls from 1 to 0.5 half way and returns to 1, so the actions that follow it end
    // where they began.
    gameFile("dip.xml", R"(<Curve type="linear"><Keys><Key position="0" value="1"/>
        <Key position="0.5" value="0.5"/><Key position="1" value="1"/></Keys></Curve>)");
    const struct {
        // A piece of XML that starts inside the quotes of type and stops before the last closing
        // quote; the loop adds both ends.
        const char* action;
        // The half-way values tell the easings apart: an offset of 100 is down to 25 by default,
        // since 0.5 squared is 0.25, and to 50 if linear, less 8 for the arc, which gives 42. With
        // the curve at 0.5 and a multiplier of 0.5, the scale moves by 0.25 to 0.75 or 1.25.
        const char *before, *half, *end;   // at the start, after half a second and after one second
    } cases[] = {
        {R"(NodeLerpTo" targetPosition="200 40" timeToLerp="1)", "", "at 150 20 ", "at 200 40 "},
        {R"(NodeLerpIn" offset="0 100" timeToLerp="1)", "at 100 100 ", "at 100 25 ", ""},
        {R"(NodeLerpIn" offset="0 100" timeToLerp="1" tweenType="linear" arcHeight="8)", "at 100 100 ",
         "at 100 42 ", ""},
        {R"(NodeLerpOut" offset="0 100" timeToLerp="1)", "", "at 100 25 ", "at 100 100 "},
        {R"(NodeScaleTo" targetScale="2 3" timeToLerp="1)", "", "scale 1.5 2 ", "scale 2 3 "},
        {R"(NodeScaleIn" timeToLerp="1)", "scale 0 0 ", "scale 0.75 0.75 ", ""},
        {R"(NodeScaleIn" timeToLerp="1" from="2 2" tweenType="linear)", "scale 2 2 ", "scale 1.5 1.5 ", ""},
        {R"(NodeScaleOut" timeToLerp="1)", "", "scale 0.75 0.75 ", "scale 0 0 "},
        {R"(NodeScaleByCurve" curve="/scene/dip.xml" multiplier="0.5" duration="1)", "", "scale 0.75 1.25 ",
         ""},
        {R"(NodeScaleByCurveOpposite" curve="/scene/dip.xml" multiplier="0.5" duration="1)", "",
         "scale 1.25 0.75 ", ""},
        {R"(WidgetFadeIn" duration="1)", "opacity 0 0 ", "opacity 0.5 0 ", ""},
        {R"(WidgetFadeOut" duration="1)", "", "opacity 0.5 0 ", "opacity 0 0 hidden "},
        {R"(WidgetFadeByCurve" curve="/scene/dip.xml" duration="1)", "", "opacity 0.5 0 ", ""},
        {R"(WidgetInvisibleByDelay" duration="1)", "", "", "hidden "},
        {R"(WidgetPromoteLayers" numLayers="3)", "layer 8 0 ", "layer 8 0 ", "layer 8 0 "},
        {R"(WidgetDemoteLayers" numLayers="3)", "layer 2 0 ", "layer 2 0 ", "layer 2 0 "},
        {R"(WidgetSetDisplayText" displayText="Hello)", "Hello", "Hello", "Hello"},
        {R"(WidgetSetTexture" texture="/scene/none.png)", "picture", "picture", "picture"},
        {R"(WidgetRumble" duration="1" range="8" numOscillations="2.5)", "", "shaken 4 0 ", ""},
    };
    int number = 0;
    for (const auto& test : cases) {
        // The cases share one widget, so what an earlier action may have changed is put back
        // first.
        widget().setLocalPosition(Vector2(100, 0));
        widget().setLocalScale(Vector2(1, 1));
        widget().setOpacity(1);
        widget().setVisible(true);
        widget().setLayer(5);
        widget().setText("");
        widget().setTexture(0, nullptr);
        const std::string name = std::to_string(number++);
        play(name, std::string(R"(<Action widget="1" type=")") + test.action + R"("/>)");
        const std::string looks[] = {test.before, test.half, test.end};
        // An action that looks the same at the three moments, such as a text change, must be over
        // after the first update. The second comparison catches the rumble and the curves, which
        // end as they began.
        const bool lasts = looks[0] != looks[2] || looks[1] != looks[2];
        for (int moment = 0; moment < 3; moment++) {
            // The first update takes no time and shows the starting look; the two others bring the
            // total to 0.5 and 1 second.
            widgets.update(moment == 0 ? 0 : 0.5f);
            EXPECT_EQ(look(), looks[moment]) << test.action;
            EXPECT_EQ(isRunning(name), lasts && moment < 2) << test.action;
        }
    }
}

TEST_F(ScriptedActions, MayGoOnAfterARestart) {
    Action_NodeScaleToKeepElapsed action(widget(), {2, 2}, 1);
    EXPECT_FALSE(action.execute(0.5f));
    EXPECT_EQ(look(), "scale 1.5 1.5 ");
    action.restart();
    // The elapsed half second survives the restart, so another half completes the second and
    // reaches 2 2. Counted from zero, the action would not be finished here.
    EXPECT_TRUE(action.execute(0.5f));
    EXPECT_EQ(look(), "scale 2 2 ");
}

TEST_F(ScriptedActions, WaitForATriggerAndCallIt) {
    play("waits", R"(<WaitForTrigger name="call"/><Action type="WidgetVisibleByDelay" widget="1"/>)");
    play("later", R"(<Action type="Delay" delayTime="1"/><FireTrigger name="call" text="Hello"/>)");
    widget().setVisible(false);
    widgets.update(0.5f);
    play("call", R"(<Action type="WidgetSetDisplayText" widget="2" displayText="@text"/>)");
    // No time passes in these two updates, so the delay still stands at half a second, and the
    // label is shown because "call" was played directly.
    widgets.update(0);
    widgets.update(0);
    EXPECT_TRUE(widget().isVisible());
    // Two more seconds let the delay end and fire "call" again, this time with the text that @text
    // takes its value from.
    for (int i = 0; i < 4; i++)
        widgets.update(0.5f);
    EXPECT_EQ(widgets.getWidget<Widget_Label>(2)->getText(), "Hello") << "its attributes are passed on";
}

TEST_F(ScriptedActions, ShowTheLockUntilItsTriggerIsPlayed) {
    FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/content", 90);
    play("scene", R"(<Action type="PlayUnlockAnimation" positionReference="1" scale="1 1"
        unlockTrigger="unlock" finishTrigger="leave"/>)");
    for (const char* trigger : {"other", "unlock", "leave"}) {
        // These triggers are given no script here; their names are enough for the waiting action.
        // Each is followed by 120 frames of 1/60, or 2 seconds, and "unlock" must not end the
        // action yet.
        widgets.getActions().play(trigger);
        for (int frame = 0; frame < 120; frame++)
            widgets.update(1 / 60.0f);
        EXPECT_EQ(isRunning("scene"), std::string(trigger) != "leave");
    }
}
