/*
 * Checks in which order the screen manager calls its screens when they open, close, cover each
 * other, wait for a transition or load in another thread. Screens that write each call into one
 * shared log are made by a loader, and the tests compare the log and the ids on the stack after
 * each frame. Most changes are only requested at first and take effect in a later update, so a
 * test has to run a frame before it looks.
 */
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "tests/Hush.h"

#include <gtest/gtest.h>

#include <atomic>
#include <string>
#include <thread>

using namespace Tessaro;

namespace {

// All calls of the screens' functions, in order: "501.enter 500.covered".
std::string sLog;

std::string takeLog() {
    std::string log = std::move(sLog);
    // A string that was moved from may still have contents, so it is emptied explicitly.
    sLog.clear();
    return log;
}

// Writes its id and the name of each call into the log. Properties decide how it behaves: sticky
// keeps it from being popped, and opaque stops the screens below from being updated and drawn.
class LoggingScreen : public GameScreen {
public:
    using GameScreen::GameScreen;

    void loadPropertyList(const PropertyList& properties) override {
        log("load" + properties.getString("Level"));
        mCanBePopped = !properties.getBool("sticky");
        mUpdateScreensBelow = mDrawScreensBelow = !properties.getBool("opaque");
    }
    void enter() override { log("enter"); }
    void exit() override { log("exit"); }
    void covered() override { log("covered"); }
    void uncovered() override { log("revealed"); }
    void update(bool isTop, float) override {
        // Frames are logged only on request, because nearly every test runs some and they would
        // hide the other calls.
        if (sLogFrames)
            log(isTop ? "updateTop" : "update");
    }
    void draw(int pass) override {
        if (sLogFrames)
            log("draw" + std::to_string(pass));
    }
    void touchDown(int, Vector2 position) override { log("down" + std::to_string(int(position.x))); }
    void touchUp(int, Vector2) override { log("up"); }
    void back() override { log("back"); }
    void turnWheel(float notches) override { log("wheel" + std::to_string(int(notches))); }
    void transitionStateChanged(int state) override { log("state" + std::to_string(state)); }
    void asyncLoadFinished() override { log("loaded"); }
    // Only screen 530 is loaded in the background, and only the last test opens it.
    bool wantsAsyncLoad() override { return getScreenId() == 530; }

    static inline bool sLogFrames = false;

protected:
    void log(const std::string& what) {
        sLog += (sLog.empty() ? "" : " ") + std::to_string(getScreenId()) + "." + what;
    }
};

// Removes itself, and then checks whether it still exists.
class FleetingScreen : public LoggingScreen {
public:
    FleetingScreen() : LoggingScreen(598) {}
    // The flag is static, so it can still be read when the object is gone.
    ~FleetingScreen() override { sIsGone = true; }
    void update(bool, float) override {
        ScreenManager::destroyDebugOverlay();
        log(sIsGone ? "gone" : "there");
    }
    void exit() override {
        ScreenManager::destroyDebugOverlay();   // the second call must do nothing
        LoggingScreen::exit();
    }

    static inline bool sIsGone = false;
};

// The id is a template argument, so each screen has a plain function without captures that can
// serve as its maker.
template <int id> std::unique_ptr<GameScreen> make() { return std::make_unique<LoggingScreen>(id); }

ScreenManager::ScreenMaker loader(int id) {
    switch (id) {
    case 500:
        return make<500>;
    case 501:
        return make<501>;
    case 502:
        return make<502>;
    case 530:
        return make<530>;
    case 584:
        return make<584>;
    case 598:
        return []() -> std::unique_ptr<GameScreen> { return std::make_unique<FleetingScreen>(); };
    }
    // An unknown id gives no maker. The tests use 515 for a change that must fail.
    return nullptr;
}

// Each test starts with 501 above 500 and an empty log.
class ScreenStack : public testing::Test {
protected:
    void SetUp() override {
        ScreenManager::addScreenLoader(loader, 50);
        ScreenManager::pushScreen(500);
        ScreenManager::pushScreen(501);
        commit();
        takeLog();
    }
    void TearDown() override {
        ScreenManager::shutDown();
        // Shutting down closes the screens, which is logged, too. This must not reach the next
        // test.
        takeLog();
        LoggingScreen::sLogFrames = false;
    }
    static bool change(ScreenChange change) { return ScreenManager::change(std::move(change)); }
    static GameScreen* top() { return ScreenManager::peekTop(); }
    static GameScreen* bottom() { return ScreenManager::getScreenAt(0); }
    static inline const ScreenCover kSecondOfBlocks = {{ScreenTransition::kBlock}, {}, 1};

    // Steps such as pushScreen are only gathered. They have to be committed and then carried out
    // by an update, here one that takes no time.
    static std::string commit() {
        ScreenManager::commitScreenChanges();
        ScreenManager::update(0);
        return takeLog();
    }
    static std::string frame(float dt) {
        ScreenManager::update(dt);
        return takeLog();
    }
    static std::string stack() {
        std::string ids;
        for (int i = 0; i < ScreenManager::getStackSize(); i++)
            ids += (i ? " " : "") + std::to_string(ScreenManager::getScreenAt(i)->getScreenId());
        return ids;
    }
};

}

TEST_F(ScreenStack, ChangesCompletelyOrNotAtAll) {
    const Hush hush;
    // The changes are functions, because top() and bottom() must be asked when a step runs and not
    // when the table is built.
    struct {
        bool (*change)();
        const char* log;
        const char* stack;
    } const steps[] = {
        {[] { return change({.closes = {top()}}); }, "501.exit 500.revealed", "500"},
        {[] {
             // The sticky screen stays when the next step tries to close it alone. It goes only
             // with closesAll, four steps later still.
             return change({.opens = {{501, {{"sticky", true}, {"Level", "7"}}}}});
         },
         "501.load7 500.covered 501.enter", "500 501"},
        {[] { return change({.closes = {top()}}); }, "501.revealed", "500 501"},
        {[] { return change({.opens = {{502}}}); }, "502.load 501.covered 502.enter", "500 501 502"},
        // A screen isn't told it is visible again if it is still covered, or if it closes, too.
        {[] { return change({.closes = {bottom()}}); }, "500.exit", "501 502"},
        {[] { return change({.closes = {top()}, .opens = {{500}}}); },
         "502.exit 500.load 501.covered 500.enter", "501 500"},
        {[] {
             return change({.closesAll = true, .opens = {{501}, {502}}});
         },
         "500.exit 501.exit 501.load 501.enter 502.load 501.covered 502.enter", "501 502"},
        // Each screen is closed once, however often this is asked for.
        {[] {
             // Nothing is closed before the next frame, so top() is 502 all three times.
             return change({.closes = {top()}}) && change({.closes = {top(), top()}});
         },
         "502.exit 501.revealed", "501"},
        // The last screen stays.
        {[] { return change({.closes = {top()}}); }, "501.covered 501.revealed", "501"},
        // A change with an unknown screen doesn't affect other changes.
        {[] {
             // There is no screen 515, so the second change is refused as a whole: it closes
             // nothing, doesn't open 500 and starts no transition.
             return change({.opens = {{502}}}) &&
                    !change({.closesAll = true, .opens = {{500}, {515}}, .cover = kSecondOfBlocks}) &&
                    change({.opens = {{500}}});
         },
         "502.load 501.covered 502.enter 500.load 502.covered 500.enter 500.covered 500.revealed",
         "501 502 500"},
    };
    // Each step begins with the stack that the one before has left, so their order matters.
    for (const auto& step : steps) {
        EXPECT_TRUE(step.change());
        EXPECT_EQ(frame(0), step.log);
        EXPECT_EQ(stack(), step.stack);
        EXPECT_FALSE(ScreenManager::isTransitionActive());
    }
}

TEST_F(ScreenStack, GathersStepsUntilTheyAreCommitted) {
    ScreenManager::popAllScreens();
    ScreenManager::pushScreen(502);
    // Even a whole second changes nothing as long as the steps aren't committed.
    EXPECT_EQ(frame(1), "");
    EXPECT_TRUE(ScreenManager::isScreenQueued(502));
    EXPECT_EQ(commit(), "501.exit 500.exit 502.load 502.enter");
    EXPECT_FALSE(ScreenManager::isScreenQueued(502));
    ScreenManager::pushScreen(500);
    // This change names no screens. It carries the push gathered above, which takes effect when
    // its transition hides the view.
    change({.cover = kSecondOfBlocks});
    for (int i = 0; i < 4; ++i)
        frame(0.25f);
    EXPECT_EQ(stack(), "502 500") << "the steps take effect under any transition";
}

TEST_F(ScreenStack, ChangesUnderATransition) {
    change({.closes = {top()}, .opens = {{502}}, .cover = kSecondOfBlocks});
    EXPECT_EQ(takeLog(), "501.state0 500.state0");
    // Touches and the back button are dropped during the transition: none of them appears in the
    // logs below.
    ScreenManager::touchDown(0, {0.5f, 0.5f});
    ScreenManager::requestBack();
    EXPECT_EQ(frame(0.25f), "501.state1 500.state1");
    EXPECT_EQ(frame(0.25f), "");
    ScreenManager::touchDown(0, {0.5f, 0.5f});
    EXPECT_EQ(frame(0.25f), "501.state2 500.state2");
    // The stack changes at the end of the covering second. The closed screen 501 hears nothing
    // more, and the new one gets only the last state.
    EXPECT_EQ(frame(0.25f), "501.exit 502.load 500.covered 502.enter 502.state4 500.state4");
    EXPECT_FALSE(ScreenManager::isTransitionActive());
    ScreenManager::touchDown(0, {0.5f, 0.5f});
    ScreenManager::touchUp(0, {0.5f, 0.5f});
    ScreenManager::turnWheel(-2);
    ScreenManager::requestBack();
    // Touches arrive as fractions of the view, and the screens get units: half of a width of 720
    // is 360.
    EXPECT_EQ(frame(0), "502.down360 502.up 502.wheel-2 502.back") << "only the top screen";
}

TEST_F(ScreenStack, OnlyTheScreenThatWasTouchedFollowsTheFinger) {
    ScreenManager::touchDown(0, {0.5f, 0.5f});
    change({.opens = {{502}}});
    frame(0);
    takeLog();
    ScreenManager::touchUp(0, {0.5f, 0.5f});
    EXPECT_EQ(takeLog(), "") << "the new screen wasn't told of this finger";
    ScreenManager::touchDown(0, {0.5f, 0.5f});
    ScreenManager::touchUp(0, {0.5f, 0.5f});
    // The finger is up already, so this second call must not be passed on.
    ScreenManager::touchUp(0, {0.5f, 0.5f});
    EXPECT_EQ(takeLog(), "502.down360 502.up");
}

// For example, a popup closes and opens a screen with a transition, or a link arrives during a transition.
TEST_F(ScreenStack, AChangeWaitsForItsOwnTransition) {
    change({.closes = {top()}});
    change({.closesAll = true, .opens = {{502}}, .cover = {{ScreenTransition::kBlock}, {}, 2}});
    takeLog();
    // The change without a transition doesn't wait for the other one. So 501 is gone when the
    // transition starts, and only 500 hears of it.
    EXPECT_EQ(frame(0.25f), "501.exit 500.revealed 500.state1");
    ScreenManager::commitScreenChanges();
    // This one has no transition either, so it takes effect while the longer one is still running.
    // Later, closesAll removes this 501 as well.
    change({.opens = {{501}}});
    for (int i = 0; i < 4; ++i)
        frame(0.25f);
    EXPECT_EQ(stack(), "500 501");
    // Six frames have now taken 1.5 of the two seconds, and the view is hidden.
    frame(0.25f);
    EXPECT_EQ(stack(), "502");
    change({.opens = {{500}}, .cover = kSecondOfBlocks});
    for (int i = 0; i < 3; ++i)
        frame(0.25f);
    EXPECT_EQ(stack(), "502") << "the first transition has ended, but the second doesn't hide the view yet";
    frame(0.25f);
    EXPECT_EQ(stack(), "502 500");
    EXPECT_FALSE(ScreenManager::isTransitionActive());
}

TEST_F(ScreenStack, RunsAndDrawsLowerScreensOnlyBelowATransparentOne) {
    LoggingScreen::sLogFrames = true;
    ScreenManager::update(0.1f);
    ScreenManager::draw();
    // Updates run from the top down and draws from the bottom up, so that upper screens paint over
    // lower ones.
    EXPECT_EQ(takeLog(), "501.updateTop 500.update 500.draw0 501.draw0");
    ScreenManager::pushScreen(502, {{"opaque", true}});
    commit();
    ScreenManager::update(0.1f);
    ScreenManager::draw();
    EXPECT_EQ(takeLog(), "502.updateTop 502.draw0");
}

TEST_F(ScreenStack, AnOverlayMayRemoveItself) {
    ScreenManager::initDebugOverlay(598);
    EXPECT_EQ(takeLog(), "598.enter");
    // The overlay removes itself during its own update. Its exit runs at once, but the object must
    // live until update returns, which "there" proves.
    EXPECT_EQ(frame(0), "598.exit 598.there");
    EXPECT_EQ(frame(0), "");
    EXPECT_TRUE(FleetingScreen::sIsGone);
}

TEST_F(ScreenStack, LoadsInAnotherThread) {
    static std::thread sThread;
    static std::atomic<bool> sMayLoad;
    // The flag is static and keeps its value, so it is reset in case the test runs again in the
    // same process.
    sMayLoad = false;
    ScreenManager::setLoadingThread(
        [](std::function<void()> load, std::function<void()> finished) {
            sThread = std::thread([load, finished] {
                // Holds the loading back until the main thread has checked what happens meanwhile.
                while (!sMayLoad)
                    std::this_thread::yield();
                load();
                finished();
            });
        },
        584);
    ScreenManager::pushScreen(530, {{"Level", "9"}});
    ScreenManager::pushScreen(502);
    // Screen 530 isn't entered yet. The loading screen 584 stands in for it, and 502 has to wait
    // behind it.
    EXPECT_EQ(commit(), "501.covered 584.enter");
    LoggingScreen::sLogFrames = true;
    ScreenManager::touchDown(0, {0.5f, 0.5f});
    ScreenManager::accelerometer(0, -1, 0);
    ScreenManager::update(0.1f);
    ScreenManager::draw();
    EXPECT_EQ(takeLog(), "584.updateTop 584.draw0") << "the stack isn't updated, and touches are ignored";
    LoggingScreen::sLogFrames = false;

    sMayLoad = true;
    // The log has no lock, so the other thread must have ended before it is read. The join also
    // has to come before the thread object is destroyed, or the program would be terminated.
    sThread.join();
    // The loaded screen enters first, then all screens on the stack hear that loading is over.
    // Only then is the waiting 502 opened, and the loading screen leaves last.
    EXPECT_EQ(frame(0.1f), "530.load9 530.enter 500.loaded 501.loaded 530.loaded "
                           "502.load 530.covered 502.enter 584.exit");
    EXPECT_EQ(stack(), "500 501 530 502");
    // The manager is shared by all tests, so later ones must not find this loading thread.
    ScreenManager::setLoadingThread(nullptr, 0);
}
