#include "publisher/base/PellSettings.h"

#include "publisher/base/PellLog.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <string_view>
#include <utility>

namespace {

constexpr std::string_view kThisMachine = "http://127.0.0.1:";

// Names that older games still use.
constexpr std::array<std::pair<const char*, const char*>, 5> kOldNames = {{
    {"PELL_OPTION_DEBUG_WEBVIEW", "debug_webview"},
    {"PELL_OPTION_DEFER_ANALYTICS", "defer_analytics"},
    {"PELL_OPTION_PERSISTENT_WEBVIEW", "persistent_webview"},
    {"PELL_OPTION_GUILD_CHAT", "guild_chat"},
    {"PELL_OPTION_CRASH_REPORT_USER_KEYS", "crash_report_user_keys"},
}};

PellFields resolveLegacyOptions(PellFields settings) {
    for (const auto& [old, name] : kOldNames) {
        const auto found = settings.find(old);
        if (found == settings.end())
            continue;
        PellLog::debug("Remapping legacy setting: %@ to %@", old, name);
        settings[name] = PellValue(found->second);
    }
    return settings;
}

}

PellSettings::PellSettings(std::int64_t gameId, const std::string& apiKey, const PellFields& settings)
    : mSettings(resolveLegacyOptions(settings)), mGameId(gameId), mApiKey(apiKey),
      mURL(addressOf(mSettings["domain"].getText())), mDomain(hostOf(mURL)) {
    std::transform(mApiKey.begin(), mApiKey.end(), mApiKey.begin(),
                   [](unsigned char c) { return std::tolower(c); });
}

bool PellSettings::isPellURL(const std::string& url) const {
    return !mURL.empty() && url.starts_with(mURL) &&
           (url.size() == mURL.size() ||
            std::string_view("/?#").find(url[mURL.size()]) != std::string_view::npos);
}

std::string PellSettings::addressOf(const std::string& host) {
    return host.empty() || isThisMachine(host) ? host : "https://" + host;
}

std::string PellSettings::hostOf(const std::string& url) {
    const std::size_t start = url.find("//");
    if (start == std::string::npos)
        return "";
    std::string host = url.substr(start + 2, url.find_first_of("/?#", start + 2) - start - 2);
    host.erase(0, host.rfind('@') + 1);   // without "user@"
    return host.substr(0, host.find(':'));
}

bool PellSettings::isThisMachine(const std::string& url) {
    if (!url.starts_with(kThisMachine))
        return false;
    const std::size_t end = url.find_first_not_of("0123456789", kThisMachine.size());
    return end != kThisMachine.size() && (end == std::string::npos || url[end] == '/');
}
