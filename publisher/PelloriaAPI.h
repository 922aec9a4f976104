#pragma once

#include "publisher/account/PellConsent.h"
#include "publisher/account/PellSystemAccount.h"
#include "publisher/base/PellApiEvents.h"
#include "publisher/base/PellValue.h"
#include "publisher/events/PellAttributionClient.h"
#include "publisher/panel/PellMobile.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

// Who plays.
struct PellServices {
    std::int64_t userId = 0;   // of a guest
    std::string username = "Guest";
    std::string gameAuthToken;   // for the game's own server
    bool hasPellPlus = false;
    int notificationCount = 0;
    bool hasUnreadGuildMessages = false;
};

// The publisher's services, as a game sees them; README.md begins with an example. All is called on the main
// thread, which never waits: the library stores and sends on threads of its own. Before initialize() and
// after shutdown() nothing happens.
class PelloriaAPI {
public:
    using Fields = PellFields;   // {{"level", 3}, {"won", true}, {"name", "well"}}

    // Once; later calls are ignored. Without a game id there are events alone, and without any setting none
    // of them leaves the machine.
    static void initialize(const Fields& settings = {}) { initialize(0, "", settings); }
    static void initialize(std::int64_t gameId, const std::string& apiKey, const Fields& settings);
    static void update();     // once a frame, also while the game is in the background
    static void shutdown();   // before the program ends; what was not sent goes out next time

    // Asked before every event; what it answers is part of the event, unless the event names the field
    // itself.
    static void setCommonProperties(std::function<Fields()> callback);
    static void addEvent(const std::string& collection, const Fields& fields);
    static void startAnalytics();   // when the setting "defer_analytics" holds them back
    static void stopAnalytics();    // the player no longer agrees: events that wait are deleted
    static void addFilterType(const std::string& name);   // marks all later events: "tester"

    // A field that the library adds by itself, such as "player_id"; null for others, and until it has read
    // them.
    static PellValue getAutoProperty(const std::string& name);
    static Fields getAutoProperties();   // all that an event would have now: for the game's own server
    static std::string getFirstPlayTime() { return getAutoProperty("first_play_time").getText(); }
    using EventListener = std::function<void(const std::string& collection, const Fields& fields)>;
    static void
    setAutoEventListener(EventListener listener);   // hears of events that the library adds by itself

    // What the game hears from its system.
    static void applicationDidEnterBackground();
    static void applicationWillEnterForeground();
    static void applicationWillResignActive();
    static void willOpenUrl(const std::string& url);   // also before initialize()
    static void setPushToken(const std::string& token);

    // The link behind "PELL_API_EVENT_OPEN_DEEP_LINK"; empty once the player has left the game.
    static const std::string& getOpenURL();

    // What the library tells the game: "PELL_API_EVENT_READY" and others. Without a listener they wait to be
    // polled.
    static void setApiEventListener(PellApiEvents::Listener listener);
    static std::vector<PellEventBundle> pollEventBundles();

    // The player's account. A game without an id has none: he is a guest, and nothing is counted.
    static PellServices services();
    static void submitStatistic(const std::string& name, int value);
    static void
    setCharacterToken(const std::string& token);   // the answer to "PELL_API_EVENT_CHARACTER_TOKEN_REQUEST"
    static void
    setAlertPresenter(PellConsent::Presenter presenter);   // shows the library's questions as the game's own
    static void showDeferredAlert();   // now is a good moment; with the setting "defer_gdpr_check"

    static PellMobile* mobile();   // the web panel; null without a game id
    static void setPanelWebViewMaker(Host::PanelWebViewMaker maker);   // for tests, before initialize()

    // A service that tells where players come from; handed in before initialize().
    static void setAttributionClient(std::unique_ptr<PellAttributionClient> client);
    // The player's account at Facebook, which the panel may ask for; handed in before initialize().
    static void setSystemAccount(std::unique_ptr<PellSystemAccount> account);

    struct Event {
        std::string collection;
        Fields fields;
    };
    static const std::vector<Event>&
    getEvents();   // the newest hundreds that the game has added, for its tests
    static void clearEvents();
};
