#include "publisher/PelloriaAPI.h"

#include "host/Clock.h"
#include "host/Preferences.h"

#include <ctime>
#include <vector>

namespace {

constexpr const char* kFirstPlayTime = "pell.first_play_time";

struct State {
    bool initialized = false;
    std::function<PelloriaAPI::Fields()> commonProperties;
    std::vector<PelloriaAPI::Event> events;
};

State& state() {
    static State sState;
    return sState;
}

std::string timeText(std::int64_t unixTime) {
    const std::time_t time = unixTime;
    std::tm parts{};
    gmtime_r(&time, &parts);
    char text[32];
    return {text, std::strftime(text, sizeof text, "%Y-%m-%dT%H:%M:%S.000Z", &parts)};
}

}

void PelloriaAPI::initialize() {
    if (state().initialized)
        return;
    state().initialized = true;
    Host::Preferences& preferences = Host::preferences();
    if (preferences.contains(kFirstPlayTime))
        return;
    preferences.setString(kFirstPlayTime, timeText(Host::Clock::unixTime()));
    preferences.synchronize();
}

void PelloriaAPI::setCommonProperties(std::function<Fields()> callback) {
    state().commonProperties = std::move(callback);
}

void PelloriaAPI::addEvent(const std::string& collection, const Fields& fields) {
    if (!state().initialized)
        return;
    Event event{collection, fields};
    if (state().commonProperties)
        event.fields.merge(state().commonProperties());
    constexpr std::size_t kKept = 1000;
    std::vector<Event>& events = state().events;
    if (events.size() == 2 * kKept)
        events.erase(events.begin(), events.begin() + kKept);
    events.push_back(std::move(event));
}

std::string PelloriaAPI::getFirstPlayTime() {
    return state().initialized ? Host::preferences().getString(kFirstPlayTime) : std::string();
}

const std::vector<PelloriaAPI::Event>& PelloriaAPI::getEvents() { return state().events; }
void PelloriaAPI::clearEvents() { state().events.clear(); }
