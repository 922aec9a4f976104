/*
 * Offers the whole library as static functions around one Library object, which initialize()
 * creates and shutdown() removes. Opening the store and other slow work is posted to the storage
 * thread, while the game calls update() to receive web answers and queued results. Without a
 * Library, most calls do nothing or return an empty value. What the Library is built from, such as
 * the attribution client, has to be handed over before initialize(), but callbacks that live
 * inside it can only be set afterwards.
 */
#include "publisher/PelloriaAPI.h"

#include "host/Folders.h"
#include "host/Web.h"
#include "publisher/account/PellAccount.h"
#include "publisher/base/PellBase.h"
#include "publisher/base/PellLog.h"
#include "publisher/events/PellAnalyticsManager.h"
#include "publisher/panel/PellWebViewManager.h"

#include <filesystem>
#include <optional>
#include <system_error>
#include <utility>

namespace {

// Read when a Library is built, so setPanelWebViewMaker() has no effect on a panel that exists
// already.
Host::PanelWebViewMaker sPanelMaker = Host::openPanelWebView;

// Wait here until initialize() moves them into the Library. After a shutdown() they have to be set
// again.
std::unique_ptr<PellAttributionClient> sAttributionClient;
std::unique_ptr<PellSystemAccount> sSystemAccount;

// Members are built from top to bottom and destroyed in reverse. `analytics` is given `base`, and
// `account` is given the three before it, so the order of the declarations matters.
struct Library {
    Library(PellSettings settings, std::unique_ptr<PellAttributionClient> client)
        : base(std::move(settings)), analytics(base, std::move(client)) {
        if (base.settings.isAnalyticsOnly())
            return;
        panel.emplace(base, analytics, sPanelMaker, std::move(sSystemAccount));
        account.emplace(base, analytics, *panel);
        // The two need each other: the account is built with the panel, so the panel can learn of
        // the account only now.
        panel->setAccount(*account);
    }
    // shutdown() has usually called end() already, so the steps in it must bear a second call.
    ~Library() { end(); }
    void end() {
        base.end();   // first, because its threads use the members below
        if (account)
            account->cookies.end();
        if (panel)
            panel->end();
    }

    PellBase base;
    PellAnalyticsManager analytics;
    std::optional<PellWebViewManager> panel;   // `panel` and `account` exist only for a game with an id
    std::optional<PellAccount> account;
    bool hasToldOfLink = false;
};

// A function that may call one of the game's callbacks keeps its own copy of this pointer until it returns,
// because the callback may call shutdown().
std::shared_ptr<Library> sLibrary;
bool sIsInitialized = false;   // also true if the settings have disabled the library
std::vector<PelloriaAPI::Event> sEvents;
// Outside the Library, because a link may arrive before initialize(), which then passes it on.
std::string sOpenURL;

// Text that can't be parsed counts as a default PellValue and raises no error.
PellFields readFields(const std::string& json) {
    return PellValue::parse(json).value_or(PellValue()).getMap();
}

// Runs on the storage thread.
void startUp(Library& library, const std::string& path) {
    PellBase& base = library.base;
    std::error_code error;   // if this fails, the store logs that it can't be opened
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
    base.store.open(path);
    base.defaults.load();
    if (library.account)
        library.account->startUp();
    base.apiEvents.setReady();
    base.http.startOpQueue();
    library.analytics.initialize();
}

// If several links arrive before the library is ready, the game gets one event, and finds the last link.
void tellOfLink(Library& library) {
    // The exchange comes first so that the flag is set in either case. Three links before the
    // library is ready give one event, three later ones give three.
    if (!std::exchange(library.hasToldOfLink, true) || library.base.apiEvents.isReady())
        library.base.apiEvents.broadcast("PELL_API_EVENT_OPEN_DEEP_LINK");
    // Not part of the condition: the analytics get each link, even one without an event of its
    // own.
    library.analytics.processDeepLink(sOpenURL);
}

}

void PelloriaAPI::initialize(std::int64_t gameId, const std::string& apiKey, const Fields& settings) {
    // Further calls are ignored until shutdown() clears the flag.
    if (std::exchange(sIsInitialized, true))
        return;
    PellLog::setDebug(PellValue(settings)["debug"].getBool(true));
    PellSettings chosen(gameId, apiKey, settings);
    if (!chosen["enabled"].getBool(true))
        return PellLog::warning("Pelloria API disabled, ingnoring all calls");
    PellLog::debug("Initializing Pelloria API version %@, gameId: %@, domain: %@, feature_set: default",
                   PellSettings::kVersion, gameId, chosen.pellDomain());
    sLibrary = std::make_shared<Library>(std::move(chosen), std::move(sAttributionClient));
    if (!sOpenURL.empty())
        tellOfLink(*sLibrary);
    // The task holds a plain pointer, which stays valid because Library::end() ends the threads
    // before the members go. A shared pointer could make the storage thread the last owner, and
    // ~Library() would then run on the very thread it has to end.
    sLibrary->base.storage.post(
        [library = sLibrary.get(), path = Host::folders().documents + "/PellDB.sqlite"] {
            startUp(*library, path);
        });
}

void PelloriaAPI::update() {
    const std::shared_ptr<Library> library = sLibrary;
    if (!library)
        return;
    Host::Web::update();
    library->base.main.update();
    // A callback in the lines above may have called shutdown(), and even initialize() after it.
    // The copy is then no longer the current library, and its panel has already ended.
    if (library->panel && library == sLibrary)
        library->panel->update();
}

void PelloriaAPI::shutdown() {
    applicationDidEnterBackground();   // ends the session, so that it doesn't count as a crash
    // Has to happen while the library is still in place and before the web requests are cancelled.
    if (sLibrary && sLibrary->panel)
        sLibrary->panel->waitForCookies();
    Host::Web::cancelAll();
    // sLibrary is emptied before end(), so a call that comes in meanwhile finds no library. The
    // object itself is deleted here, or later if a function further up the stack still holds a
    // copy.
    if (const std::shared_ptr<Library> library = std::exchange(sLibrary, nullptr))
        library->end();
    // Allows another initialize(). The list of events is kept.
    sIsInitialized = false;
}

// Without a library the callback is dropped, not stored for later.
void PelloriaAPI::setCommonProperties(std::function<Fields()> callback) {
    if (sLibrary)
        sLibrary->analytics.setCommonProperties(std::move(callback));
}

void PelloriaAPI::addEvent(const std::string& collection, const Fields& fields) {
    const std::shared_ptr<Library> library = sLibrary;
    if (!library)
        return;
    constexpr std::size_t kKept = 200;
    // At 400 events the oldest 200 go in one step, so the list holds at least the newest 200 and
    // isn't shifted with each new event.
    if (sEvents.size() == 2 * kKept)
        sEvents.erase(sEvents.begin(), sEvents.begin() + kKept);
    sEvents.push_back({collection, library->analytics.addEvent(fields, collection)});
}

// This is the list itself and not a copy, so references to its elements may become invalid with
// the next addEvent() or clearEvents().
const std::vector<PelloriaAPI::Event>& PelloriaAPI::getEvents() { return sEvents; }
void PelloriaAPI::clearEvents() { sEvents.clear(); }

void PelloriaAPI::startAnalytics() {
    if (sLibrary)
        sLibrary->base.storage.post([library = sLibrary.get()] { library->analytics.start(); });
}

void PelloriaAPI::stopAnalytics() {
    // The time is taken now, because the task may run noticeably later.
    if (sLibrary)
        sLibrary->base.storage.post(
            [library = sLibrary.get(), now = PellUtils::now()] { library->analytics.stop(now); });
}

void PelloriaAPI::addFilterType(const std::string& name) {
    if (sLibrary)
        sLibrary->base.storage.post(
            [library = sLibrary.get(), name] { library->analytics.addFilterType(name); });
}

void PelloriaAPI::initializeJson(std::int64_t gameId, const std::string& apiKey,
                                 const std::string& settings) {
    initialize(gameId, apiKey, readFields(settings));
}

void PelloriaAPI::setCommonPropertiesJson(const std::string& properties) {
    // The callback returns this fixed copy each time, until other common properties are set.
    setCommonProperties([fields = readFields(properties)] { return fields; });
}

void PelloriaAPI::addEventJson(const std::string& collection, const std::string& fields,
                               const std::string& commonProperties) {
    // These stay in force for later events too, not just for this one.
    setCommonPropertiesJson(commonProperties);
    addEvent(collection, readFields(fields));
}

std::string PelloriaAPI::getAutoPropertiesJson() { return PellValue(getAutoProperties()).print(); }

PellValue PelloriaAPI::getAutoProperty(const std::string& name) {
    return sLibrary ? sLibrary->analytics.fields().get(name) : PellValue();
}

PelloriaAPI::Fields PelloriaAPI::getAutoProperties() {
    return sLibrary ? sLibrary->analytics.fields().collect() : Fields();
}

void PelloriaAPI::setAutoEventListener(EventListener listener) {
    if (sLibrary)
        sLibrary->analytics.setAutoEventListener(std::move(listener));
}

void PelloriaAPI::applicationDidEnterBackground() {
    // Done even without a library. From here until the next link, getOpenURL() returns an empty
    // string.
    sOpenURL.clear();
    const std::shared_ptr<Library> library = sLibrary;
    if (!library)
        return;
    if (library->account)
        library->account->toBackground();   // first, because the panel's last event belongs to this visit
    library->analytics.trackBackgroundVisit();
    library->analytics.processDeepLink({});
}

void PelloriaAPI::applicationWillEnterForeground() {
    if (!sLibrary)
        return;
    if (sLibrary->account)
        sLibrary->account->toForeground();
    sLibrary->analytics.trackForegroundVisit();
}

void PelloriaAPI::applicationWillResignActive() {
    if (sLibrary && sLibrary->account)
        sLibrary->account->willResignActive();
}

void PelloriaAPI::willOpenUrl(const std::string& url) {
    // Stored first, because tellOfLink() reads it and a listener may ask for it during the event.
    sOpenURL = url;
    if (sLibrary)
        tellOfLink(*sLibrary);
}

const std::string& PelloriaAPI::getOpenURL() { return sOpenURL; }

void PelloriaAPI::setPushToken(const std::string& token) {
    if (sLibrary)
        sLibrary->analytics.setPushToken(token);
}

void PelloriaAPI::setApiEventListener(PellApiEvents::Listener listener) {
    if (sLibrary)
        sLibrary->base.apiEvents.setListener(std::move(listener));
}

std::vector<PellEventBundle> PelloriaAPI::pollEventBundles() {
    return sLibrary ? sLibrary->base.apiEvents.pollBundles() : std::vector<PellEventBundle>();
}

void PelloriaAPI::setAttributionClient(std::unique_ptr<PellAttributionClient> client) {
    sAttributionClient = std::move(client);
}

void PelloriaAPI::setSystemAccount(std::unique_ptr<PellSystemAccount> account) {
    sSystemAccount = std::move(account);
}

PellServices PelloriaAPI::services() {
    if (!sLibrary)
        return {};
    // Without an account there is only a guest, so the other fields keep their defaults.
    if (!sLibrary->account)
        return {.gameAuthToken = PellActiveUser::getGuestToken(sLibrary->base.settings)};
    const PellActiveUser& active = sLibrary->account->user;
    // Holding the pointer makes these fields come from one and the same user, even if another
    // becomes active meanwhile.
    const std::shared_ptr<const PellUser> user = active.get();
    // Filled by position, so the order has to match the fields of PellServices.
    return {user->id,
            user->getName(),
            user->gameAuthToken,
            user->data["premium"].getBool(),
            active.getNotificationCount(),
            active.hasUnreadGuildMessages()};
}

void PelloriaAPI::submitStatistic(const std::string& name, int value) {
    // The account is created once and lives as long as the library, so its address can go into the
    // task. The user's id is read when the task runs, not when it is posted.
    if (sLibrary && sLibrary->account)
        sLibrary->base.storage.post([account = &*sLibrary->account, name, value] {
            account->statistics.submit(value, name, account->user.getId());
        });
}

void PelloriaAPI::setCharacterToken(const std::string& token) {
    if (sLibrary && sLibrary->account)
        sLibrary->base.storage.post(
            [account = &*sLibrary->account, token] { account->user.setCharacterToken(token); });
}

void PelloriaAPI::setAlertPresenter(PellConsent::Presenter presenter) {
    if (sLibrary && sLibrary->account)
        sLibrary->account->consent.setPresenter(std::move(presenter));
}

void PelloriaAPI::showDeferredAlert() {
    const std::shared_ptr<Library> library = sLibrary;
    if (library && library->account)
        library->account->consent.trigger(library->account->user.getConsentUser());
}

// Null without a panel, as in a game that only uses the analytics. The pointer is valid until
// shutdown(), so callers should ask again and not keep it.
PellMobile* PelloriaAPI::mobile() { return sLibrary && sLibrary->panel ? &*sLibrary->panel : nullptr; }

void PelloriaAPI::setPanelWebViewMaker(Host::PanelWebViewMaker maker) { sPanelMaker = std::move(maker); }
