// A game's events reach the publisher's server exactly once, whatever happens to the connection, the server
// or the game.

#include "publisher/events/PellAnalyticsWrapper.h"
#include "tests/FullDisk.h"
#include "tests/publisher/PublisherTest.h"

#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <optional>
#include <set>

namespace {

using EventsTest = PublisherTest;
using Reply = TestServer::Reply;

// The library itself makes installs and session_starts, the game makes digs. They have to arrive
// in this order, since the checks below pick them by index.
TEST_F(EventsTest, TheFirstStartIsReported) {
    PelloriaAPI::initialize(settings());
    PelloriaAPI::setCommonProperties([] { return PelloriaAPI::Fields{{"a", 1}, {"b", 1}}; });
    // Three sources compete for a field here. b is 1 in the common properties and 2 in the event,
    // so 2 must arrive. The session_id given as "mine" must give way to the one that the library
    // puts into session_starts as well.
    PelloriaAPI::addEvent("digs", {{"b", 2}, {"session_id", "mine"}});
    ASSERT_TRUE(waitForEvents(3)) << names();
    EXPECT_EQ(names(), "installs session_starts digs");

    const std::vector<PellValue> events = mServer.getEvents();
    // An install is recorded before a session is counted, hence 0 here and 1 in the session_starts
    // that follows.
    EXPECT_EQ(events[0]["payload"]["num_sessions"], PellValue(0));
    const PellValue& start = events[1]["payload"];
    EXPECT_EQ(start["is_from_background"], PellValue(false));
    EXPECT_EQ(start["num_sessions"], PellValue(1));
    EXPECT_EQ(start["days_played"], PellValue(1));
    EXPECT_EQ(start["a"], PellValue(1)) << "set after the start, but in time";
    const PellValue& digs = events[2]["payload"];
    EXPECT_EQ(digs["b"], PellValue(2)) << "the event's own field wins over the common one";
    EXPECT_EQ(digs["session_id"], start["session_id"]) << "and the library's over both";
    // The events form a chain by their ids: digs names session_starts, which was recorded just
    // before it.
    EXPECT_EQ(digs["previous_device_event_id"], start["device_event_id"]);

    const TestServer::Request request = mServer.getRequests()[0];
    EXPECT_EQ(request.method + " " + request.path, "POST /well");
    EXPECT_NE(request.headers.find("X-Api-Key: secret\r\n"), std::string::npos);
    EXPECT_NE(request.headers.find("Content-Type: application/json\r\n"), std::string::npos);
    EXPECT_EQ(PelloriaAPI::getFirstPlayTime(), digs["first_play_time"].getText());
}

TEST_F(EventsTest, TheGameMayUseJsonText) {
    PelloriaAPI::initializeJson(0, "", PellValue(settings({{"bundle_id", "well"}})).print());
    PelloriaAPI::setCommonProperties([] { return PelloriaAPI::Fields{{"old", 1}}; });
    // One valid object, then an empty text, a list and a text that breaks off. The last three give
    // no fields, but their events must still be sent with the properties of the third argument.
    // That makes four digs after installs and session_starts, six events in all.
    for (const char* fields : {R"({"level": 3, "tools": ["spade"]})", "", "[1]", R"({"level": )"})
        PelloriaAPI::addEventJson("digs", fields, R"({"story": 2})");
    ASSERT_TRUE(waitForEvents(6)) << names();
    EXPECT_EQ(names(), "installs session_starts digs digs digs digs");
    // Indexes 2 to 5 are the four digs, and index 2 is the one with valid fields. A key that is
    // absent compares equal to an empty PellValue. This also shows that properties passed along
    // with an event replace those of the callback: story arrives, old doesn't.
    for (int i = 2; i < 6; ++i) {
        const PellValue payload = mServer.getEvents()[std::size_t(i)]["payload"];
        EXPECT_EQ(payload["level"], i == 2 ? PellValue(3) : PellValue()) << i;
        EXPECT_EQ(payload["tools"].getList().size(), i == 2 ? 1u : 0u) << i;
        EXPECT_EQ(payload["story"], PellValue(2)) << i;
        EXPECT_EQ(payload["old"], PellValue()) << i;
    }
    EXPECT_NE(PelloriaAPI::getAutoPropertiesJson().find(R"("bundle_id":"well")"), std::string::npos);
}

TEST_F(EventsTest, EachCollectionGoesToItsServices) {
    struct Recorder : PellAttributionClient {
        // Keeps a reference, so the test's vector has to live until the library has stopped using
        // the client, which it owns.
        explicit Recorder(std::vector<std::string>& calls) : calls(calls) {}
        void start(const std::string& token, bool, std::function<void(const Attribution&)>) override {
            calls.push_back("start " + token);
        }
        void trackEvent(const std::string& token, const std::string& props) override {
            const PellValue fields = PellValue::parse(props).value_or(PellValue());
            // Notes which fields came along without depending on their values: " session" for the
            // library's session_id, " level" for the field that the game adds below.
            calls.push_back(token + (fields["session_id"].isText() ? " session" : "") +
                            (fields["level"].isNull() ? "" : " level"));
        }
        void setOpenURL(const std::string& url) override { calls.push_back("opened by " + url); }
        void setPushToken(const std::string&) override {}
        Attribution getAttribution() override { return {}; }
        std::vector<std::string>& calls;
    };
    std::vector<std::string> calls;
    PelloriaAPI::setAttributionClient(std::make_unique<Recorder>(calls));
    // Comes before initialize, so the library has to keep the address and hand it over after the
    // client has started. The expected calls have "opened by" in second place for this reason.
    PelloriaAPI::willOpenUrl("well://ducks");
    PelloriaAPI::initialize(settings({{"adjust.app_token", "app"},
                                      {"adjust.environment", "production"},
                                      {"adjust.install", "inst01"},
                                      {"adjust.session", "sess01"},
                                      {"auto_analytics_filter", "invalid_states,idfa"}}));
    // session_starts belongs to the library, so the game's own doesn't arrive as a second one.
    // swrve.x and strata.x reach neither the server nor the client, adjust.abc123 goes to the
    // client as abc123, and the last two go to the server.
    for (const char* name :
         {"session_starts", "swrve.x", "strata.x", "adjust.abc123", "invalid_states", "digs"})
        PelloriaAPI::addEvent(name, {{"level", 3}});
    ASSERT_TRUE(waitForEvents(4)) << names();
    EXPECT_EQ(names(), "installs session_starts invalid_states digs")
        << "a filtered name is free for the game";
    EXPECT_FALSE(mServer.getEvents()[3]["payload"].getMap().contains("idfa"));
    // The calls are compared after the shutdown, when no further one can be added. None of them
    // ends in " level": the client gets the session_id but not the game's level.
    PelloriaAPI::shutdown();
    EXPECT_EQ(calls, (std::vector<std::string>{"start app", "opened by well://ducks", "inst01",
                                               "sess01 session", "abc123 session"}));
}

TEST_F(EventsTest, NoEventIsLostOrDoubledWhileTheServerFails) {
    PelloriaAPI::initialize(settings({{"auto_analytics_mode", "DISABLE_ALL"}}));
    mServer.setAnswer([](const TestServer::Request&) { return Reply{.status = 503}; });
    // Numbers 0 to 100 are one more than the hundred that are kept, so 0 is dropped here. Number
    // 101, added after the restart, pushes out 1, which leaves 2 to 101.
    for (int i = 0; i < 101; ++i)
        PelloriaAPI::addEvent("digs", {{"number", i}});
    // Two requests mean that the events were tried again after a 503, so a repeated attempt is
    // covered before the restart.
    ASSERT_TRUE(waitUntil([&] { return mServer.getRequests().size() >= 2; }));
    PelloriaAPI::shutdown();

    PelloriaAPI::initialize(settings({{"auto_analytics_mode", "DISABLE_ALL"}}));
    mServer.setAnswer([](const TestServer::Request&) { return Reply(); });
    PelloriaAPI::addEvent("digs", {{"number", 101}});
    ASSERT_TRUE(waitForEvents(100));
    EXPECT_EQ(mServer.getEvents()[0]["payload"].getMap().size(), 2u) << "the number, and a warning";
    // insert reports false in second for a number that is already there, so an event that was
    // accepted twice fails here with its text.
    std::set<std::int64_t> numbers;
    for (const PellValue& event : mServer.getEvents())
        EXPECT_TRUE(numbers.insert(event["payload"]["number"].getInteger()).second) << event.print();
    EXPECT_EQ(*numbers.begin(), 2) << "only the newest hundred are kept";
    EXPECT_EQ(*numbers.rbegin(), 101);
    EXPECT_EQ(mServer.getMostAtOnce(), 1);

    // Unlike 503, a 400 is final: the server has refused these events, and sending them again
    // would block the ones behind them.
    mServer.setAnswer([](const TestServer::Request&) { return Reply{.status = 400}; });
    const std::size_t before = mServer.getRequests().size();
    PelloriaAPI::addEvent("digs", {{"number", 102}});
    ASSERT_TRUE(waitUntil([&] { return mServer.getRequests().size() > before; }));
    mServer.setAnswer([](const TestServer::Request&) { return Reply(); });
    // Leaves time to handle the 400 while the server already accepts events again. If 102 were
    // still waiting, it would be sent now and arrive as the 101st event in place of 103.
    for (int i = 0; i < 50; ++i, std::this_thread::sleep_for(std::chrono::milliseconds(1)))
        frame();
    PelloriaAPI::addEvent("digs", {{"number", 103}});
    ASSERT_TRUE(waitForEvents(101));
    EXPECT_EQ(mServer.getEvents().back()["payload"]["number"], PellValue(103))
        << "rejected events aren't sent again";
    expectSwiftFrames();
}

TEST_F(EventsTest, CopiesOfAGameThatRunAtOnceKeepTheEventsOfAll) {
    // Stands for one running game. PelloriaAPI holds a single state for the process, so several
    // games at once are built from the parts below it.
    struct Copy {
        Copy(const PelloriaAPI::Fields& settings, std::string event)
            : base(PellSettings(0, "", settings)), lastEvent(std::move(event)) {
            base.http.startOpQueue();
            // The store must be open and the saved values loaded before the upload starts from
            // them. The three steps share one job on the storage queue, and the constructor waits
            // for it, so a finished Copy has read the file.
            base.storage.post([this] {
                base.store.open(Host::folders().documents + "/PellDB.sqlite");
                base.defaults.load();
                upload.initialize();
            });
            base.storage.whenDone().wait();
        }
        ~Copy() {
            // The event is added at the end of life, when the other copies have long read the
            // file. A copy that wrote back just what it knew would wipe out their events.
            // base.end() comes after the post and before the members go, as the job uses them.
            base.storage.post([this] { upload.addEvent(lastEvent, {}); });
            base.end();
        }
        PellBase base;
        std::string lastEvent;
        // Declared after base because it is built from it; members are destroyed in reverse, so it
        // also goes first.
        PellAnalyticsWrapper upload{base};
    };
    // While the server fails, the first copy leaves "waits" in the file. The three that follow are
    // open together and all find it there, yet it may arrive once, beside one digs from each of
    // them.
    mServer.setAnswer([](const TestServer::Request&) { return Reply{.status = 503}; });
    { const Copy earlier(settings(), "waits"); }
    { const Copy one(settings(), "digs"), two(settings(), "digs"), three(settings(), "digs"); }
    mServer.setAnswer([](const TestServer::Request&) { return Reply(); });
    PelloriaAPI::initialize(settings({{"auto_analytics_mode", "DISABLE_ALL"}}));
    PelloriaAPI::addEvent("last", {});
    ASSERT_TRUE(waitUntil([&] { return names().ends_with("last"); }));
    EXPECT_EQ(names(), "waits digs digs digs last") << "each once";
}

TEST_F(EventsTest, UnsentEventsAreSentAfterARestartInACallback) {
    mServer.setAnswer([](const TestServer::Request&) { return Reply{.status = 503}; });
    PelloriaAPI::initialize(settings());
    // The library is shut down and started again from inside its own callback, so it must not rely
    // on its earlier state once the listener returns. The unsent installs and session_starts have
    // to survive this and arrive before last. The session goes on, so no second session_starts is
    // made.
    PelloriaAPI::setApiEventListener([&](const std::string&, const std::string&) {
        PelloriaAPI::shutdown();
        mServer.setAnswer([](const TestServer::Request&) { return Reply(); });
        PelloriaAPI::initialize(settings());
        PelloriaAPI::addEvent("last", {});
    });
    ASSERT_TRUE(waitUntil([&] { return names().ends_with("last"); }));
    EXPECT_EQ(names(), "installs session_starts last");
}

TEST_F(EventsTest, ARedirectLosesNoEventsAndSendsNoneElsewhere) {
    TestServer other;
    std::string target = "/moved";
    int status = 301;
    // target and status are captured by reference, so the assignments further down change the
    // answers without another setAnswer.
    mServer.setAnswer([&](const TestServer::Request& request) {
        return request.path == "/moved" ? Reply()
                                        : Reply{.status = status, .headers = "Location: " + target + "\r\n"};
    });
    PelloriaAPI::initialize(settings({{"auto_analytics_mode", "DISABLE_ALL"}}));
    PelloriaAPI::addEvent("moved", {});
    ASSERT_TRUE(waitForEvents(1));
    // Many HTTP clients turn a POST into a GET after a 301, which would lose the body with the
    // events.
    EXPECT_EQ(mServer.getRequests().back().method, "POST");
    PelloriaAPI::shutdown();

    status = 302;
    // Both addresses are on another host or port, so the redirect must not be followed and the
    // event has to stay saved. Each round leaves one "waits" behind.
    for (const std::string& away : {other.getAddress() + "/", std::string("http://127.0.0.1:1/")}) {
        target = away;   // the second one is offline
        const std::size_t before = mServer.getRequests().size();
        PelloriaAPI::initialize(settings({{"auto_analytics_mode", "DISABLE_ALL"}}));
        PelloriaAPI::addEvent("waits", {});
        ASSERT_TRUE(waitUntil([&] { return mServer.getRequests().size() > before; }));
        PelloriaAPI::shutdown();
    }
    EXPECT_TRUE(other.getRequests().empty());
    // Now the redirect leads back to the same server. The two saved events and the new one arrive
    // with the first, four in all.
    target = "/moved";
    PelloriaAPI::initialize(settings({{"auto_analytics_mode", "DISABLE_ALL"}}));
    PelloriaAPI::addEvent("last", {{"event_time", "noon"}});
    ASSERT_TRUE(waitForEvents(4));
    EXPECT_EQ(names(), "moved waits waits last");
    EXPECT_EQ(mServer.getEvents().back()["payload"]["event_time"], PellValue("noon"))
        << "the library adds no fields in this mode, so it replaces none";
}

TEST_F(EventsTest, AnInstallIsReportedOnceThereIsAServer) {
    // The first round has no server address, so its digs is never sent, but the install must still
    // be reported in the second round. Its session also began in the first, so session_starts is
    // missing from the result.
    for (const bool hasServer : {false, true, true}) {
        PelloriaAPI::initialize(hasServer ? settings() : PelloriaAPI::Fields{{"debug", false}});
        PelloriaAPI::addEvent("digs", {});
        // In the third round the names already end with the digs of the second, so this doesn't
        // wait, and the last event may go out as late as during the shutdown.
        ASSERT_TRUE(waitUntil([&] { return !hasServer || names().ends_with("digs"); }));
        PelloriaAPI::shutdown();
    }
    EXPECT_EQ(names(), "installs digs digs") << "the first session still lasts";
}

TEST_F(EventsTest, ASilentServerOrAHugeAnswerDelaysNothing) {
    // 100 << 20 is 104,857,600, so an answer that is read in full or kept in memory would show in
    // the measured times.
    mServer.setAnswer([](const TestServer::Request&) { return Reply{.more = 100 << 20}; });
    PelloriaAPI::initialize(settings());
    ASSERT_TRUE(waitForEvents(1));
    constexpr int kEvents = 100;   // more would keep a busy machine from ending the game in time
    for (int i = 0; i < kEvents; ++i) {
        measure([] { PelloriaAPI::addEvent("digs", {{"level", 3}}); });
        frame();
    }
    ASSERT_TRUE(waitUntil([&] { return names().ends_with("digs"); }));
    mServer.setAnswer([](const TestServer::Request&) { return Reply{.isSilent = true}; });
    const std::size_t before = mServer.getRequests().size();
    for (int i = 0; i < kEvents; ++i) {
        measure([] { PelloriaAPI::addEvent("waits", {{"level", 3}}); });
        frame();
    }
    // Makes sure that a request is hanging without an answer when the shutdown begins; otherwise
    // the time measured below would prove little.
    ASSERT_TRUE(waitUntil([&] { return mServer.getRequests().size() > before; }));
    expectSwiftFrames();
    const auto start = std::chrono::steady_clock::now();
    PelloriaAPI::shutdown();
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5))
        << "the end of the game isn't delayed either";

    mServer.setAnswer([](const TestServer::Request&) { return Reply(); });
    PelloriaAPI::initialize(settings());
    PelloriaAPI::addEvent("back", {});
    ASSERT_TRUE(waitUntil([&] { return names().ends_with("back"); }));
    // Covers both kinds of trouble at once: neither the events with a huge answer nor those
    // without one may be accepted twice.
    std::set<std::string> ids;
    for (const PellValue& event : mServer.getEvents())
        EXPECT_TRUE(ids.insert(event["payload"]["device_event_id"].getText()).second) << event.print();
}

TEST_F(EventsTest, NothingIsSentWithoutThePlayersConsent) {
    PelloriaAPI::initialize(settings({{"defer_analytics", true}}));
    // Leaves the game for 400 seconds, longer than the 300 or so after which a session ends, so
    // session events would show up if the library recorded them without consent.
    const auto play = [](const char* event) {
        PelloriaAPI::addEvent(event, {});
        PelloriaAPI::applicationDidEnterBackground();
        Host::Clock::advance(400);
        PelloriaAPI::applicationWillEnterForeground();
    };
    play("unasked");
    PelloriaAPI::startAnalytics();
    PelloriaAPI::addEvent("agreed", {});
    ASSERT_TRUE(waitForEvents(3));
    mServer.setAnswer([](const TestServer::Request&) { return Reply{.status = 503}; });
    PelloriaAPI::addEvent("waiting", {});
    // Withdrawn consent also covers what is still unsent: "waiting" was added while it was
    // allowed, but is missing from the names at the end.
    PelloriaAPI::stopAnalytics();
    play("refused");
    PelloriaAPI::shutdown();
    mServer.setAnswer([](const TestServer::Request&) { return Reply(); });
    PelloriaAPI::initialize(settings({{"defer_analytics", true}}));
    // The saved session is closed with session_ends only now that the player agrees again, and a
    // new one starts before "again". With the first three that makes six events.
    PelloriaAPI::startAnalytics();
    PelloriaAPI::addEvent("again", {});
    ASSERT_TRUE(waitForEvents(6)) << names();
    EXPECT_EQ(names(), "installs session_starts agreed session_ends session_starts again");
}

// The example program is a game that can be killed.
TEST_F(EventsTest, AGameIsKilledAndStartsAgain) {
    const auto play = [this](bool isKilled) {
        const std::size_t before = mServer.getRequests().size();
        const pid_t game = fork();
        // The child keeps nothing of the tester's environment but a HOME inside the test's folder.
        // execl doesn't search PATH, so the tests must run in the directory of publisher_example.
        // If it can't be started, _exit ends the child without running the test program's own
        // cleanup, and the status 1 fails the check below.
        if (game == 0) {
            clearenv();
            setenv("HOME", mFolder.path.c_str(), 1);
            execl("publisher_example", "publisher_example", mServer.getAddress().c_str(), nullptr);
            _exit(1);
        }
        // A game that is to be killed must have sent something first. For the others the condition
        // holds at once, and waitpid waits for their end.
        EXPECT_TRUE(waitUntil([&] { return !isKilled || mServer.getRequests().size() > before; }));
        if (isKilled)
            kill(game, SIGKILL);
        int state = 0;
        waitpid(game, &state, 0);
        // A game that ended by itself before the signal isn't reported as killed, so this also
        // proves that the kill came in time.
        EXPECT_TRUE(isKilled ? WIFSIGNALED(state) : WIFEXITED(state) && WEXITSTATUS(state) == 0);
    };
    play(false);
    EXPECT_EQ(names(), "installs session_starts level_ends")
        << "the last events are sent while the game ends";
    EXPECT_FALSE(std::filesystem::exists(mFolder.path + "/.local/share/puddlefind"))
        << "which belongs to another game";
    mServer.setAnswer([](const TestServer::Request&) { return Reply{.isSilent = true}; });
    play(true);   // its first request has arrived, the answer never comes
    mServer.setAnswer([](const TestServer::Request&) { return Reply(); });
    play(false);
    EXPECT_EQ(names(),
              "installs session_starts level_ends level_ends session_ends session_starts level_ends");
    // Index 3 is the level_ends of the killed game. The next start finds that session unfinished,
    // so it reports session_ends with did_crash at index 4 before it starts a new one.
    EXPECT_EQ(mServer.getEvents().at(4)["payload"]["did_crash"], PellValue(1));
    // The first game needed two requests, so index 2 is the one that was never answered.
    const PellValue lost = mServer.getRequests().at(2).json()["events"].getList().at(0);
    EXPECT_EQ(mServer.getEvents().at(3), lost) << "comes again as it was, with the same device_event_id";
}

TEST_F(EventsTest, ASessionEndsWhenThePlayerStaysAway) {
    PelloriaAPI::initialize(settings());
    ASSERT_TRUE(waitForEvents(2));
    mFrameTime = 0;
    const auto leaveFor = [](double seconds) {
        PelloriaAPI::applicationDidEnterBackground();
        Host::Clock::advance(seconds);
        PelloriaAPI::applicationWillEnterForeground();
    };
    // 301 seconds away end the session, 299 don't. The sequence therefore gives a second session
    // from the first return to the last leave, with digs inside it, and a third one after that.
    leaveFor(301);
    Host::Clock::advance(70.5);
    leaveFor(299);
    PelloriaAPI::addEvent("digs", {});
    Host::Clock::advance(9.5);
    leaveFor(301);
    mFrameTime = 0.5;
    ASSERT_TRUE(waitForEvents(7));
    EXPECT_EQ(names(),
              "installs session_starts session_ends session_starts digs session_ends session_starts");
    const std::vector<PellValue> events = mServer.getEvents();
    const PellValue &start = events[3]["payload"], &end = events[5]["payload"], &next = events[6]["payload"];
    EXPECT_EQ(start["is_from_background"], PellValue(true));
    EXPECT_EQ(end["session_id"], start["session_id"]);
    EXPECT_NE(next["session_id"], start["session_id"]);
    // The player was there for 70.5 and 9.5 seconds, which is 80, but each stretch is cut to whole
    // seconds before they are added: 70 + 9 is 79.
    EXPECT_EQ(end["session_length_seconds"].getInteger(), 70 + 9) << "without the breaks";
    EXPECT_EQ(end["did_crash"], PellValue(0));
    EXPECT_TRUE(end["session_end_time"].isText());
    EXPECT_EQ(next["num_sessions"], PellValue(3));
    // The advances above add up to 981 seconds, so the third session still falls on the first day
    // played.
    EXPECT_EQ(next["days_played"], PellValue(1));
}

TEST_F(EventsTest, ADisabledLibraryStaysSoUntilShutdown) {
    // Starts from an empty list whatever ran before in this process, since the sizes below are
    // exact.
    PelloriaAPI::clearEvents();
    PelloriaAPI::initialize(settings({{"enabled", false}}));
    // The first initialize counts until shutdown, so these settings are ignored although they
    // would enable the library.
    PelloriaAPI::initialize(settings());
    PelloriaAPI::addEvent("digs", {});
    EXPECT_TRUE(PelloriaAPI::getEvents().empty());
    PelloriaAPI::shutdown();
    PelloriaAPI::initialize(settings());
    PelloriaAPI::addEvent("digs", {});
    EXPECT_EQ(PelloriaAPI::getEvents().size(), 1u);
}

TEST_F(EventsTest, TheGameGetsEventsThatItHasMissed) {
    PelloriaAPI::willOpenUrl("pfd2://map");
    EXPECT_TRUE(PelloriaAPI::pollEventBundles().empty());
    PelloriaAPI::initialize({{"debug", false}});
    PelloriaAPI::initialize(settings());   // too late: no event is sent
    std::string heard;
    // A poll also removes what it returns, and the events may come in several portions, so the
    // names are collected until the last one is there.
    ASSERT_TRUE(waitUntil([&] {
        for (const PellEventBundle& event : PelloriaAPI::pollEventBundles())
            heard += event.name + " ";
        return heard.ends_with("native_analytics_initialized ");
    }));
    EXPECT_EQ(heard, "PELL_API_EVENT_READY PELL_API_EVENT_OPEN_DEEP_LINK native_analytics_initialized ");
    EXPECT_EQ(PelloriaAPI::getOpenURL(), "pfd2://map");
    // The address comes before the listener is set, so its event waits and goes to the listener in
    // the next frame. With a listener present, nothing is left to poll.
    PelloriaAPI::willOpenUrl("pfd2://well");
    PelloriaAPI::setApiEventListener([&](const std::string& name, const std::string&) { heard = name; });
    frame();
    EXPECT_EQ(heard, "PELL_API_EVENT_OPEN_DEEP_LINK");
    EXPECT_TRUE(PelloriaAPI::pollEventBundles().empty());
    EXPECT_TRUE(mServer.getRequests().empty());
}

TEST(PellDefaultsStore, ValuesFromAFullDiskAreSavedOnceThereIsSpace) {
    const TestFolder folder;
    for (const bool isFirstRun : {true, false}) {
        PellStore store;
        PellQueue storage;
        PellDefaultsStore defaults(storage, store);
        const auto setLargestSize = [&](int pages) {
            // The job runs after this function has returned, so pages is copied; a reference to it
            // would dangle.
            storage.post([&, pages] { store.run("PRAGMA max_page_count=" + std::to_string(pages)); });
        };
        std::optional<FullDisk> full;
        if (!isFirstRun)
            full.emplace();   // what was saved can still be read
        storage.post([&] {
            store.open(folder.path + "/store");
            defaults.load();
        });
        // With SQLite's usual pages of 4096 bytes, three are 12,288 bytes, too few for the 100,000
        // characters below. SQLite doesn't lower the limit below the size that a file already has,
        // so in the second run the saved values stay readable.
        setLargestSize(3);
        storage.whenDone().wait();
        if (isFirstRun) {
            defaults.set("events", std::string(100'000, 'x'));
            storage.whenDone().wait();
            setLargestSize(1000);
            // events isn't set again. Saving length has to write the value that failed before too,
            // and the second run checks both.
            defaults.set("length", 5);
            storage.whenDone().wait();
        } else {
            EXPECT_EQ(defaults.get("events").getText().size(), 100'000u);
            EXPECT_EQ(defaults.get("length"), PellValue(5));
        }
    }
}

TEST(PellDefaultsStore, ValuesThatCannotBeReadAreNotReplaced) {
    const TestFolder folder;
    struct Copy {
        explicit Copy(const std::string& path) {
            storage.post([this, path] {
                store.open(path);
                defaults.load();
            });
            storage.whenDone().wait();
        }
        // Ends the queue while store and defaults still exist, because its jobs use them.
        ~Copy() { storage.end(); }
        PellStore store;
        PellQueue storage;
        PellDefaultsStore defaults{storage, store};
    };
    const std::string path = folder.path + "/store";
    { Copy(path).defaults.set("player", "Anna"); }
    std::optional<FullDisk> full(std::in_place);
    std::optional<Copy> first(std::in_place, path);   // keeps the file to itself until it ends
    full.reset();
    {
        // Opens while first still holds the file, and the constructor waits until loading has
        // failed. Ending first earlier would let it read "Anna" and test nothing.
        Copy second(path);
        first.reset();
        // Does what a game does when it finds no player. The file is free again by now, so a store
        // that took "unreadable" for "absent" would overwrite "Anna" here.
        if (second.defaults.get("player").isNull())
            second.defaults.set("player", "a new one");
    }
    EXPECT_EQ(Copy(path).defaults.get("player").getText(), "Anna");
}

}
