// The publisher's page is shown in a panel over the game. Only his own pages may talk to the game.

#include "tests/publisher/FakeWebView.h"
#include "tests/publisher/PublisherTest.h"

namespace {

using Touch = Host::PanelWebView::Touch;

class PanelTest : public PublisherTest {
protected:
    void SetUp() override {
        PublisherTest::SetUp();
        PelloriaAPI::setPanelWebViewMaker(FakeWebView::maker(mLog));
    }
    void start(const PelloriaAPI::Fields& more = {}) {
        PelloriaAPI::Fields all = more;
        all["domain"] = mServer.getAddress();
        PelloriaAPI::initialize(7, "key", settings(all));
        PelloriaAPI::mobile()->resize(320, 480);
        mFrameTime = 0.05;
    }
    std::string address(const std::string& route) const {
        return mServer.getAddress() + "/mobile_api?api=3.5.0#/" + route;
    }
    bool waitForPage(const std::string& route) {
        return waitUntil(
            [&] { return !mLog.loads.empty() && mLog.loads.back().starts_with(address(route)); });
    }
    bool waitForScript(const std::string& start) {
        return waitUntil([&] {
            for (const std::string& script : mLog.scripts)
                if (script.starts_with("try{iosPellpipe('" + start))
                    return true;
            return false;
        });
    }
    const PellPanelPart& part(const std::string& name) {
        mParts = PelloriaAPI::mobile()->getParts();
        for (const PellPanelPart& part : mParts)
            if (part.name == name)
                return part;
        ADD_FAILURE() << "no part " << name;
        return mParts.at(0);
    }
    void tap(double x, double y) {
        PelloriaAPI::mobile()->touch(Touch::Down, x, y);
        PelloriaAPI::mobile()->touch(Touch::Up, x, y);
    }

    FakeWebView::Log mLog;
    std::vector<PellPanelPart> mParts;
};

TEST_F(PanelTest, OpensListensAndCloses) {
    start({{"default_panel_transition", "slideFromRight"}});
    PellMobile* panel = PelloriaAPI::mobile();
    panel->openPelloriaWindow("friends", "5");
    EXPECT_EQ(part("toolbar-logo").x, 320 + 100) << "it comes from the right";
    Host::Clock::advance(0.5);
    EXPECT_EQ(part("toolbar-logo").x, 100);
    EXPECT_EQ(mLog.width, 320 - 2 * 4) << "within its frame";
    ASSERT_TRUE(waitForPage("redirect?target=friends&target_id=5"));
    EXPECT_TRUE(mLog.loads[0].starts_with("file://")) << "a blank page, until the cookies are there";

    mLog.page->goesTo("initialized:##sendToApp##");
    ASSERT_TRUE(waitForScript("config"));
    ASSERT_TRUE(waitForScript("analyticFields"));
    EXPECT_EQ(part("toolbar-menu-disabled").x, 0);
    EXPECT_FALSE(mLog.page->goesTo("MENU-STATE:##sendToApp##{%22visible%22:true}"));
    tap(part("toolbar-menu").x + 5, 5);
    ASSERT_TRUE(waitForScript("toggle_menu"));
    tap(100, 200);
    panel->type("hello");
    EXPECT_EQ(mLog.taps, 1) << "the bar's buttons aren't the page's";
    EXPECT_EQ(mLog.typed, "hello");

    mLog.page->goesTo(
        R"(native-text-field:##sendToApp##{"visible": true, "max_length": 3, "bounds": {"x": 5, "y": 300, "w": 200, "h": 30}})");
    for (const char* text : {"a", "ü", "c", "d"})
        panel->type(text);
    EXPECT_EQ(part("aüc").width, 200);
    panel->key(Host::PanelWebView::Enter);
    EXPECT_EQ(mLog.scripts.back(),
              "try{iosPellpipe('native-text-field', {\"selection_length\":0,\"selection_start\":3,"
              "\"submit\":true,\"value\":\"aüc\",\"visible\":1});}catch(e){}");

    tap(315, 5);
    EXPECT_TRUE(panel->isPelloriaWindowOpen()) << "while it slides away";
    ASSERT_TRUE(waitUntil([&] { return !panel->isPelloriaWindowOpen(); }));
    EXPECT_TRUE(panel->getParts().empty());
    ASSERT_TRUE(waitForPage("sleep"));
    panel->openPelloriaWindow();
    ASSERT_TRUE(waitForPage("wake"));
    std::string heard;
    for (const PellEventBundle& event : PelloriaAPI::pollEventBundles())
        heard += event.name.find("PELLORIA") != std::string::npos ? event.name + " " : "";
    EXPECT_EQ(
        heard,
        "PELL_API_EVENT_OPENING_PELLORIA PELL_API_EVENT_CLOSED_PELLORIA PELL_API_EVENT_OPENING_PELLORIA ");
}

TEST_F(PanelTest, OnlyThePublishersPagesTalkToTheGame) {
    start();
    PelloriaAPI::mobile()->openPelloriaWindow();
    ASSERT_TRUE(waitForPage(""));
    const std::string host = mServer.getAddress();
    ASSERT_TRUE(waitUntil([&] { return !mLog.page->goesTo("menu-state:##sendToApp##{}"); }));
    for (const std::string& page :
         {std::string("https://evil.example/"), host + "0/", host + "@evil.example/",
          std::string("file:///etc/passwd"), std::string("http://127.0.0.1/"), std::string()}) {
        SCOPED_TRACE(page);
        EXPECT_FALSE(mLog.page->goesTo(page)) << "nor are others shown";
        mLog.page->arrives(page);
        EXPECT_FALSE(mLog.page->goesTo("menu-state:##sendToApp##{\"visible\":true}"));
        EXPECT_EQ(part("toolbar-menu-disabled").x, 0);
    }
    mLog.page->arrives(host + "/mobile_api#/home");
    mLog.page->goesTo("menu-state:##sendToApp##{\"visible\":true}");
    EXPECT_EQ(part("toolbar-menu").x, 0);
}

TEST_F(PanelTest, AFailureShowsTheWayBack) {
    start();
    PelloriaAPI::mobile()->openPelloriaWindow();
    ASSERT_TRUE(waitForPage(""));
    const std::size_t before = mLog.loads.size();
    mLog.page->fails(Host::PanelWebView::kCancelled);
    EXPECT_EQ(mLog.loads.size(), before);
    mLog.page->fails(39);
    EXPECT_NE(mLog.loads.back().find("/error.html?dest=http%3A%2F%2F127.0.0.1"), std::string::npos)
        << mLog.loads.back();
}

TEST_F(PanelTest, IsWarmBeforeAnybodyWantsIt) {
    start();
    EXPECT_EQ(mLog.page, nullptr);
    mFrameTime = 1;
    ASSERT_TRUE(waitForPage("sleep")) << "15 seconds after the start";
    const std::size_t loads = mLog.loads.size();
    mFrameTime = 60;
    const double now = Host::Clock::seconds();
    ASSERT_TRUE(waitUntil([&] { return Host::Clock::seconds() > now + 5000; }));
    EXPECT_GT(mLog.loads.size(), loads) << "a page that never says it is there is tried again";
    EXPECT_LE(mLog.loads.size(), loads + 2 * 5) << "but six times in all";
}

TEST_F(PanelTest, AGameWithoutAnIdHasNone) {
    PelloriaAPI::initialize(settings({{"domain", mServer.getAddress()}}));
    EXPECT_EQ(PelloriaAPI::mobile(), nullptr);
    ASSERT_TRUE(waitUntil([] { return Host::Clock::seconds() > 60; }));
    EXPECT_EQ(mLog.page, nullptr);
}

}
