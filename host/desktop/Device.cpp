/*
 * Answers questions about the machine and its user from the system's own sources: environment
 * variables, files in /proc and calls of the C library. languages() and country() both start from
 * locale(), so without a locale they give "en" and an empty text. The identifier for the vendor is
 * the only answer that is stored: it is made at the first request and read from the preferences
 * afterwards.
 */
#include "host/Device.h"

#include "host/Preferences.h"
#include "host/desktop/Routes.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <cctype>
#include <cstdlib>
#include <fstream>
#include <random>
#include <sstream>

namespace Host::Device {
namespace {

// The player's language and country, such as "de_DE.UTF-8"; empty for "C" and "POSIX", which name no
// language.
std::string locale() {
    // The first variable that isn't empty decides, in the order of precedence that POSIX gives
    // them.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(variable); value && *value) {
            const std::string chosen = value, name = chosen.substr(0, chosen.find('.'));
            // Compared without the encoding, so that "C.UTF-8" names no language either.
            return name == "C" || name == "POSIX" ? "" : chosen;
        }
    return "";
}

}

std::uint64_t freeMemoryBytes() {
    return std::uint64_t(sysconf(_SC_AVPHYS_PAGES)) * std::uint64_t(sysconf(_SC_PAGESIZE));
}

std::uint64_t residentMemoryBytes() {
    std::uint64_t total = 0, resident = 0;
    // The first two numbers in this file are the total and the resident size, both in pages. If it
    // can't be read, the result is 0.
    std::ifstream("/proc/self/statm") >> total >> resident;
    return resident * std::uint64_t(sysconf(_SC_PAGESIZE));
}

std::vector<std::string> languages() {
    std::string list = locale();
    // The languages that the player prefers to that of the locale, such as "de:fr". Other programs ignore
    // them, too, if there is no locale.
    if (const char* preferred = std::getenv("LANGUAGE"); preferred && !list.empty())
        list = std::string(preferred) + ":" + list;
    // The most preferred language comes first, and one may occur twice: "de:fr" before
    // "de_DE.UTF-8" gives de, fr, de.
    std::vector<std::string> codes;
    std::istringstream stream(list);
    for (std::string chosen; std::getline(stream, chosen, ':');) {
        const std::string language = chosen == "C" ? "en" : chosen.substr(0, chosen.find_first_of("_.@"));
        if (language.empty())
            continue;
        // Chinese needs its script, not just its language. The country decides: "zh_TW" gives
        // zh-Hant, while "zh_CN" and a plain "zh" give zh-Hans.
        const bool isTraditional =
            chosen.starts_with("zh_TW") || chosen.starts_with("zh_HK") || chosen.starts_with("zh_MO");
        codes.push_back(language != "zh" ? language : isTraditional ? "zh-Hant" : "zh-Hans");
    }
    if (codes.empty())
        codes.push_back("en");
    return codes;
}

std::string country() {
    const std::string chosen = locale();
    const std::size_t line = chosen.find('_');
    // "de_DE.UTF-8" gives "DE".
    return line == chosen.npos ? "" : chosen.substr(line + 1, 2);
}

std::string systemVersion() {
    utsname names{};
    uname(&names);
    return names.release;
}

std::string machine() {
    utsname names{};
    uname(&names);
    return names.machine;
}

std::string ipAddress() {
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0)
        return "";
    // An empty text also means that nothing has been found yet, so the loop ends at the first IPv4
    // address that isn't a loopback one.
    char text[INET_ADDRSTRLEN] = "";
    for (const ifaddrs* entry = first; entry && !*text; entry = entry->ifa_next)
        if (entry->ifa_addr && entry->ifa_addr->sa_family == AF_INET && !(entry->ifa_flags & IFF_LOOPBACK))
            inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in*>(entry->ifa_addr)->sin_addr, text,
                      sizeof text);
    freeifaddrs(first);
    return text;
}

std::string newIdentifier() {
    std::random_device source;
    std::string identifier;
    // Each digit takes four random bits, which makes 128 bits in all.
    for (int i = 0; i < 32; ++i)
        identifier += "0123456789abcdef"[source() & 15];
    return identifier;
}

std::string identifierForVendor() {
    constexpr const char* kKey = "identifierForVendor";
    std::string identifier = preferences().getString(kKey);
    if (identifier.empty()) {
        for (const char digit : newIdentifier())
            identifier += char(std::toupper(digit));
        // Each place counts the dashes before it, so the order matters. The groups get 8, 4, 4, 4
        // and 12 digits, as in a UUID.
        for (const std::size_t dash : {8, 13, 18, 23})
            identifier.insert(dash, 1, '-');
        preferences().setString(kKey, identifier);
        preferences().synchronize();
    }
    return identifier;
}

// A machine with a default route is online. Whether the connection costs money is unknown.
Network network() {
    std::ifstream ipv4("/proc/net/route"), ipv6("/proc/net/ipv6_route");
    return hasDefaultRoute(ipv4, ipv6) ? Network::Fast : Network::None;
}

}
