/*
 * Translates the game's events into those of the publisher's library, which have other names and
 * fields. log() picks the translation by the event's name and drops names that it doesn't know.
 * The actions of a level share state: a start creates the ids of the play and the attempt and sets
 * the streak to 0, an end reports these values and raises the streak, and a retry gets a new
 * attempt id. So a start must come before the ends that belong to it.
 */
#include "platform/GameEvents.h"

#include "engine/core/Logger.h"
#include "game/data/DataTableManager.h"
#include "game/data/progress/Gates.h"
#include "game/data/settings/PlayerSettings.h"
#include "host/Clock.h"
#include "host/Device.h"
#include "host/Notices.h"
#include "platform/advertising/InterstitialRate.h"
#include "publisher/PelloriaAPI.h"

using namespace Tessaro;

namespace Fluvo {
namespace {

using Fields = PelloriaAPI::Fields;

// The fields that the game adds to every event.
Fields commonProperties() {
    DataTableManager* tables = DataTableManager::getInstance();
    // Without the tables none of the fields is given, not even those that don't need them.
    if (!tables)
        return {};
    return {{"core_map_level_reached", tables->getHighestUnlockedLevelNumber()},
            {"total_ducks", tables->getTotalDucksCollected()},
            {"ab_test", InterstitialRate::getTrackingText(InterstitialRate::getBucket())},
            {"tutorial_completed", false},
            {"notifications_allowed", Host::Notices::hasPermission()},
            {"opened_from_notification", false}};
}

}

GameEvents::GameEvents() : mStartTime(Host::Clock::seconds()) {
    // The function is handed over, not its result, so the values can be read anew for an event.
    PelloriaAPI::setCommonProperties(commonProperties);
}

void GameEvents::log(const std::string& name, const PropertyList& properties) {
    // This also keeps "game_start" from making new ids while tracking is off.
    if (!GameSettings::isTrackingAllowed())
        return;
    if (name == "game_action") {
        _logGameAction(properties);
    } else if (name == "tutorial_step") {
        PelloriaAPI::addEvent("tutorial_step_ends", {{"tutorial_type", properties.getString("type")},
                                                     {"description", properties.getString("description")},
                                                     {"step_number", properties.getInt("step")},
                                                     {"final", properties.getBool("final")}});
    } else if (name == "navigation_action") {
        const std::string button = properties.getString("button_pressed");
        const std::string from = properties.getString("from_location");
        const std::string to = properties.getString("to_location");
        Logger::printf("Odwin", Logger::Info, "navigation_event [%s]:[%s]:[%s]\n", button.c_str(),
                       from.c_str(), to.c_str());
        PelloriaAPI::addEvent(
            "nav_actions",
            {{"nav_element_name", to}, {"sub_nav_element_name", button}, {"origin", from}, {"result", true}});
    } else if (name == "ad_action") {
        _logAdAction(properties);
    }
}

// The meaning of "message" and "type" depends on the action: at a start they are the level's name
// and the mode, for earned or used resources the amount and the kind. Actions without a branch
// below are only written to the log.
void GameEvents::_logGameAction(const PropertyList& properties) {
    const std::string context = properties.getString("context"), action = properties.getString("action");
    const std::string type = properties.getString("type"), message = properties.getString("message");
    const int level = properties.getInt("level");
    Logger::printf("Odwin", Logger::Info, "game_action [%s]:[%s]:[%s]:[%d]:[%s]\n", context.c_str(),
                   action.c_str(), type.c_str(), level, message.c_str());
    if (action == "game_start") {
        // One play can have several attempts: only a start changes the play id, while
        // _logPlayEnd() renews the attempt id after a retry.
        mPlayId = Host::Device::newIdentifier();
        mAttemptId = Host::Device::newIdentifier();
        mLevelStreakCount = 0;
        PelloriaAPI::addEvent("play_starts", {{"play_id", mPlayId},
                                              {"mode", type},
                                              {"level_mastery", properties.getInt("level_mastery")},
                                              {"level_name", message},
                                              {"level_number", level}});
    } else if (action == "success" || action == "retry" || action == "fail") {
        _logPlayEnd(action, properties);
    } else if (action == "first_boot") {
        // The time since the constructor ran, in milliseconds: 2.5 seconds become 2500.
        const int passed = int((Host::Clock::seconds() - mStartTime) * 1000);
        PelloriaAPI::addEvent("loading_ends", {{"loading_type", "app_start"}, {"load_time_ms", passed}});
    } else if (action.starts_with("earn_") || action.starts_with("use_")) {
        // The condition above lets only two beginnings through, so "-" stands for "use_". The
        // message "3" and the type "ducks" give "+3 ducks" or "-3 ducks".
        const char* sign = action.starts_with("earn_") ? "+" : "-";
        PelloriaAPI::addEvent("economy_transactions", {{"context_of_offer", action},
                                                       {"type", type},
                                                       {"level_number", level},
                                                       {"resources_summary", sign + message + " " + type}});
    }
}

void GameEvents::_logPlayEnd(const std::string& action, const PropertyList& properties) {
    const Gate* gate = GateManager::getInstancePtr()->getFirstClosedGate();
    // Without a closed gate the total is 0 and the type is "none"; a gate for 40 ducks gives
    // "ducks" and 40.
    const int ducksWanted = gate ? gate->getRequiredDucks() : 0;
    // Here "message" is the text after the action in "end_type", so the level's name comes from a
    // field of its own, unlike at the start.
    PelloriaAPI::addEvent("play_ends", {{"play_id", mPlayId},
                                        {"attempt_id", mAttemptId},
                                        {"mode", properties.getString("type")},
                                        {"level_mastery", properties.getInt("level_mastery")},
                                        {"level_name", properties.getString("level_name")},
                                        {"level_number", properties.getInt("level")},
                                        {"level_streak_count", mLevelStreakCount},
                                        {"end_type", action + " " + properties.getString("message")},
                                        {"ducks_collected", properties.getInt("ducks_collected")},
                                        {"ducks_possible", properties.getInt("ducks_possible")},
                                        {"next_gate_type", ducksWanted > 0 ? "ducks" : "none"},
                                        {"next_gate_total", ducksWanted}});
    // Raised after the event, so the first end of a play reports 0 and the next one 1. A success
    // raises it just like a fail.
    ++mLevelStreakCount;
    // The end above still belongs to the old attempt; what follows the retry gets the new id.
    if (action == "retry")
        mAttemptId = Host::Device::newIdentifier();
}

void GameEvents::_logAdAction(const PropertyList& properties) {
    const std::string type = properties.getString("data/type");
    const std::string creative = properties.getString("data/creative");
    if (type == "ad_request")
        return PelloriaAPI::addEvent("ad_request", {{"ad_type", creative}});
    // The type is also used as the event's name below, so other types must stop here.
    if (type != "ad_start" && type != "ad_end")
        return;
    Fields fields{{"ad_type", creative},
                  {"context_of_offer", properties.getString("data/placement")},
                  {"level_number", properties.getInt("data/levelOrder")},
                  {"network", properties.getString("data/network")}};
    // Revenue and its precision are left out at the start of an advertisement.
    if (type == "ad_end") {
        fields["revenue"] = properties.getFloat("data/revenue");
        fields["precision"] = properties.getString("data/precision");
    }
    PelloriaAPI::addEvent(type, fields);
}

}
