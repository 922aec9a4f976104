/*
 * Works out the values of an event's fields. The constructor turns the settings into a mode and a
 * set of wanted names. collect() starts from the values that fixStaticFields() has stored, adds
 * the account's fields, and asks get() for the wanted names that are still missing. get() looks
 * among the fixed values first, then in the table of functions, in the store, and last among the
 * fields of the account and the attribution. The mutex guards only the fixed values.
 */
#include "publisher/events/PellEventFields.h"

#include "host/Device.h"
#include "publisher/base/PellDates.h"
#include "publisher/base/PellEncoding.h"
#include "publisher/base/PellLog.h"

#include <algorithm>

namespace {

// fixStaticFields() reads these once. A name for which get() finds nothing, such as idfa, is fixed
// as null.
constexpr const char* kStaticNames[] = {
    "bundle_id",
    "client_os_type",
    "client_os_version",
    "platform",
    "client_version",
    "country_code",
    "dev_client_version",
    "device_type",
    "first_sdk_version",
    "first_play_time",
    "first_play_time_offset",
    "idfa",
    "lang_code",
    "pkg_src",
    "sdk_version",
    "player_id",
};

// The names that collect() lets through, unless they are filtered. event_time is missing here
// because collect() sets it by itself, whatever the filter says.
constexpr const char* kNames[] = {
    "ad_tracking",
    "bundle_id",
    "client_os_type",
    "client_os_version",
    "client_version",
    "platform",
    "country_code",
    "days_played",
    "days_retained",
    "dev_client_version",
    "device_event_id",
    "device_type",
    "data_connection_type",
    "external_ip_address",
    "event_time_offset",
    "filter_type",
    "first_client_version",
    "first_play_time",
    "first_play_time_offset",
    "first_sdk_version",
    "first_server_version",
    "gamecenter_alias",
    "gamecenter_id",
    "pkg_src",
    "ip_address",
    "idfa",
    "pell_plus",
    "pell_user_id",
    "pell_username",
    "privacy_policy_version",
    "privacy_policy_accepted_at",
    "push_notifications",
    "sdk_version",
    "session_id",
    "num_sessions",
    "time_skew",
    "google_play_services_alias",
    "google_play_services_id",
    "google_ad_id",
    "usd_spent_on_zints",
    "lang_code",
    "site_visitor_id",
    "previous_device_event_id",
    "player_id",
};

PellValue textOrNull(const std::string& text) { return text.empty() ? PellValue() : PellValue(text); }

// The hash of an empty text would look like that of a real address, so a missing address stays
// null.
PellValue hashOrNull(const std::string& text) {
    return text.empty() ? PellValue() : PellValue(PellUtils::md5(text));
}

const char* connectionType() {
    switch (Host::Device::network()) {
    case Host::Device::Network::Fast:
        return "wifi";
    case Host::Device::Network::Metered:
        return "wwan";
    default:
        return "none";
    }
}

// Fields that come neither from the account nor from stored values. Fields that a desktop lacks, such as an
// advertising identifier, are in no list, so they are null.
using Provider = PellValue (*)(const PellBase& base);
// A function runs anew for each get() of a name that isn't fixed. So device_event_id differs from
// call to call, and an event must ask for it only once.
const std::map<std::string, Provider> kProviders = {
    {"bundle_id", [](const PellBase& base) { return base.settings["bundle_id"]; }},
    {"client_version", [](const PellBase& base) { return base.settings["client_version"]; }},
    {"dev_client_version", [](const PellBase& base) { return base.settings["dev_client_version"]; }},
    {"client_os_type",
     [](const PellBase&) { return PellValue("ios"); }},   // the only platform that the servers know
    {"platform", [](const PellBase&) { return PellValue("ios"); }},
    {"pkg_src", [](const PellBase&) { return PellValue("com.apple.appstore"); }},
    {"client_os_version", [](const PellBase&) { return PellValue(Host::Device::systemVersion()); }},
    {"device_type", [](const PellBase&) { return PellValue(Host::Device::machine()); }},
    {"country_code", [](const PellBase&) { return textOrNull(Host::Device::country()); }},
    {"lang_code", [](const PellBase&) { return PellValue(Host::Device::languages().front()); }},
    {"data_connection_type", [](const PellBase&) { return PellValue(connectionType()); }},
    {"ip_address", [](const PellBase&) { return hashOrNull(Host::Device::ipAddress()); }},
    {"external_ip_address",
     [](const PellBase& base) {
         return hashOrNull(base.analyticsDefaults.get("external_ip_address").getText());
     }},
    {"days_retained",
     [](const PellBase& base) {
         const std::int64_t first =
             base.analyticsDefaults.get("analytics_adx_first_play_absolute_day").getInteger();
         // Gives 0 on the first day and 3 three days later. If the clock was set back to before
         // the first day, the difference is negative and becomes 0.
         return PellValue(std::max<std::int64_t>(PellUtils::dayOfEra() - first, 0));
     }},
    // These count from 0. The first event comes before the first session.
    {"days_played",
     [](const PellBase& base) { return PellValue(base.analyticsDefaults.get("days_played").getInteger()); }},
    {"num_sessions",
     [](const PellBase& base) { return PellValue(base.analyticsDefaults.get("num_sessions").getInteger()); }},
    {"device_event_id", [](const PellBase&) { return PellValue(PellUtils::generateUUID()); }},
    {"event_time", [](const PellBase&) { return PellValue(PellUtils::utcFormattedISODate()); }},
    {"event_time_offset", [](const PellBase&) { return PellValue(PellUtils::utcTimezoneOffset()); }},
    {"push_notifications", [](const PellBase&) { return PellValue("unknown"); }},
    {"sdk_version", [](const PellBase&) { return PellValue(PellSettings::kVersion); }},
};

// Fields whose values are stored under the same names.
constexpr const char* kStored[] = {"filter_type",       "first_client_version",
                                   "first_play_time",   "first_play_time_offset",
                                   "first_sdk_version", "first_server_version",
                                   "player_id",         "previous_device_event_id",
                                   "session_id",        "time_skew"};

// Any text but these two, even a misspelt one, gives All.
PellEventFields::Mode modeOf(const std::string& name) {
    return name == "DISABLE_ALL" ? PellEventFields::None
           : name == "CLOUD"     ? PellEventFields::Cloud
                                 : PellEventFields::All;
}

}

// mFiltered and mNames don't change after the constructor, so the other methods read them without
// the mutex.
PellEventFields::PellEventFields(PellBase& base)
    : mBase(base), mMode(modeOf(base.settings["auto_analytics_mode"].getText())) {
    std::string filter = base.settings["auto_analytics_filter"].getText();
    while (!filter.empty()) {
        // With "idfa,session_id", the first round finds the comma at 4, keeps "idfa" and erases
        // five characters. The second finds no comma, so `end` is the size, 10, and the erase
        // empties the text. Spaces aren't trimmed: one after a comma would become part of the
        // name.
        const std::size_t end = std::min(filter.find(','), filter.size());
        mFiltered.insert(filter.substr(0, end));
        filter.erase(0, end + 1);
    }
    // mNames stays empty in this mode, but isFiltered() still works because the filter has been
    // read.
    if (mMode == None)
        return;
    // In mode Cloud, player_id is left out even if it isn't filtered. The string_view makes this a
    // comparison of texts, not of pointers.
    for (const char* name : kNames)
        if (!isFiltered(name) && (mMode == All || name != std::string_view("player_id")))
            mNames.insert(name);
}

// A second call changes nothing, because get() then returns the values that the first call has
// fixed.
void PellEventFields::fixStaticFields() {
    PellFields fixed;
    for (const char* name : kStaticNames)
        fixed[name] = get(name);
    // Locked only now, because get() locks the same mutex, and a thread that locks it twice would
    // hang.
    const std::lock_guard lock(mMutex);
    mStatic = std::move(fixed);
}

PellFields PellEventFields::collect() const {
    if (mMode == None)
        return {};
    PellFields fields;
    {
        // The lock ends with the copy, since get() needs the mutex again below.
        const std::lock_guard lock(mMutex);
        fields = mStatic;
    }
    // merge() adds only names that aren't there yet, so a fixed value wins over one from the
    // account.
    fields.merge(getUserFields());
    for (const std::string& name : mNames)
        if (!fields.contains(name))
            fields[name] = get(name);
    // The fixed values and the account's fields were added without a look at the filter. If idfa
    // is filtered, for example, it is still among the fixed values and goes here.
    std::erase_if(fields, [this](const auto& field) { return !mNames.contains(field.first); });
    // Comes after the removal because kNames lacks names such as "adid", which would otherwise be
    // dropped again.
    fields.merge(getAttributionFields());
    fields["event_time"] = get("event_time");
    return fields;
}

// Heeds neither the mode nor the filter; a caller that cares must ask isFiltered() itself.
PellValue PellEventFields::get(const std::string& name) const {
    {
        const std::lock_guard lock(mMutex);
        if (const auto found = mStatic.find(name); found != mStatic.end())
            return found->second;
    }
    if (const auto found = kProviders.find(name); found != kProviders.end())
        return found->second(mBase);
    if (std::find(std::begin(kStored), std::end(kStored), name) != std::end(kStored))
        return mBase.analyticsDefaults.get(name);
    // kNames lacks this one, so a caller has to ask for it by name.
    if (name == "is_from_background")
        return isFromBackground;
    // Reached by names that no list above has, so an unknown name costs a call of both functions.
    // The account's value wins if both have the name.
    PellFields others = getUserFields();
    others.merge(getAttributionFields());
    const auto found = others.find(name);
    return found == others.end() ? PellValue() : found->second;
}
