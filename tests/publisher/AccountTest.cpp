// A player has an account with the publisher: they log in on its page, their statistics reach the server, and
// the publisher's other games know them.

#include "publisher/account/PellBadgeManager.h"
#include "publisher/account/PellSharedDataStore.h"
#include "publisher/account/PellStatistic.h"
#include "publisher/account/PellStatisticsManager.h"
#include "publisher/base/PellDates.h"
#include "publisher/base/PellEncoding.h"
#include "tests/publisher/FakeWebView.h"
#include "tests/publisher/PublisherTest.h"

#include <atomic>
#include <future>

namespace {

using Reply = TestServer::Reply;

// Plays the publisher's library against a local server and a fake web page. A test sets the
// server's answers, starts a game, lets the page send its messages, and then waits for requests or
// for a change in PelloriaAPI::services().
class AccountTest : public PublisherTest {
protected:
    void SetUp() override {
        PublisherTest::SetUp();
        // The maker must be set before start(), so that the game gets the fake page.
        PelloriaAPI::setPanelWebViewMaker(FakeWebView::maker(mLog));
        answerPlay();
    }
    // Sets what the server answers to a game that starts.
    void answerPlay(const PelloriaAPI::Fields& more = {}) {
        PelloriaAPI::Fields play = more;
        // The two statistics replace whatever `more` has under this name.
        play["statistics"] = PellValue::List{PellFields{{"id", 1}, {"name", "Ducks"}, {"stat_type", "Add"}},
                                             PellFields{{"id", 2}, {"name", "Time"}, {"stat_type", "Min"}}};
        // The lambda owns the printed body, because the server calls it long after this method has
        // returned.
        mServer.setAnswer([body = PellValue(play).print()](const TestServer::Request& request) {
            if (request.path == "/games/play_mobile.json")
                return Reply{.body = body};
            if (request.path == "/statistic_records/mobile_submit.json")
                return Reply{.body = R"({"stats": {"1": 7, "2": 3}})"};
            return Reply();
        });
    }
    void start(std::int64_t gameId = 7) {
        // The signing key of 1000 and the mask 0x55 are used again where a test works out the
        // signature of the statistics.
        PelloriaAPI::initialize(gameId, "KEY",
                                settings({{"domain", mServer.getAddress()},
                                          {"store_key", "0123456789abcdefghijklmnopqrstuvwxyz"},
                                          {"statistics_signing_key", 1000},
                                          {"statistics_signing_mask", 0x55}}));
    }
    // Waits by Host::Clock and keeps the game going through waitUntil() meanwhile.
    void pass(double seconds) {
        const double end = Host::Clock::seconds() + seconds;
        waitUntil([&] { return Host::Clock::seconds() > end; });
    }
    // The server counts all requests of a test, also those from before a restart. To wait for a
    // new one, add 1 to the number there was before.
    bool waitForRequest(const std::string& path, std::size_t count = 1) {
        return waitUntil([&] { return getRequests(path).size() >= count; });
    }
    // Keeps the order in which the requests came, so index 1 is the second request for this path.
    std::vector<TestServer::Request> getRequests(const std::string& path) const {
        std::vector<TestServer::Request> found = mServer.getRequests();
        std::erase_if(found, [&](const TestServer::Request& request) { return request.path != path; });
        return found;
    }

    // The fake page writes its loads and scripts here, and tests put cookies here for it. A new
    // start doesn't empty `loads`, so tests clear it before they wait for the page to load again.
    FakeWebView::Log mLog;
};

// Follows a player from guest to login and through two restarts. What was counted before the login
// is sent once, in the player's name, and the player is remembered until the server answers that
// the session is over.
TEST_F(AccountTest, ThePlayerLogsInAndKeepsTheirStatistics) {
    start();
    ASSERT_TRUE(waitForRequest("/games/play_mobile.json"));
    // There is no page at first. The login can be sent once the page exists and its last load has
    // "sleep" in its address.
    ASSERT_TRUE(waitUntil([&] {
        return mLog.page && !mLog.loads.empty() && mLog.loads.back().find("sleep") != std::string::npos;
    }));
    // The server calls them "Ducks" and "Time", so upper and lower case don't matter. Ducks are
    // added, 3 + 4 = 7, and the least time counts, which is 3. This gives {"1":7,"2":3}.
    for (const char* name : {"ducks", "time"})   // the server may not have defined them yet
        for (const int value : {3, 4})
            PelloriaAPI::submitStatistic(name, value);
    answerPlay({{"user_info", PellFields{{"id", 12}, {"username", "Anna"}}}, {"auth_token", "sesame"}});
    // The page talks to the game through addresses: the name of a command, ##sendToApp##, and then
    // JSON.
    mLog.page->goesTo(R"(login:##sendToApp##{"token": "sesame", "data": {"id": 12, "username": "Anna"}})");
    ASSERT_TRUE(waitForRequest("/statistic_records/mobile_submit.json"));
    // The key, plus all letters of 127{"1":7,"2":3}, each XORed with 0x55.
    std::uint64_t sum = 1000;
    // The sum starts at the key of 1000. The first letter, '1', is 0x31, and 0x31 ^ 0x55 is 100,
    // so it is 1100 after one step. The text begins with the player's id 12 and the game's id 7,
    // and the signature is the SHA-1 of the sum in decimal digits.
    for (const char letter : std::string(R"(127{"1":7,"2":3})"))
        sum += std::uint64_t(letter ^ 0x55);
    const PellFields expected = {{"game_id", "7"},
                                 {"s", PellUtils::sha1(std::to_string(sum))},
                                 {"stats", R"({"1":7,"2":3})"},
                                 {"user_id", "12"}};
    EXPECT_EQ(getRequests("/statistic_records/mobile_submit.json")[0].body,
              PellUtils::httpBodyFromParams(expected));
    EXPECT_EQ(PelloriaAPI::services().username, "Anna");
    EXPECT_TRUE(waitUntil([] { return PelloriaAPI::services().gameAuthToken == "sesame"; }))
        << "the token is set after the player, and the statistics may be sent before it";
    const double now = Host::Clock::seconds();
    // A minute is long enough to see whether the same values are sent again.
    ASSERT_TRUE(waitUntil([&] { return Host::Clock::seconds() > now + 60; }));
    EXPECT_EQ(getRequests("/statistic_records/mobile_submit.json").size(), 1u) << "the server has them";

    PelloriaAPI::shutdown();
    start();
    ASSERT_TRUE(waitUntil([] { return PelloriaAPI::services().userId == 12; })) << "also after a start";
    // The answer is changed before the restart, so the first play request of the new game already
    // gets the error.
    answerPlay({{"success", false}, {"error", "session"}});
    PelloriaAPI::shutdown();
    start();
    // One request comes from the first start, one from the login and one from each of the two
    // restarts.
    ASSERT_TRUE(waitForRequest("/games/play_mobile.json", 4));
    ASSERT_TRUE(waitUntil([] { return PelloriaAPI::services().userId == 0; }))
        << "until the server no longer knows the player";
}

// The server holds back its first answer until a newer value has been submitted. That answer names
// the old value, 5, and must not make the game believe that the 6 has been sent.
TEST_F(AccountTest, TheLastValueCountsWhileAnOlderOneIsBeingSent) {
    std::promise<void> newer;
    // A shared future lets the lambda be copied and lets more than one request wait. Once the
    // promise is kept, later requests get their answer without delay.
    mServer.setAnswer([isThere = newer.get_future().share()](const TestServer::Request& request) {
        if (request.path == "/games/play_mobile.json")
            return Reply{.body = R"({"statistics": [{"id": 3, "name": "Rank", "stat_type": "Replace"}]})"};
        if (request.path != "/statistic_records/mobile_submit.json")
            return Reply();
        // The limit keeps the server from waiting forever if the test fails before it keeps the
        // promise.
        isThere.wait_for(std::chrono::seconds(10));
        return Reply{.body = R"({"stats": {"3": 5}})"};
    });
    start();
    ASSERT_TRUE(waitUntil(
        [&] { return !mLog.loads.empty() && mLog.loads.back().find("sleep") != std::string::npos; }));
    mLog.page->goesTo(R"(login:##sendToApp##{"token": "sesame", "data": {"id": 12, "username": "Anna"}})");
    ASSERT_TRUE(waitUntil([] { return PelloriaAPI::services().userId == 12; }));
    PelloriaAPI::submitStatistic("Rank", 5);
    ASSERT_TRUE(waitForRequest("/statistic_records/mobile_submit.json"));
    PelloriaAPI::submitStatistic("Rank", 6);
    // The 6 is stored by now, so the answer to the 5 can only arrive after it.
    newer.set_value();
    ASSERT_TRUE(waitForRequest("/statistic_records/mobile_submit.json", 2));
    const std::string body = getRequests("/statistic_records/mobile_submit.json")[1].body;
    // The body is encoded for a form, so the expected text must be encoded in the same way before
    // the search.
    EXPECT_NE(body.find(PellUtils::encodeURIComponent(R"({"3":6})")), std::string::npos) << body;
}

TEST_F(AccountTest, ThePageForgetsAPlayerWhoLogsOut) {
    start();
    const auto isAsleep = [&] {
        return !mLog.loads.empty() && mLog.loads.back().find("sleep") != std::string::npos;
    };
    ASSERT_TRUE(waitUntil(isAsleep));
    const auto logIn = [&] {
        mLog.cookies = {{.name = "_pelloria_session", .value = "secret", .domain = {}}};
        mLog.page->goesTo(
            R"(login:##sendToApp##{"token": "sesame", "data": {"id": 12, "username": "Anna"}})");
        return waitUntil([] { return PelloriaAPI::services().userId == 12; });
    };
    answerPlay({{"user_info", PellFields{{"id", 12}, {"username", "Anna"}}}, {"auth_token", "sesame"}});
    ASSERT_TRUE(logIn());
    // The old loads are removed, so isAsleep() is true only after the page has loaded again.
    mLog.loads.clear();
    // The page got this cookie after its cookies were last copied.
    mLog.cookies.push_back({.name = "pell_sec", .value = "newer", .domain = {}});
    mLog.page->goesTo("logout:##sendToApp##");
    ASSERT_TRUE(waitUntil(isAsleep)) << "it loads again";
    EXPECT_EQ(PelloriaAPI::services().userId, 0);
    for (const Host::PanelWebView::Cookie& cookie : mLog.cookies)
        EXPECT_TRUE(cookie.name != "_pelloria_session" && cookie.name != "pell_sec")
            << "with this cookie, the player would be logged in again";

    ASSERT_TRUE(logIn());
    // The game still has Anna as its player, so it has to tell the page that her session is
    // invalid, and name her.
    mLog.page->goesTo(R"(load-info:##sendToApp##{"data": {}})");   // the page knows no player
    EXPECT_TRUE(waitUntil([&] {
        return std::ranges::any_of(mLog.scripts, [](const std::string& script) {
            return script.find(R"('invalidSession', {"username":"Anna"})") != std::string::npos;
        });
    }));
}

// The game's server redirects each play request to a second server. Cookies set by one must come
// back to that one and never reach the other, although both run on the same machine.
TEST_F(AccountTest, EachServerGetsOnlyItsOwnCookies) {
    TestServer other;
    other.setAnswer([](const TestServer::Request&) { return Reply{.headers = "Set-Cookie: foreign=1\r\n"}; });
    // Takes the port with its colon from the end of the address.
    const std::string port = other.getAddress().substr(other.getAddress().rfind(':'));
    mServer.setAnswer([&](const TestServer::Request& request) {
        if (request.path != "/games/play_mobile.json")
            return Reply();
        return Reply{.status = 302,
                     .headers = "Set-Cookie: pell_sec=secret\r\nLocation: http://127.0.0.1:x@localhost" +
                                port + "/\r\n"};
    });
    start();
    ASSERT_TRUE(waitUntil([&] { return mLog.page && !other.getRequests().empty(); }));
    // The login causes a second play request, the first one that can carry the cookies from the
    // answers before.
    mLog.page->goesTo(R"(login:##sendToApp##{"token": "sesame", "data": {"id": 12, "username": "Anna"}})");
    ASSERT_TRUE(waitUntil([&] { return other.getRequests().size() >= 2; }));
    PelloriaAPI::shutdown();   // before the servers are destroyed
    const std::string own = getRequests("/games/play_mobile.json").at(1).headers;
    EXPECT_NE(own.find("pell_sec=secret"), std::string::npos) << own;
    EXPECT_EQ(own.find("foreign"), std::string::npos) << own;
    // Neither text may be in the headers of any request that the second server gets.
    for (const TestServer::Request& request : other.getRequests())
        for (const char* secret : {"pell", "bW9iaWxlYXBp"})
            EXPECT_EQ(request.headers.find(secret), std::string::npos) << request.headers;
}

// However often the player leaves and comes back, a server that is down gets one request every ten seconds,
// and the game hears from it soon after it is back.
TEST_F(AccountTest, AServerThatIsDownIsAskedEveryTenSeconds) {
    start();
    ASSERT_TRUE(waitForRequest("/games/play_mobile.json"));
    mServer.setAnswer([](const TestServer::Request&) { return Reply{.status = 503}; });
    // The clock jumps ahead, so that the first return to the game isn't held up by the request
    // made at the start.
    Host::Clock::advance(100);
    for (int i = 0; i < 5; ++i) {
        PelloriaAPI::applicationDidEnterBackground();
        PelloriaAPI::applicationWillEnterForeground();
        const std::size_t asked = getRequests("/games/play_mobile.json").size();
        ASSERT_TRUE(waitForRequest("/games/play_mobile.json", asked + 1));
    }
    const std::size_t before = getRequests("/games/play_mobile.json").size();
    pass(100);
    // One request every ten seconds makes ten in 100 seconds, and one more may have been due
    // already.
    EXPECT_LE(getRequests("/games/play_mobile.json").size(), before + 11);
    // This answer has the status of a success but isn't JSON. The game must go on asking until it
    // gets a real one.
    mServer.setAnswer([](const TestServer::Request&) { return Reply{.body = "<p>We'll be back soon.</p>"}; });
    pass(20);
    answerPlay({{"user_info", PellFields{{"id", 12}, {"username", "Anna"}}}});
    EXPECT_TRUE(waitUntil([] { return PelloriaAPI::services().userId == 12; }));
}

// While `isSlow`, the server doesn't answer play requests. Each answer is about the player who has sent the
// request.
TEST_F(AccountTest, ALateAnswerChangesNoOtherPlayer) {
    // The server reads these on its own thread while the test changes them, so they are atomic.
    // `guest` only ever points to string literals, which last as long as the program.
    std::atomic<bool> isSlow = true;
    std::atomic<const char*> guest = R"({"user_info": {"id": 0, "username": "Guest"}})";
    mServer.setAnswer([&](const TestServer::Request& request) {
        const bool isAnna = request.headers.find("_pelloria_session=anna") != std::string::npos;
        // The body is chosen before the wait, so a late answer is still about the player who
        // asked, whatever has changed since then.
        const std::string body =
            isAnna ? R"({"user_info": {"id": 12, "username": "Anna"}, "auth_token": "sesame"})"
                   : guest.load();
        // Waits in steps of a millisecond and gives up after 5000 of them, so a failed test
        // doesn't block the server for good.
        for (int i = 0; isSlow && request.path == "/games/play_mobile.json" && i < 5000; ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return Reply{.body = body};
    });
    const auto logIn = [&] {
        mLog.cookies = {{.name = "_pelloria_session", .value = "anna", .domain = "127.0.0.1"}};
        mLog.page->goesTo(
            R"(login:##sendToApp##{"token": "sesame", "data": {"id": 12, "username": "Anna"}})");
        return waitUntil([] { return PelloriaAPI::services().userId == 12; });
    };
    // A guest's request may be answered with a guest or with an error about the session. Neither
    // may log out a player who has logged in meanwhile.
    for (const char* answer : {guest.load(), R"({"success": false, "error": "session"})"}) {
        SCOPED_TRACE(answer);
        guest = answer;
        isSlow = true;
        // Without cookies, the first request of this round is a guest's.
        mLog.cookies.clear();
        const std::size_t before = getRequests("/games/play_mobile.json").size();
        start();
        ASSERT_TRUE(waitForRequest("/games/play_mobile.json", before + 1));
        ASSERT_TRUE(waitUntil([&] {
            return mLog.page && !mLog.loads.empty() && mLog.loads.back().find("sleep") != std::string::npos;
        }));
        // Anna logs in while the guest's request is still waiting for its answer.
        ASSERT_TRUE(logIn());
        isSlow = false;   // now the guest's request is answered
        pass(50);
        EXPECT_EQ(PelloriaAPI::services().userId, 12);

        // Now the other way round: Anna's request waits while she logs out, and its answer must
        // not log her in again.
        isSlow = true;
        const std::size_t asked = getRequests("/games/play_mobile.json").size();
        PelloriaAPI::applicationDidEnterBackground();
        // After 100 seconds away, the game asks the server again as soon as it returns.
        Host::Clock::advance(100);
        PelloriaAPI::applicationWillEnterForeground();
        ASSERT_TRUE(waitForRequest("/games/play_mobile.json", asked + 1));
        mLog.page->goesTo("logout:##sendToApp##");
        ASSERT_TRUE(waitUntil([] { return PelloriaAPI::services().userId == 0; }));
        isSlow = false;   // now Anna's request is answered
        pass(50);
        EXPECT_EQ(PelloriaAPI::services().username, "Guest");
        PelloriaAPI::shutdown();
        // The next round must wait for its own page, not find the loads of this one.
        mLog.loads.clear();
    }
}

// The publisher's site may know the player by a cookie.
TEST_F(AccountTest, APlayerKnownToTheServerOrThePageIsLoggedInCompletely) {
    // In the first round, the server's answer names the player. In the second, the page does, with
    // an id and a token but no user name.
    for (const bool isPage : {false, true}) {
        SCOPED_TRACE(isPage);
        // The ids differ because the server keeps the requests of both rounds. With the same id,
        // the second round could pass thanks to a request from the first.
        const std::string id = isPage ? "13" : "12";
        answerPlay();
        start();
        ASSERT_TRUE(waitUntil([&] {
            return mLog.page && !mLog.loads.empty() && mLog.loads.back().find("sleep") != std::string::npos;
        }));
        // Submitted while the player is still a guest. It must reach the server under the id of
        // the player who turns up afterwards.
        PelloriaAPI::submitStatistic("ducks", 3);
        answerPlay({{"user_info", PellFields{{"id", std::stoi(id)}, {"username", "Anna"}}},
                    {"auth_token", "sesame" + id}});
        if (isPage) {
            mLog.page->goesTo("load-info:##sendToApp##{\"token\": \"sesame13\", \"data\": {\"id\": 13}}");
        } else {
            PelloriaAPI::applicationDidEnterBackground();
            // The long absence makes the game ask the server on its return, and the new answer has
            // the player in it.
            Host::Clock::advance(100);
            PelloriaAPI::applicationWillEnterForeground();
        }
        EXPECT_TRUE(waitUntil([&] {
            return std::ranges::any_of(getRequests("/statistic_records/mobile_submit.json"),
                                       [&](const TestServer::Request& request) {
                                           return request.body.find("user_id=" + id) != std::string::npos;
                                       });
        }));
        EXPECT_TRUE(waitUntil([&] { return PelloriaAPI::services().gameAuthToken == "sesame" + id; }));
        EXPECT_EQ(PelloriaAPI::services().userId, std::stoi(id));
        mLog.page->goesTo("logout:##sendToApp##");
        // The server no longer names a player, so the next round can start with a guest again.
        answerPlay();
        ASSERT_TRUE(waitUntil([] { return PelloriaAPI::services().userId == 0; }));
        PelloriaAPI::shutdown();
        mLog.loads.clear();
    }
}

// Without an answer from the server, a game only has the tokens that it has stored.
TEST_F(AccountTest, EachGameKeepsItsOwnTokens) {
    mServer.setAnswer([](const TestServer::Request&) { return Reply{.status = 503}; });
    const auto startAndWait = [&](int gameId) {
        mLog.loads.clear();
        start(gameId);
        return waitUntil(
            [&] { return !mLog.loads.empty() && mLog.loads.back().find("sleep") != std::string::npos; });
    };
    // The id goes into the JSON as a number and the token as a text. The login is complete when
    // the token has arrived.
    const auto logIn = [&](const std::string& id, const std::string& token) {
        mLog.page->goesTo("login:##sendToApp##{\"token\": \"" + token + "\", \"data\": {\"id\": " + id +
                          "}}");
        return waitUntil([&] { return PelloriaAPI::services().gameAuthToken == token; });
    };
    // Looks for the token in the scripts that the game runs after the page has reported
    // "initialized". The caller writes it as JSON, so a text needs its own quotes, while null has
    // none.
    const auto hasCharacterToken = [&](const std::string& token) {
        mLog.scripts.clear();
        mLog.page->goesTo("initialized:##sendToApp##{}");
        return waitUntil([&] {
            return std::ranges::any_of(mLog.scripts, [&](const std::string& script) {
                return script.find("\"character_token\":" + token) != std::string::npos;
            });
        });
    };
    ASSERT_TRUE(startAndWait(7));
    ASSERT_TRUE(logIn("12", "sesame"));
    PelloriaAPI::setCharacterToken("duck");
    PelloriaAPI::shutdown();

    // Game 8 finds player 12, who logged in to game 7, since games share the player. It has
    // neither the login token nor the character token of game 7.
    ASSERT_TRUE(startAndWait(8));
    EXPECT_EQ(PelloriaAPI::services().userId, 12);
    EXPECT_EQ(PelloriaAPI::services().gameAuthToken, "");
    EXPECT_TRUE(hasCharacterToken("null"));
    ASSERT_TRUE(logIn("13", "poppy"));
    PelloriaAPI::setCharacterToken("goose");
    PelloriaAPI::shutdown();

    // Back in game 7, the player is now 13, who logged in to game 8. The token of player 12 must
    // not be used for 13, but the game's character token is still there.
    ASSERT_TRUE(startAndWait(7));
    EXPECT_EQ(PelloriaAPI::services().userId, 13);
    EXPECT_EQ(PelloriaAPI::services().gameAuthToken, "") << "the game's token belongs to player 12";
    EXPECT_TRUE(hasCharacterToken("\"duck\""));
    // This login brings no token, so "sesame" can only come from what game 7 stored for player 12.
    mLog.page->goesTo(R"(login:##sendToApp##{"data": {"id": 12}})");
    EXPECT_TRUE(waitUntil([] { return PelloriaAPI::services().gameAuthToken == "sesame"; }));
}

TEST_F(AccountTest, AnAnswerMayHaveOnlyANewToken) {
    // The answer has no user_info. Its token replaces the one from the login, but the player's
    // name must stay.
    answerPlay({{"auth_token", "newer"}});
    start();
    ASSERT_TRUE(waitUntil(
        [&] { return !mLog.loads.empty() && mLog.loads.back().find("sleep") != std::string::npos; }));
    mLog.page->goesTo(R"(login:##sendToApp##{"token": "sesame", "data": {"id": 12, "username": "Anna"}})");
    EXPECT_TRUE(waitUntil([] { return PelloriaAPI::services().gameAuthToken == "newer"; }));
    EXPECT_EQ(PelloriaAPI::services().username, "Anna");
}

TEST_F(AccountTest, WithoutAGameIdThePlayerIsAGuest) {
    // Nothing is waited for here: a guest's id of 0 and this fixed token are there as soon as
    // initialize() returns.
    PelloriaAPI::initialize(settings());
    EXPECT_EQ(PelloriaAPI::services().userId, 0);
    EXPECT_EQ(PelloriaAPI::services().gameAuthToken, "Rzudi_Ltlt_Lwzs_Osfpk");
}

TEST_F(AccountTest, ThePagesLastCookiesAreKeptForTheNextStart) {
    start();
    ASSERT_TRUE(waitUntil([&] { return mLog.page != nullptr; }));
    // The page gets its cookie right before the end, so shutdown() is the last chance to copy it.
    mLog.cookies = {{.name = "pell_svid", .value = "visitor", .domain = "127.0.0.1"}};
    PelloriaAPI::shutdown();
    mLog.cookies.clear();   // a page's cookies without an expiry date are gone when it closes
    start();
    // The value of the cookie pell_svid comes back as the property site_visitor_id.
    EXPECT_TRUE(
        waitUntil([] { return PelloriaAPI::getAutoProperty("site_visitor_id") == PellValue("visitor"); }));
}

TEST_F(AccountTest, APlayerIsRememberedFromTheirLoginOn) {
    start();
    ASSERT_TRUE(waitUntil(
        [&] { return !mLog.loads.empty() && mLog.loads.back().find("sleep") != std::string::npos; }));
    // The page gets this cookie after the game has started, so the game has to fetch it from the
    // page for the request that follows the login.
    mLog.cookies = {{.name = "m_pass", .value = "duck", .domain = "127.0.0.1", .expires = 1'900'000'000}};
    // With the first request out of the way, index 1 below is the one caused by the login.
    ASSERT_TRUE(waitForRequest("/games/play_mobile.json"));
    mLog.page->goesTo(R"(login:##sendToApp##{"token": "sesame", "data": {"id": 12, "username": "Anna"}})");
    ASSERT_TRUE(waitForRequest("/games/play_mobile.json", 2));
    EXPECT_NE(getRequests("/games/play_mobile.json")[1].headers.find("m_pass=duck"), std::string::npos);
}

// The server may have ended the player's session since the last start.
TEST_F(AccountTest, TheFirstRequestRemembersThePlayerUntilTheyLogOut) {
    const std::string play = "/games/play_mobile.json";
    // Restarts the game and tells whether the very first request of the new start carries the
    // cookie. Index `before` is that request, as `before` older ones come ahead of it. The first
    // call shuts down before this test has started a game.
    const auto isRemembered = [&] {   // after a new start
        PelloriaAPI::shutdown();
        mLog.loads.clear();
        const std::size_t before = getRequests(play).size();
        start();
        EXPECT_TRUE(waitForRequest(play, before + 1));
        EXPECT_TRUE(waitUntil([&] { return mLog.page && !mLog.loads.empty(); }));
        return getRequests(play).at(before).headers.find("m_pass=duck") != std::string::npos;
    };
    const auto isForgotten = [&] {
        return std::ranges::count(mLog.cookies, "m_pass", &Host::PanelWebView::Cookie::name) == 0;
    };
    // In the second round, the game ends right after the logout, without waiting for the page to
    // lose its cookie. The logout must still hold at the next start.
    for (const bool quitsAtOnce : {false, true}) {
        answerPlay({{"user_info", PellFields{{"id", 12}, {"username", "Anna"}}}});
        EXPECT_FALSE(isRemembered());
        // The cookie is only in the page so far. The shutdown at the beginning of isRemembered()
        // has to take it over for the new start.
        mLog.cookies = {{.name = "m_pass", .value = "duck", .domain = "127.0.0.1", .expires = 1'900'000'000}};
        EXPECT_TRUE(isRemembered());
        answerPlay();
        mLog.page->goesTo("logout:##sendToApp##");
        // If the player quits at once, waitUntil() isn't called at all, because || stops at the
        // first true value.
        EXPECT_TRUE(quitsAtOnce || waitUntil(isForgotten));
        EXPECT_FALSE(isRemembered()) << quitsAtOnce;
        EXPECT_TRUE(isForgotten()) << "the page's cookies last longer than the game";
    }
}

TEST_F(AccountTest, AGuestMayLookUpThePasswordInAnotherWindow) {
    start();
    PelloriaAPI::mobile()->openPelloriaWindow();
    ASSERT_TRUE(waitUntil([&] { return mLog.page != nullptr; }));
    // A guest's session stays while the window is open, even if the player switches to another
    // app. Once the window is closed, switching away removes it. The window is open in the first
    // round and closed at its end.
    for (const bool isOpen : {true, false}) {
        mLog.cookies = {{.name = "_pelloria_session", .value = "begun", .domain = "127.0.0.1"}};
        PelloriaAPI::applicationWillResignActive();
        const double end = Host::Clock::seconds() + 50;
        const auto hasSession = [&] {
            return std::ranges::count(mLog.cookies, "_pelloria_session", &Host::PanelWebView::Cookie::name) >
                   0;
        };
        // That a cookie stays can only be shown by letting time pass, here 50 seconds. That it
        // goes can be waited for directly.
        waitUntil([&] { return isOpen ? Host::Clock::seconds() > end : !hasSession(); });
        EXPECT_EQ(hasSession(), isOpen);
        PelloriaAPI::mobile()->closePelloriaWindow();
        ASSERT_TRUE(waitUntil([] { return !PelloriaAPI::mobile()->isPelloriaWindowOpen(); }));
    }
}

TEST_F(AccountTest, ThePanelsChatGetsItsTokenWheneverItAsks) {
    start();
    ASSERT_TRUE(waitUntil(
        [&] { return !mLog.loads.empty() && mLog.loads.back().find("sleep") != std::string::npos; }));
    for (int time = 0; time < 2; ++time) {   // a page that loads again doesn't know the first answer
        // Without this, the second round would find the answer of the first.
        mLog.scripts.clear();
        // The page asks before the game has set the token, so the request must be remembered until
        // setCharacterToken() is called. In the second round, the same token is set again and must
        // still be sent.
        mLog.page->goesTo("request-character-token:##sendToApp##{}");
        PelloriaAPI::setCharacterToken("duck");
        EXPECT_TRUE(waitUntil([&] {
            return std::ranges::any_of(mLog.scripts, [](const std::string& script) {
                return script.find(R"('character-token', {"value":"duck"})") != std::string::npos;
            });
        })) << time;
    }
    // Two unread messages of the guild are reported just before the game ends, and the new start
    // must still know about them.
    mLog.page->goesTo("notification-info:##sendToApp##"
                      R"({"data": {"count": 2, "type": "chat", "params": {"category": "guild"}}})");
    PelloriaAPI::shutdown();
    start();
    EXPECT_TRUE(waitUntil([] { return PelloriaAPI::services().hasUnreadGuildMessages; }))
        << "the player hasn't read them yet";
}

TEST_F(AccountTest, AWrongClockIsReported) {
    struct Case {
        std::int64_t off;   // seconds
        std::string filter;
        bool isTold;
    };
    // A difference of 299 seconds isn't worth an event, but 360 seconds is. At -4000 seconds, the
    // event also names a filter.
    for (const Case& c : {Case{299, "", false}, {360, "", true}, {-4000, "time_skew", true}}) {
        SCOPED_TRACE(c.off);
        // The clock stands still and frames take no time, so the difference the game finds is
        // exactly `off`.
        Host::Clock::stop(1'800'000'000);
        mFrameTime = 0;
        // Dates count milliseconds. With an `off` of 299, the server is behind: it is 07:55:01
        // there when the player's clock shows 08:00:00.
        const PellUtils::Date server = PellUtils::now() - c.off * 1000;
        std::string time =
            PellUtils::utcFormattedISODate(server).substr(0, 19) + " +0000";   // 2027/01/15 08:00:00 +0000
        // Turns the ISO form 2027-01-15T07:55:01 into 2027/01/15 07:55:01 by replacing both
        // hyphens and the T.
        for (const int place : {4, 7})
            time[std::size_t(place)] = '/';
        time[10] = ' ';
        answerPlay({{"time", time}});
        // The server keeps the events and requests of the earlier cases, so only those after these
        // numbers belong to this one.
        const std::size_t before = mServer.getEvents().size(),
                          plays = getRequests("/games/play_mobile.json").size();
        start();
        ASSERT_TRUE(waitForRequest("/games/play_mobile.json", plays + 1));
        ASSERT_TRUE(waitUntil([&] { return PelloriaAPI::getAutoProperty("time_skew") == PellValue(c.off); }));
        PelloriaAPI::shutdown();
        int told = 0;
        const std::vector<PellValue> events = mServer.getEvents();
        for (std::size_t i = before; i < events.size(); ++i)
            if (events[i]["event_type"].getText() == "invalid_states") {
                ++told;
                EXPECT_EQ(events[i]["payload"]["reason"], PellValue("bad_timestamp"));
                EXPECT_EQ(events[i]["payload"]["filter_type"].getText(), c.filter);
            }
        // As a number, true is 1, so a difference that is told must be told exactly once.
        EXPECT_EQ(told, c.isTold);
    }
}

TEST_F(AccountTest, ThePlayerIsAskedForConsentOnce) {
    answerPlay({{"config", PellFields{{"gdpr_policy_version", 3}, {"gdpr_target_guests", true}}}});
    int asked = 0;
    // The presenter accepts at once in the first run. In the second, the stored consent must keep
    // the question from being shown, although the server still asks for the same policy version.
    for (int run = 0; run < 2; ++run) {
        start();
        PelloriaAPI::setAlertPresenter([&](const PellAlert& alert, const std::function<void()>& pressed) {
            ++asked;
            EXPECT_EQ(alert.button, "ACCEPT");
            pressed();
        });
        ASSERT_TRUE(waitForRequest("/games/play_mobile.json", std::size_t(run) + 1));
        const double now = Host::Clock::seconds();
        // The 50 seconds more give a second question time to appear.
        ASSERT_TRUE(waitUntil([&] { return asked == 1 && Host::Clock::seconds() > now + 50; }));
        PelloriaAPI::shutdown();
    }
    EXPECT_EQ(asked, 1);
}

TEST_F(AccountTest, TheGameMayCallShutdownInACallback) {
    // This makes the game ask for consent, which the last case needs for its alert.
    answerPlay({{"config", PellFields{{"gdpr_policy_version", 3}, {"gdpr_target_guests", true}}}});
    bool hasEnded = false;
    // `hasEnded` is set after shutdown() has returned, so a shutdown that hangs fails the test.
    const auto end = [&] {
        PelloriaAPI::shutdown();
        hasEnded = true;
    };
    std::function<void()> accept;
    const std::function<void()> cases[] = {
        [&] {
            PelloriaAPI::setAutoEventListener([&](const std::string&, const PelloriaAPI::Fields&) { end(); });
        },
        [&] { PelloriaAPI::setApiEventListener([&](const std::string&, const std::string&) { end(); }); },
        [&] {
            PelloriaAPI::setCommonProperties([&] {
                end();
                return PelloriaAPI::Fields();
            });
            // The common properties are asked for when there is an event to add them to.
            PelloriaAPI::addEvent("digs", {});
        },
        [&] {
            PelloriaAPI::setAlertPresenter([&](const PellAlert&, const std::function<void()>& pressed) {
                // Kept so that it can be called after the game has ended.
                accept = pressed;
                end();
            });
        }};
    for (const std::function<void()>& listen : cases) {
        hasEnded = false;
        // The case before has shut the game down, so each one needs its own start.
        start();
        listen();
        EXPECT_TRUE(waitUntil([&] { return hasEnded; })) << &listen - cases;
    }
    accept();   // the question may still be on the screen
}

TEST(PellBadgeManager, ABadgeIsWonWithItsLastTask) {
    const TestFolder folder;
    PellStore store;
    store.open(folder.path + "/store");
    PellBadgeManager badges(store);
    badges.createTables();
    // The badges look up statistics in this table. It is made by hand here, with only an id and a
    // type, so that no statistics manager is needed.
    store.run("CREATE TABLE PellStatistic (id, stat_type)");
    store.run("INSERT INTO PellStatistic VALUES (1, 'Add'), (2, 'Min')");
    // The quota is the least sum for a statistic of type Add and the greatest value allowed for
    // Min.
    const auto task = [](int id, int statistic, int quota) {
        return PellFields{{"id", id}, {"statistic_id", statistic}, {"quota", quota}};
    };
    PellFields badge = {
        {"id", 5}, {"accomplishment_tasks", PellValue::List{task(1, 1, 10), task(2, 2, 30), task(3, 9, 1)}}};
    // The list also has an entry that isn't a badge and has to be skipped.
    badges.update(PellValue::List{badge, "no badge"});
    EXPECT_EQ(store.run("SELECT id FROM PellAccomplishmentTask").size(), 2u) << "statistic 9 isn't defined";
    // Statistic 2 has to come down to 30, so 40 isn't enough. Statistic 1 reaches its 10 next, but
    // the badge needs both tasks. Only the 30 completes it.
    badges.updateProgress(12, 2, 40);
    badges.updateProgress(12, 1, 10);
    EXPECT_FALSE(badges.isCompleted(5, 12)) << "40 seconds are too many";
    badges.updateProgress(12, 2, 30);
    EXPECT_TRUE(badges.isCompleted(5, 12));
    EXPECT_EQ(store.run("SELECT * FROM PellUserBadge WHERE user_id = 12").size(), 1u);
    // One task is left, with a quota of 99. Player 12 only has 10 of it, but has already won the
    // badge.
    badge["accomplishment_tasks"] = PellValue::List{task(1, 1, 99)};
    badges.update(PellValue::List{badge});
    EXPECT_EQ(store.run("SELECT id FROM PellAccomplishmentTask").size(), 1u)
        << "tasks that the server no longer names are deleted";
    EXPECT_TRUE(badges.isCompleted(5, 12)) << "but what was won stays";
    badges.updateProgress(13, 1, 99);
    EXPECT_EQ(store.run("SELECT * FROM PellUserBadge WHERE user_id = 13").size(), 1u) << "won at once";
}

TEST(PellStatisticsManager, ValuesFromBeforeTheDefinitionCount) {
    const TestFolder folder;
    PellBase base(PellSettings(7, "", {}));
    base.http.startOpQueue();   // a closed queue would delay the end by half a second
    base.store.open(folder.path + "/store");
    PellStatisticsManager statistics(base);
    statistics.createTables();
    // The server hasn't defined this statistic yet, so its type is unknown and the 3 must be kept
    // until it is. The type turns out to be Add, so the 4 submitted later makes it 7.
    statistics.submit(3, "ducks", 12);
    statistics.updateStatistics(
        PellValue::List{PellFields{{"id", 1}, {"name", "Ducks"}, {"stat_type", "Add"}}}, nullptr);
    statistics.submit(4, "ducks", 12);
    EXPECT_EQ(base.store.first("SELECT value FROM PellStatisticRecord").at("value"), PellValue(7));
}

TEST(PellStatistic, TakesNewValuesByItsType) {
    struct Case {
        const char* type;
        std::int64_t afterBoth;   // the result of the values 3 and 4
    };
    // The null stands for no value yet, so the 3 is taken as it is and the 4 is then combined with
    // it. The type may be in lower case, like "max", and an unknown one such as "Odd" replaces the
    // old value.
    for (const Case& c : {Case{"Min", 3}, {"max", 4}, {"Replace", 4}, {"Add", 7}, {"Odd", 4}})
        EXPECT_EQ(PellStatistic::update(PellStatistic::update(nullptr, 3, c.type), 4, c.type),
                  PellValue(c.afterBoth))
            << c.type;
}

TEST(PellSharedDataStore, ReadsWhatOtherGamesWrote) {
    const std::string key = "0123456789abcdefghijklmnopqrstuvwxyz";
    // A fixed pair is needed besides the round trips below, which would still succeed if encode()
    // and decode() changed in the same way and no longer matched the data of other games.
    EXPECT_EQ(PellSharedDataStore::decode(key, "y3jfx78ZAA=="), "abc");
    // The texts cover the empty one, letters of several bytes, and a length far beyond the 36
    // characters of the key.
    for (const std::string& text : {std::string(), std::string("Zoë 🦆"), std::string(70'000, 'x')})
        EXPECT_EQ(PellSharedDataStore::decode(key, PellSharedDataStore::encode(key, text)), text);
    EXPECT_EQ(PellSharedDataStore::decode(key, "broken"), "");
}

}
