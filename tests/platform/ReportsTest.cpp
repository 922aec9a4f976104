// What the program reports to the publisher and the ad network, and when it must be silent.

#include "engine/core/ScreenMetrics.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/Widget.h"
#include "engine/ui/WidgetManager.h"
#include "game/ui/ScreenIds.h"
#include "host/Preferences.h"
#include "host/Record.h"
#include "publisher/PelloriaAPI.h"
#include "tests/platform/RunningProgram.h"
#include "tests/publisher/TestServer.h"

#include <algorithm>
#include <fstream>

using namespace Fluvo;
using namespace Tessaro;

namespace {

using Reports = RunningProgram;

// The cases build on one another, because the saved answer outlives each restart. A zero means
// that the question counts as already asked, so the answer of the case before is still in force:
// the second case inherits the no of the first, the fourth the yes of the third. In the fifth the
// yes is still saved, but an age of 12 outweighs it.
TEST_F(Reports, SendsNothingUnlessAnAdultAgrees) {
    TestServer server;
    std::ofstream(Host::folders().documents + "/config.txt")
        << "analytics_domain=" << server.getAddress()
        << "\npell_analytics_id=well\npell_analytics_key=secret\n";
    constexpr int kYes = 6, kNo = 7;
    struct Case {
        int age, answer;   // 0: not asked again
        bool isAllowed;
    };
    for (const Case& c : {Case{30, kNo, false},
                          {30, 0, false},
                          {30, kYes, true},
                          {30, 0, true},
                          {12, 0, false},
                          {30, kNo, false}}) {
        SCOPED_TRACE(std::to_string(c.age) + " " + std::to_string(c.answer));
        GameSettings::setSeenNewPublisher(true);
        GameSettings::setAge(c.age);
        GameSettings::setSeenTrackingPermission(c.answer == 0);
        mProgram.reset();   // the old program may send requests until it ends
        // Counted after the old program has ended, so that requests it sent at the last moment are
        // not put down to this case.
        const std::size_t before = server.getRequests().size();
        Host::Record::clear();
        start();
        if (c.answer) {
            ASSERT_TRUE(waitUntil(
                [] { return ScreenManager::peekTop()->getScreenId() == kScreenTrackingPermission; }));
            frame(1);
            // The touch functions of ScreenManager take fractions of the screen, so the button's
            // position is divided by the screen's size.
            const Vector2 place =
                ScreenManager::peekTop()->getWidgetManager()->getWidget(c.answer)->getWorldPosition2D() /
                screenMetrics().size;
            ScreenManager::touchDown(0, place);
            ScreenManager::touchUp(0, place);
        }
        ASSERT_TRUE(waitUntil([] { return ScreenManager::peekTop()->getScreenId() == kScreenMainMenu; }));
        EXPECT_EQ(FluvoGame::getInstancePtr()->trackingAuthorizationStatus() == FluvoGame::kTrackingAllowed,
                  c.isAllowed);
        std::string told;   // what the ad network was told last
        for (const std::string& line : Host::Record::lines())
            if (line.starts_with("advertising"))
                told = line;
        EXPECT_EQ(told,
                  c.isAllowed ? "advertising setTrackingAllowed 1" : "advertising setTrackingAllowed 0");
        FluvoGame::getInstancePtr()->logEvent("navigation_action", {{"to_location", "map"}});
        mProgram.reset();   // sends all events that are still waiting
        EXPECT_EQ(server.getRequests().size() > before, c.isAllowed);
        // The next round changes settings before it ends the program, so one has to be running
        // again.
        start();
    }
}

// Logs one event at a time and looks up in the publisher's list which collection it went to, and
// one telling field.
TEST_F(Reports, SendsEventsToTheirCollections) {
    allowTracking();
    struct Case {
        const char* name;
        PropertyList properties;
        const char* collection;   // empty: there is none
        const char* field;
        PellValue value;
    };
    // The expected values show how properties are converted: using a hint with the message 2 is a
    // transaction of -2 hint, a final of 1 becomes true, and action and message are joined to fail
    // dry. The wave and the page view have no collection and must leave no event.
    const Case cases[] = {
        {"game_action",
         {{"action", "use_hint"}, {"type", "hint"}, {"message", "2"}},
         "economy_transactions",
         "resources_summary",
         "-2 hint"},
        {"game_action", {{"action", "game_start"}, {"message", "well"}}, "play_starts", "level_name", "well"},
        {"game_action", {{"action", "fail"}, {"message", "dry"}}, "play_ends", "end_type", "fail dry"},
        {"game_action", {{"action", "retry"}, {"level", 3}}, "play_ends", "level_number", 3},
        {"tutorial_step", {{"step", 3}, {"final", 1}}, "tutorial_step_ends", "final", true},
        {"ad_action", {{"data/type", "ad_end"}, {"data/revenue", 0.25f}}, "ad_end", "revenue", 0.25},
        {"game_action", {{"action", "wave"}}, "", "", ""},
        {"navigation_action", {{"to_location", "map"}}, "nav_actions", "nav_element_name", "map"},
        {"ad_action",
         {{"data/type", "ad_request"}, {"data/creative", "banner"}},
         "ad_request",
         "ad_type",
         "banner"},
        {"page_view", {{"location", "screen_game"}}, "", "", ""},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        PelloriaAPI::clearEvents();
        FluvoGame::getInstancePtr()->logEvent(c.name, c.properties);
        ASSERT_EQ(PelloriaAPI::getEvents().size(), std::size_t(*c.collection != 0));
        if (*c.collection) {
            EXPECT_EQ(PelloriaAPI::getEvents()[0].collection, c.collection);
            EXPECT_EQ(PelloriaAPI::getEvents()[0].fields.at(c.field), c.value);
        }
    }
}

TEST_F(Reports, TimeInAnotherWindowIsNoTimeOfPlay) {
    allowTracking();
    start();
    const auto hasBegun = [](int session) {
        return [=] { return PelloriaAPI::getAutoProperty("num_sessions") == PellValue(session); };
    };
    ASSERT_TRUE(waitUntil(hasBegun(1)));
    mProgram->handle({Host::Event::FocusLost});   // the game's window is still visible
    // The clock moves on without a frame, so 400 seconds go by in which the game draws nothing;
    // that is long enough for a new session to begin on return.
    Host::Clock::advance(400);
    mProgram->handle({Host::Event::FocusGained});
    EXPECT_TRUE(waitUntil(hasBegun(2)));
}

TEST_F(Reports, ReportsOnceThatItHasLoaded) {
    allowTracking();
    // The constructor has already started the program once, and its events must not be counted
    // here.
    PelloriaAPI::clearEvents();
    start();
    // Further frames give a second report the chance to appear.
    for (int i = 0; i < 20; ++i)
        frame(0.016);
    const auto& events = PelloriaAPI::getEvents();
    EXPECT_EQ(std::count_if(events.begin(), events.end(),
                            [](const auto& event) { return event.collection == "loading_ends"; }),
              1);
}

TEST_F(Reports, ReportsEachStepOfTheTutorialOnce) {
    // Empties the list after reading it, so that a call gives just the steps reported since the
    // call before, such as 3Skipped for number 3 with the description Skipped.
    const auto steps = [] {
        std::string result;
        for (const PelloriaAPI::Event& event : PelloriaAPI::getEvents())
            result += event.fields.at("step_number").print() + event.fields.at("description").getText() + " ";
        PelloriaAPI::clearEvents();
        return result;
    };
    allowTracking();
    // Step 2 is stored as the last one reported. A jump to 5 therefore first fills in 3 and 4 as
    // skipped, and the same step again adds nothing. Asking for the tracking permission is step 7,
    // so 6 is filled in, too.
    Host::preferences().setInt("FTUEStepKey", 2);
    PelloriaAPI::clearEvents();
    FluvoGame::getInstancePtr()->logTutorialStep(5, "Dig", false);
    EXPECT_EQ(steps(), "3Skipped 4Skipped 5Dig ");
    FluvoGame::getInstancePtr()->logTutorialStep(5, "Dig", false);
    EXPECT_EQ(steps(), "");
    FluvoGame::getInstancePtr()->requestTrackingPermission();
    EXPECT_EQ(steps(), "6Skipped 7Submit ATT ");
}

}
