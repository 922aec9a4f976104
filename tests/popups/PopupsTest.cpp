// The answers of popups, and how popups open and close, tested with the real layouts.

#include "engine/actions/NamedActionPlayer.h"
#include "engine/core/Message.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/files/FileManager.h"
#include "engine/files/Xml.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/widgets/Widget_Group.h"
#include "game/ui/ResizablePopupScreen.h"
#include "game/ui/ScreenIds.h"
#include "platform/ScreenList.h"
#include "tests/Hush.h"
#include "tests/TestCanvas.h"
#include "tests/TestFolder.h"

#include <gtest/gtest.h>

#include <string>

using namespace Fluvo;
using namespace Tessaro;

namespace {

// Runs the real screens on top of a loading overlay. The fixture is itself a receiver of game
// messages, so whatever a popup answers ends up in `heard`, and a test compares that text with the
// answer it expects.
class Popups : public testing::Test, MessageReceiver {
protected:
    const Hush hush;   // the pictures aren't baked here

    Popups() : MessageReceiver(kGameMessages) {}

    static void SetUpTestSuite() {
        TestCanvas::window();
        FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/content", 90);
    }
    void SetUp() override {
        ScreenManager::addScreenLoader(ScreenList::find, 50);
        push(kScreenLoadingOverlay, {});
    }
    void TearDown() override { ScreenManager::shutDown(); }

    // A pushed screen appears only with the commit. The second that follows lets the popup finish
    // opening, and `heard` is cleared last so that messages from the opening don't count as
    // answers.
    void push(int id, const PropertyList& properties) {
        ScreenManager::pushScreen(id, properties);
        ScreenManager::commitScreenChanges();
        run(1);
        heard.clear();
    }
    static void run(float seconds) {
        // Adding 0.5 rounds to the nearest frame, so a product that ends up just below 24 still
        // gives 24 frames.
        for (int frames = int(seconds * 60 + 0.5f); frames > 0; frames--)
            ScreenManager::update(1 / 60.0f);
    }
    // Presses and releases a widget in one frame. 0 is the back key.
    static void tap(int widget) {
        if (widget == 0)
            return ScreenManager::requestBack();
        // Touches are given as parts of the screen, so the position is divided by the screen's
        // size.
        const Vector2 at =
            ScreenManager::peekTop()->getWidgetManager()->getWidget(widget)->getWorldPosition2D() /
            screenMetrics().size;
        ScreenManager::touchDown(0, at);
        ScreenManager::touchUp(0, at);
    }
    // Writes a message as its number, followed by a colon and its ID if it has one, with spaces
    // between messages. "1024:3 1238" is message 1024 with the ID 3, then 1238 without an ID.
    bool messageRx(Message& message) override {
        heard += (heard.empty() ? "" : " ") + std::to_string(message.id);
        if (message.properties.keyExists("ID"))
            heard += ":" + message.properties.getString("ID");
        // Noted at once, because the stack may be different by the time the test looks at it.
        top = ScreenManager::peekTop() ? ScreenManager::peekTop()->getScreenId() : 0;
        return false;
    }

    std::string heard;
    int top = 0;   // the top screen when the last message came
};

std::string sAsked;   // `to` of the last script that closed a plain popup

// A popup with a single empty group of 200 x 280 as its content, in the middle of a screen of 320
// x 480. Tests give it scripts and read the size of its cloth.
class PlainPopup : public ResizablePopupScreen {
public:
    PlainPopup() : ResizablePopupScreen(1) {}
    void enter() override {
        auto* content =
            mWidgets.addWidget(std::make_unique<Widget_Group>(1, Vector2(160, 240), Vector2(200, 280)));
        startShow(false);
        addContentWidget(content, true, true, false);
        startOpen(false, 0.25f);
    }
    using ResizablePopupScreen::refitTowel;
    Vector2 cloth() { return mWidgets.getWidget(99009)->getSize(); }
    // Notes the target and reports success without pushing a screen, so "Map" never adds to the
    // stack.
    bool handlePushCommand(const PropertyList& properties) override {
        sAsked = properties.getString("to");
        return true;
    }
    void readScript(const std::string& script) {
        // The script needs a root element around it, as addElement() is given the first child of
        // the root.
        const std::string layout = "<Widgets>" + script + "</Widgets>";
        const XMLDocument document(layout.data(), layout.size(), "Widgets");
        EXPECT_TRUE(mWidgets.getActions().addElement(document.getRootIterator().getChildIterator()));
    }
};

ScreenManager::ScreenMaker findPlainPopup(int id) {
    if (id != 1)
        return nullptr;
    return [] { return std::unique_ptr<GameScreen>(std::make_unique<PlainPopup>()); };
}

}

// The answer comes only when the popup has closed: nothing is heard after 0.4 seconds, and one
// answer after 0.6, even though the button was tapped twice. An empty answer means that the back
// key doesn't close this type.
TEST_F(Popups, DialogueAnswersOnce) {
    const struct {
        int type;
        int button;
        const char* answer;
    } cases[] = {{0, 320, "1025:7"}, {0, 0, "1025:7"},   {1, 300, "1023:7"}, {1, 310, "1024:7"},
                 {1, 0, "1024:7"},   {2, 320, "1025:7"}, {2, 0, "1025:7"},   {3, 400, "1025:7"},
                 {3, 410, "1068:7"}, {3, 0, ""},         {4, 0, ""}};
    for (const auto& test : cases) {
        push(kScreenDialogue, {{"ID", 7}, {"DialogueType", test.type}, {"Header", "?"}, {"Body", "!"}});
        tap(test.button);
        run(0.4f);
        tap(test.button);   // too late, it is closing
        EXPECT_EQ(heard, "") << "not before it has closed";
        run(0.2f);
        EXPECT_EQ(heard, test.answer) << "type " << test.type << ", button " << test.button;
        // The dialogue must still be the top screen when its answer arrives.
        if (*test.answer) {
            EXPECT_EQ(top, kScreenDialogue);
        }
        run(0.1f);
        // One screen is the overlay alone. Two means that the dialogue is still open.
        EXPECT_EQ(ScreenManager::getStackSize(), *test.answer ? 1 : 2);
        ScreenManager::change({.closes = {ScreenManager::peekTop()}});
        run(0.1f);
    }
}

// Takes one widget after another out of the real layout and checks that the back key still closes
// the popup with its usual answer, whichever widget is gone.
TEST_F(Popups, OpenAndCloseEvenIfAWidgetIsMissing) {
    const std::string name = "Fluvo/Data/SN_Dialogue.xml";
    const std::string layout = FileHelper::readFile(SOURCE_FOLDER "/content/" + name).value();
    const TestFolder folder;
    std::filesystem::create_directories(folder.path + "/Fluvo/Data");
    // Two roots now have a file of this name, and the popup has to load the changed one from this
    // folder.
    FileManager::getInstancePtr()->addFileSystemRoot(folder.path, 95);
    int left = 0;
    for (std::size_t start = layout.find("<Widget id"); start != layout.npos;
         start = layout.find("<Widget id", start + 1), ++left) {
        // Cuts out the tag from "<Widget id" up to and including the next '>'. It is erased from a
        // fresh copy of the layout, so just one widget is missing in each round.
        const std::string element = layout.substr(start, layout.find('>', start) + 1 - start);
        folder.write(name, std::string(layout).erase(start, element.size()));
        push(kScreenDialogue, {{"ID", 7}, {"DialogueType", 1}, {"Header", "?"}, {"Body", "!"}});
        tap(0);
        run(1);
        EXPECT_EQ(heard, "1024:7") << element;
        EXPECT_EQ(ScreenManager::getStackSize(), 1) << element;
    }
    // Without this check, the test would also pass if the search found no widget at all.
    EXPECT_GT(left, 5);
}

// If 103 and 104 are both pressed, 104 decides, in either order. Each answer of 1024 is followed
// by message 1238, and an answer of 1023 is not.
TEST_F(Popups, MessageBoxAnswersOnceWhicheverButtonsArePressed) {
    const struct {
        int type;
        std::vector<int> buttons;
        const char* answer;
    } cases[] = {{0, {102}, "1023:3"},      {1, {99300}, "1024:3 1238"},    {2, {103}, "1023:3"},
                 {2, {104}, "1024:3 1238"}, {2, {103, 104}, "1024:3 1238"}, {2, {104, 103}, "1024:3 1238"},
                 {0, {0}, "1024:3 1238"},   {7, {102}, "1024:3 1238"}};
    for (const auto& test : cases) {
        push(kScreenSimplePopup, {{"ID", 3}, {"type", test.type}, {"text", "!"}, {"buttonText", "OK"}});
        // No update runs between these taps, so they all belong to the same frame.
        for (int button : test.buttons)
            tap(button);
        run(0.1f);
        EXPECT_EQ(heard, test.answer);
        EXPECT_EQ(ScreenManager::getStackSize(), 1);
    }
}

TEST_F(Popups, OpenSlightlyTooLargeAndSettle) {
    const Vector2 before = screenMetrics().size;
    // The expected sizes are for this screen. The old size is put back at the end, since the
    // metrics are shared with other tests.
    screenMetrics().size = {320, 480};
    ScreenManager::addScreenLoader(findPlainPopup, 40);
    // The helper push() would run a whole second and miss the moment when the cloth is too large.
    ScreenManager::pushScreen(1);
    ScreenManager::commitScreenChanges();
    ScreenManager::update(0.075f);
    auto* popup = dynamic_cast<PlainPopup*>(ScreenManager::peekTop());
    ASSERT_TRUE(popup);
    // After 0.075 seconds, the cloth is 2 wider and 4 higher than its final 200 x 280.
    EXPECT_EQ(popup->cloth(), Vector2(202, 284));
    ScreenManager::update(0.2f);
    EXPECT_EQ(popup->cloth(), Vector2(200, 280));
    EXPECT_TRUE(popup->isOpen());
    // The cloth follows the new size of its content only after refitTowel().
    popup->getWidgetManager()->getWidget(1)->setSize({200, 180});
    popup->refitTowel();
    run(0.3f);
    EXPECT_EQ(popup->cloth(), Vector2(200, 180));
    popup->back();
    popup->back();
    run(0.3f);
    EXPECT_EQ(ScreenManager::getStackSize(), 1) << "only this screen has closed";
    screenMetrics().size = before;
}

// If a script and the back key both close a popup, only one screen closes. A script that only hides the popup
// leaves its screen open.
TEST_F(Popups, AScriptClosesItsOwnScreenOnce) {
    const std::string fold = "<Action type=\"HidePopup\" duration=\"0.1\"/>";
    const std::string close = "<Action type=\"CloseScreen\" to=\"Map\"/>";
    const struct {
        std::string trigger, script, asked;
        int left;
    } cases[] = {
        {Trigger::kBackKeyPressed, close, "Map", 2},
        {Trigger::kBackKeyPressed, fold, "", 2},
        {"Leave", fold + close, "Map", 2},
        {"Leave", fold, "", 3},
    };
    ScreenManager::addScreenLoader(findPlainPopup, 40);
    // With a second overlay, the stack has three screens while the popup is open. Two are left if
    // only the popup closes, and one would be left if a screen below it closed as well.
    push(kScreenLoadingOverlay, {});
    for (const auto& test : cases) {
        sAsked.clear();
        push(1, {});
        dynamic_cast<PlainPopup*>(ScreenManager::peekTop())
            ->readScript("<Trigger name=\"" + test.trigger + "\">" + test.script + "</Trigger>");
        // The back key goes through the ScreenManager, which may close the popup on its own.
        // "Leave" is played directly, so only the script can close it.
        if (test.trigger == Trigger::kBackKeyPressed)
            tap(0);
        else
            ScreenManager::peekTop()->getWidgetManager()->getActions().play(test.trigger);
        run(1);
        EXPECT_EQ(sAsked, test.asked) << test.trigger << test.script;
        EXPECT_EQ(ScreenManager::getStackSize(), test.left) << test.trigger << test.script;
    }
}
