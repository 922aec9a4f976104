#include "publisher/PelloriaAPI.h"

#include "host/Folders.h"
#include "publisher/base/PellBase.h"
#include "publisher/base/PellLog.h"
#include "publisher/events/PellAnalyticsManager.h"

#include <filesystem>
#include <system_error>

namespace {

struct Library {
    Library(PellSettings settings, std::unique_ptr<PellAttributionClient> client)
        : base(std::move(settings)), analytics(base, std::move(client)) {}
    ~Library() { base.end(); }   // the threads still use what follows

    PellBase base;
    PellAnalyticsManager analytics;
    std::string openURL;
};

std::unique_ptr<Library> sLibrary;
std::unique_ptr<PellAttributionClient> sAttributionClient;
std::vector<PelloriaAPI::Event> sEvents;

// On the storage thread.
void startUp(Library& library, const std::string& path) {
    PellBase& base = library.base;
    std::error_code error;   // the store tells when it can't be opened
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
    base.store.open(path);
    base.defaults.load();
    base.apiEvents.setReady();
    base.http.startOpQueue();
    library.analytics.initialize();
}

}

void PelloriaAPI::initialize(std::int64_t gameId, const std::string& apiKey, const Fields& settings) {
    if (sLibrary)
        return;
    PellLog::setDebug(PellValue(settings)["debug"].getBool(true));
    PellSettings chosen(gameId, apiKey, settings);
    if (!chosen["enabled"].getBool(true))
        return PellLog::warning("Pelloria API disabled, ingnoring all calls");
    PellLog::debug("Initializing Pelloria API version %@, gameId: %@, domain: %@, feature_set: default",
                   PellSettings::kVersion, gameId, chosen.pellDomain());
    sLibrary = std::make_unique<Library>(std::move(chosen), std::move(sAttributionClient));
    sLibrary->base.storage.post(
        [library = sLibrary.get(), path = Host::folders().documents + "/PellDB.sqlite"] {
            startUp(*library, path);
        });
}

void PelloriaAPI::update() {
    if (sLibrary)
        sLibrary->base.main.update();
}

void PelloriaAPI::shutdown() {
    if (sLibrary)
        sLibrary->analytics.trackBackgroundVisit();   // no crash
    sLibrary.reset();
}

void PelloriaAPI::setCommonProperties(std::function<Fields()> callback) {
    if (sLibrary)
        sLibrary->analytics.setCommonProperties(std::move(callback));
}

void PelloriaAPI::addEvent(const std::string& collection, const Fields& fields) {
    if (!sLibrary)
        return;
    constexpr std::size_t kKept = 200;
    if (sEvents.size() == 2 * kKept)
        sEvents.erase(sEvents.begin(), sEvents.begin() + kKept);
    sEvents.push_back({collection, sLibrary->analytics.addEvent(fields, collection)});
}

const std::vector<PelloriaAPI::Event>& PelloriaAPI::getEvents() { return sEvents; }
void PelloriaAPI::clearEvents() { sEvents.clear(); }

void PelloriaAPI::startAnalytics() {
    if (sLibrary)
        sLibrary->base.storage.post([library = sLibrary.get()] { library->analytics.start(); });
}

void PelloriaAPI::addFilterType(const std::string& name) {
    if (sLibrary)
        sLibrary->base.storage.post(
            [library = sLibrary.get(), name] { library->analytics.addFilterType(name); });
}

PellValue PelloriaAPI::getAutoProperty(const std::string& name) {
    return sLibrary ? sLibrary->analytics.fields().get(name) : PellValue();
}

void PelloriaAPI::setAutoEventListener(EventListener listener) {
    if (sLibrary)
        sLibrary->analytics.setAutoEventListener(std::move(listener));
}

void PelloriaAPI::applicationDidEnterBackground() {
    if (!sLibrary)
        return;
    sLibrary->analytics.trackBackgroundVisit();
    sLibrary->openURL.clear();
}

void PelloriaAPI::applicationWillEnterForeground() {
    if (sLibrary)
        sLibrary->analytics.trackForegroundVisit();
}

void PelloriaAPI::willOpenUrl(const std::string& url) {
    if (!sLibrary)
        return;
    sLibrary->openURL = url;
    sLibrary->base.apiEvents.broadcast("PELL_API_EVENT_OPEN_DEEP_LINK");
    sLibrary->analytics.processDeepLink(url);
}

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
