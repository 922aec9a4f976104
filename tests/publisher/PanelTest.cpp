// The publisher's page is shown in a panel over the game. Only the publisher's own pages may send messages to
// the game.

#include "host/Record.h"
#include "tests/publisher/FakeWebView.h"
#include "tests/publisher/PublisherTest.h"

#include <numeric>

namespace {

using Touch = Host::PanelWebView::Touch;

// The tests work on both ends of the panel: they act as the player through PelloriaAPI::mobile()
// and as the page through mLog.page, then look at the parts to draw and at the scripts sent to the
// page.
class PanelTest : public PublisherTest {
protected:
    void SetUp() override {
        PublisherTest::SetUp();
        PelloriaAPI::setPanelWebViewMaker(FakeWebView::maker(mLog));
    }
    // The server's address is set last, so it wins over a domain in the given fields. The tests'
    // coordinates rely on the size of 320 x 480. A test that wants longer frames has to set
    // mFrameTime after this call, which resets it.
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
    // Looks at the latest load only, and only at its start, because the log appends the headers to
    // the address. An empty route therefore matches every page of the panel.
    bool waitForPage(const std::string& route) {
        return waitUntil(
            [&] { return !mLog.loads.empty() && mLog.loads.back().starts_with(address(route)); });
    }
    // Searches all scripts since the list was last cleared, so a test that starts the game several
    // times must clear it in between. The text may run on into the message's data, as in
    // "fbconnect', {".
    bool waitForScript(const std::string& start) {
        return waitUntil([&] {
            for (const std::string& script : mLog.scripts)
                if (script.starts_with("try{iosPellpipe('" + start))
                    return true;
            return false;
        });
    }
    // The result points into mParts, which the next call replaces, so use it at once. A missing
    // name fails the test but doesn't end it: the first part is returned instead, and at(0) throws
    // if there are none.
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

TEST_F(PanelTest, TellsThePageWhichEventsTheGameSupports) {
    // A JSON list is passed on without its spaces, text that isn't a list becomes a list with one
    // name, and a broken list becomes an empty one.
    constexpr const char* kCases[][2] = {
        {R"( ["a","b"])", R"(["a","b"])"}, {"a,b", R"(["a,b"])"}, {"[bad", "[]"}};
    for (const auto& [setting, sent] : kCases) {
        mLog.scripts.clear();
        start({{"supported_panel_events", setting}});
        PelloriaAPI::mobile()->openPelloriaWindow("friends", "5");
        ASSERT_TRUE(waitForPage("redirect?target=friends"));
        // The page sends a message by going to an address made of a name, ##sendToApp## and
        // optional JSON.
        mLog.page->goesTo("initialized:##sendToApp##");
        ASSERT_TRUE(waitForScript("config"));
        const std::string scripts = std::accumulate(mLog.scripts.begin(), mLog.scripts.end(), std::string());
        EXPECT_NE(scripts.find("\"supported_events\":" + std::string(sent)), std::string::npos) << scripts;
        PelloriaAPI::shutdown();
    }
}

TEST_F(PanelTest, OpensHandlesMessagesAndCloses) {
    start({{"default_panel_transition", "slideFromRight"}});
    PellMobile* panel = PelloriaAPI::mobile();
    panel->openPelloriaWindow("friends", "5");
    // The logo rests at 100 and starts one panel width further right, at 420. Half a second later
    // the slide must be over.
    EXPECT_EQ(part("toolbar-logo").x, 320 + 100) << "it comes from the right";
    Host::Clock::advance(0.5);
    EXPECT_EQ(part("toolbar-logo").x, 100);
    EXPECT_EQ(mLog.width, 320 - 2 * 4) << "within its frame";
    ASSERT_TRUE(waitForPage("redirect?target=friends&target_id=5"));
    EXPECT_TRUE(mLog.loads[0].starts_with("file://")) << "a blank page, until the cookies are there";

    mLog.page->goesTo("initialized:##sendToApp##");
    ASSERT_TRUE(waitForScript("config"));
    ASSERT_TRUE(waitForScript("analyticFields"));
    // part() already fails if the bar has no such button, so this mainly checks that the menu is
    // still disabled.
    EXPECT_EQ(part("toolbar-menu-disabled").x, 0);
    // The name is in capitals and the quotes are percent-encoded, yet the menu must become
    // enabled, or the tap below finds no button. The address is refused because a message is never
    // a page to show.
    EXPECT_FALSE(mLog.page->goesTo("MENU-STATE:##sendToApp##{%22visible%22:true}"));
    tap(part("toolbar-menu").x + 5, 5);
    ASSERT_TRUE(waitForScript("toggle_menu"));
    tap(100, 200);
    panel->type("hello");
    EXPECT_EQ(mLog.taps, 1) << "the bar's buttons aren't the page's";
    EXPECT_EQ(mLog.typed, "hello");

    mLog.page->goesTo(
        R"(native-text-field:##sendToApp##{"visible": true, "max_length": 3, "bounds": {"x": 5, "y": 300, "w": 200, "h": 30}})");
    // The limit of 3 counts characters, not bytes: "aüc" has 4 bytes in UTF-8 but fits, and only
    // "d" is dropped. The selection_start of 3 below is counted the same way.
    for (const char* text : {"a", "ü", "c", "d"})
        panel->type(text);
    EXPECT_EQ(part("aüc").width, 200);
    panel->key(Host::PanelWebView::Enter);
    EXPECT_EQ(mLog.scripts.back(),
              "try{iosPellpipe('native-text-field', {\"selection_length\":0,\"selection_start\":3,"
              "\"submit\":true,\"value\":\"aüc\",\"visible\":1});}catch(e){}");

    // The right end of the bar closes the panel. It counts as open until the slide is over; then
    // it has no parts, and the page is sent to "sleep" until the next opening sends it to "wake".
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

TEST_F(PanelTest, OnlyThePublishersPagesSendMessagesToTheGame) {
    start();
    PelloriaAPI::mobile()->openPelloriaWindow();
    ASSERT_TRUE(waitForPage(""));
    const std::string host = mServer.getAddress();
    ASSERT_TRUE(waitUntil([&] { return !mLog.page->goesTo("menu-state:##sendToApp##{}"); }));
    for (const std::string& page :
         {std::string("https://evil.example/"), host + "0/", host + "@evil.example/",
          std::string("file:///etc/passwd"), std::string("http://127.0.0.1/"), std::string()}) {
        SCOPED_TRACE(page);
        EXPECT_FALSE(mLog.page->goesTo(page)) << "other pages aren't shown either";
        // The page arrives although it was refused, so the message has to be judged by the page
        // that is shown now. The menu must stay disabled.
        mLog.page->arrives(page);
        EXPECT_FALSE(mLog.page->goesTo("menu-state:##sendToApp##{\"visible\":true}"));
        EXPECT_EQ(part("toolbar-menu-disabled").x, 0);
    }
    // The same message works as soon as one of the publisher's pages is back, so the refusals
    // above weren't due to the message itself.
    mLog.page->arrives(host + "/mobile_api#/home");
    mLog.page->goesTo("menu-state:##sendToApp##{\"visible\":true}");
    EXPECT_EQ(part("toolbar-menu").x, 0);
}

TEST_F(PanelTest, ATappedLinkToAnotherSiteOpensInTheBrowser) {
    start();
    PelloriaAPI::mobile()->openPelloriaWindow();
    ASSERT_TRUE(waitForPage(""));
    const std::string own = mServer.getAddress() + "/news";
    const struct {
        std::string address;
        bool isTapped, staysHere, opensOutside;
    } cases[] = {{"https://ducks.example/", true, false, true},
                 {"https://ducks.example/", false, false, false},
                 {own, true, true, false},
                 {"menu-state:##sendToApp##{}", true, false, false}};
    // Opening the browser leaves one line in the record, hence the comparison with 0 or 1. An
    // address on another site that wasn't tapped is neither shown nor opened outside.
    for (const auto& c : cases) {
        Host::Record::clear();
        EXPECT_EQ(mLog.page->goesTo(c.address, c.isTapped), c.staysHere) << c.address;
        EXPECT_EQ(Host::Record::lines().size(), std::size_t(c.opensOutside)) << c.address << c.isTapped;
    }
}

TEST_F(PanelTest, TextIsEditedAtTheCursor) {
    start();
    PellMobile* panel = PelloriaAPI::mobile();
    panel->openPelloriaWindow();
    ASSERT_TRUE(waitForPage(""));
    mLog.page->goesTo(R"(native-text-field:##sendToApp##{"visible": true, "max_length": 20, "value": "dück",
        "style": {"border_style": "round", "font_size": 20}})");
    using Key = Host::PanelWebView::Key;
    const auto press = [&](std::initializer_list<Key> keys) {
        for (const Key key : keys)
            panel->key(key);
    };
    // The cursor starts behind "dück" and goes to 2, so typing gives "düück" with the cursor at 3.
    // Two steps left and Backspace remove the "d", and Right leaves the cursor behind the first
    // "ü".
    press({Key::Left, Key::Left});
    panel->type("ü");
    press({Key::Left, Key::Left, Key::Backspace, Key::Right});
    const PellWebTextField* field = part("üück").field;
    ASSERT_TRUE(field);
    // The field counts the cursor in bytes, here 2, while the page is told characters, here 1.
    EXPECT_EQ(field->cursor, std::string("ü").size());
    EXPECT_TRUE(field->style.isRound);
    EXPECT_EQ(field->style.fontSize, 20);
    EXPECT_NE(mLog.scripts.back().find(R"("selection_start":1,"value":"üück")"), std::string::npos)
        << mLog.scripts.back();
    // Keys at either end do nothing: the second Left and the Backspace meet the start, and the
    // fifth Right meets the end.
    press({Key::Left, Key::Left, Key::Backspace, Key::Right, Key::Right, Key::Right, Key::Right, Key::Right});
    panel->type("!");
    EXPECT_EQ(part("üück!").field->cursor, std::string("üück!").size());
}

TEST_F(PanelTest, SelectedTextIsReplaced) {
    start();
    PellMobile* panel = PelloriaAPI::mobile();
    panel->openPelloriaWindow();
    ASSERT_TRUE(waitForPage(""));
    using Key = Host::PanelWebView::Key;
    // From the end at 4, the first Left goes to 3. The two with true keep that end fixed and move
    // the other to 1, which selects "üc".
    const auto selectWithKeys = [&] {   // the two letters before the last one
        panel->key(Key::Left);
        panel->key(Key::Left, true);
        panel->key(Key::Left, true);
    };
    // Byte 2 lies inside the "ü", which takes bytes 1 and 2. The selection must begin before the
    // whole letter, so it equals the one made with keys.
    const auto selectWithFinger = [&] { panel->selectText(std::string("dü").size() - 1, 4); };
    // The cursor is in bytes, so it is 3 behind "dö". Left and Right go to the two ends of the
    // selection, 1 and 4, and not one step further. "abc" would make 4 - 2 + 3 = 5 characters, one
    // more than allowed, so none of it is taken.
    const struct {
        std::function<void()> select, edit;
        std::string text;
        std::size_t cursor;
    } cases[] = {
        {selectWithKeys, [&] { panel->type("ö"); }, "dök", 3},   // allowed, although the field was full
        {selectWithKeys, [&] { panel->key(Key::Backspace); }, "dk", 1},
        {selectWithKeys, [&] { panel->key(Key::Left); }, "dück", 1},
        {selectWithKeys, [&] { panel->key(Key::Right); }, "dück", 4},
        {selectWithKeys, [&] { panel->type("abc"); }, "dück", 1},   // too long, so it stays selected
        {selectWithFinger, [&] { panel->type("ö"); }, "dök", 3},
    };
    for (const auto& c : cases) {
        mLog.page->goesTo(
            R"(native-text-field:##sendToApp##{"visible": true, "max_length": 4, "value": ""})");
        // Only the value is named here, so the field must stay visible and keep its limit of 4
        // from the message before.
        mLog.page->goesTo(R"(native-text-field:##sendToApp##{"value": "dück"})");
        c.select();
        EXPECT_NE(mLog.scripts.back().find(R"("selection_length":2,"selection_start":1)"), std::string::npos)
            << mLog.scripts.back();
        c.edit();
        EXPECT_EQ(part(c.text).field->cursor, c.cursor) << c.text;
    }
}

TEST_F(PanelTest, AFailureShowsAPageToTryAgain) {
    start();
    PelloriaAPI::mobile()->openPelloriaWindow();
    ASSERT_TRUE(waitForPage(""));
    const std::size_t before = mLog.loads.size();
    // A cancelled load isn't an error to the player, so no other page is loaded.
    mLog.page->fails(Host::PanelWebView::kCancelled);
    EXPECT_EQ(mLog.loads.size(), before);
    // The call before emptied the fake's loading address and nothing was loaded since, so this
    // failure reports an empty address. The panel must know by itself which page to try again. It
    // is percent-encoded to fit into the query as one value.
    mLog.page->fails(39);
    EXPECT_NE(mLog.loads.back().find("/error.html?dest=http%3A%2F%2F127.0.0.1"), std::string::npos)
        << mLog.loads.back();
}

TEST_F(PanelTest, ThePageLoadsBeforeThePlayerOpensThePanel) {
    start();
    EXPECT_EQ(mLog.page, nullptr);
    mFrameTime = 1;
    ASSERT_TRUE(waitForPage("sleep")) << "15 seconds after the start";
    const std::size_t loads = mLog.loads.size();
    // The fake does report each load as finished, but no "initialized" message is sent, and that
    // is what the panel misses. The 5000 seconds leave time for all the attempts; otherwise the
    // upper limit would prove little. It allows two loads for each of the five repetitions.
    mFrameTime = 60;
    const double now = Host::Clock::seconds();
    ASSERT_TRUE(waitUntil([&] { return Host::Clock::seconds() > now + 5000; }));
    EXPECT_GT(mLog.loads.size(), loads) << "a page that never reports that it has loaded is tried again";
    EXPECT_LE(mLog.loads.size(), loads + 2 * 5) << "but six times in all";
}

// Answers like a system with an account. Each call gives another token.
struct SystemAccount : PellSystemAccount {
    // The API takes ownership of the account, so the count is kept in a variable of the test,
    // which must live until the shutdown.
    SystemAccount(Access access, Renewal renewal, int& asked)
        : access(access), renewal(renewal), asked(asked) {}
    void getToken(const std::string& appId,
                  std::function<void(Access, const std::string& token)> answer) override {
        EXPECT_EQ(appId, "123");
        answer(access, access == Access::Granted ? "token" + std::to_string(++asked) : "");
    }
    void renewToken(std::function<void(Renewal)> answer) override { answer(renewal); }
    const Access access;
    const Renewal renewal;
    int& asked;
};

TEST_F(PanelTest, ThePageGetsTheTokenOfTheSystemsAccount) {
    using Access = PellSystemAccount::Access;
    using Renewal = PellSystemAccount::Renewal;
    // A refused token is renewed and a second one is fetched. If renewing merely fails, the page
    // still gets the first. With status 0 the check has no result, so the token is passed on and
    // the rejecting renewal doesn't matter. Without access there is no token at all.
    const struct {
        int status;   // of the server that checks the token
        Access access;
        Renewal renewal;
        const char* answer;
        int asked;
    } cases[] = {
        {200, Access::Granted, Renewal::Renewed, R"({"result":"success","token":"token1"})", 1},
        {400, Access::Granted, Renewal::Renewed, R"({"result":"success","token":"token2"})", 2},
        {400, Access::Granted, Renewal::Failed, R"({"result":"success","token":"token1"})", 1},
        {400, Access::Granted, Renewal::Rejected, R"({"result":"access_disabled","token":"token1"})", 1},
        {0, Access::Granted, Renewal::Rejected, R"({"result":"success","token":"token1"})", 1},
        {200, Access::Disabled, Renewal::Renewed, R"({"result":"access_disabled","token":null})", 0},
        {200, Access::NoAccount, Renewal::Renewed, R"({"result":"no_system_account","token":null})", 0},
        {200, Access::Cancelled, Renewal::Renewed, R"({"result":"login_cancelled","token":null})", 0},
        {200, Access::Failed, Renewal::Renewed, R"({"result":"unknown","token":null})", 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.answer);
        TestServer facebook;
        facebook.setAnswer([&c](const TestServer::Request& request) {
            // Only the first token may be checked: token2 goes to the page without another
            // request, which would fail here.
            EXPECT_EQ(request.path + "?" + request.query, "/v2.4/me?access_token=token1");
            EXPECT_EQ(request.headers.find("Authorization"), std::string::npos)
                << "only the publisher gets the password";
            return TestServer::Reply{.status = c.status};
        });
        int asked = 0;
        PelloriaAPI::setSystemAccount(std::make_unique<SystemAccount>(c.access, c.renewal, asked));
        start({{"fb_app_id", "123"},
               {"fb_graph_domain", c.status == 0 ? "http://127.0.0.1:1" : facebook.getAddress()}});
        PelloriaAPI::mobile()->openPelloriaWindow();
        ASSERT_TRUE(waitForPage(""));
        mLog.page->goesTo("initialized:##sendToApp##");
        mLog.page->goesTo("fbconnect:##sendToApp##");
        EXPECT_TRUE(waitForScript(std::string("fbconnect', ") + c.answer));
        EXPECT_EQ(asked, c.asked);
        EXPECT_TRUE(std::ranges::any_of(mLog.scripts, [](const std::string& script) {
            return script.find(R"("fb_connect":true)") != std::string::npos;
        }));
        PelloriaAPI::shutdown();
        // Without this, the next round would find the page and the scripts of this one and not
        // wait for its own.
        mLog.loads.clear();
        mLog.scripts.clear();
    }
}

TEST_F(PanelTest, AGameWithoutAnIdHasNoPanel) {
    PelloriaAPI::initialize(settings({{"domain", mServer.getAddress()}}));
    EXPECT_EQ(PelloriaAPI::mobile(), nullptr);
    // Well past the 15 seconds after which a game with an id loads the page in advance.
    ASSERT_TRUE(waitUntil([] { return Host::Clock::seconds() > 60; }));
    EXPECT_EQ(mLog.page, nullptr);
}

}
