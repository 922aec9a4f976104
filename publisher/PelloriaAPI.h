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

// The player, as the publisher's services know them.
struct PellServices {
    std::int64_t userId = 0;   // 0: a guest
    std::string username = "Guest";
    std::string gameAuthToken;   // for the game's own server
    bool hasPellPlus = false;
    int notificationCount = 0;
    bool hasUnreadGuildMessages = false;
};

// The publisher's library, as a game uses it; README.md begins with an example. Call everything on the main
// thread. No call waits, because the library stores and sends on threads of its own. Before initialize() and
// after shutdown(), calls do nothing unless their comment says otherwise.
class PelloriaAPI {
public:
    using Fields = PellFields;   // {{"level", 3}, {"won", true}, {"name", "well"}}

    // Only the first call counts. Without a game id, the library only handles events. Without settings, it
    // doesn't send them.
    static void initialize(const Fields& settings = {}) { initialize(0, "", settings); }
    static void initialize(std::int64_t gameId, const std::string& apiKey, const Fields& settings);
    static void update();     // call it once a frame, also while the game is in the background
    static void shutdown();   // call it before the program ends; unsent events are sent after the next start

    // The callback is called before every event. Its fields become part of the event, unless the event has a
    // field of the same name.
    static void setCommonProperties(std::function<Fields()> callback);
    static void addEvent(const std::string& collection, const Fields& fields);
    static void startAnalytics();   // needed with the setting "defer_analytics"
    static void stopAnalytics();    // when the player withdraws consent; deletes unsent events
    static void addFilterType(const std::string& name);   // marks all later events, for example as "tester"

    // The same for a game that has its fields as JSON text. Text that isn't a JSON object has no fields.
    static void initializeJson(std::int64_t gameId, const std::string& apiKey, const std::string& settings);
    static void setCommonPropertiesJson(const std::string& properties);   // replaces the callback
    static void addEventJson(const std::string& collection, const std::string& fields,
                             const std::string& commonProperties);
    static std::string getAutoPropertiesJson();

    // A field that the library adds by itself, such as "player_id". Null for unknown names, and until the
    // library has loaded its data.
    static PellValue getAutoProperty(const std::string& name);
    static Fields getAutoProperties();   // all fields that the library would add to an event now
    static std::string getFirstPlayTime() { return getAutoProperty("first_play_time").getText(); }
    using EventListener = std::function<void(const std::string& collection, const Fields& fields)>;
    // Called for events that the library adds by itself.
    static void setAutoEventListener(EventListener listener);

    // Call these when the system reports such an event.
    static void applicationDidEnterBackground();
    static void applicationWillEnterForeground();
    static void applicationWillResignActive();
    static void willOpenUrl(const std::string& url);   // also works before initialize()
    static void setPushToken(const std::string& token);

    // The last link that was passed to willOpenUrl(), for "PELL_API_EVENT_OPEN_DEEP_LINK". Empty once the
    // game has been in the background.
    static const std::string& getOpenURL();

    // The library's events for the game: "PELL_API_EVENT_READY" and others. Without a listener, they are kept
    // until the game polls them.
    static void setApiEventListener(PellApiEvents::Listener listener);
    static std::vector<PellEventBundle> pollEventBundles();

    // The player's account. A game without an id has none: the player is a guest, and statistics are ignored.
    static PellServices services();
    static void submitStatistic(const std::string& name, int value);
    // The answer to "PELL_API_EVENT_CHARACTER_TOKEN_REQUEST".
    static void setCharacterToken(const std::string& token);
    // Shows the library's questions in the game's own style.
    static void setAlertPresenter(PellConsent::Presenter presenter);
    static void showDeferredAlert();   // asks for the consent that "defer_gdpr_check" has put off

    static PellMobile* mobile();   // the web panel; null without a game id
    // for tests; call it before initialize()
    static void setPanelWebViewMaker(Host::PanelWebViewMaker maker);

    // A service that knows which campaign brought a player. Call this before initialize().
    static void setAttributionClient(std::unique_ptr<PellAttributionClient> client);
    // Gives the panel access to the player's Facebook account. Call this before initialize().
    static void setSystemAccount(std::unique_ptr<PellSystemAccount> account);

    struct Event {
        std::string collection;
        Fields fields;
    };
    // For tests: at least the last 200 events that the game has added.
    static const std::vector<Event>& getEvents();
    static void clearEvents();
};
