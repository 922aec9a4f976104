/*
 * Converts cookies from and to header text, and chooses those that fit a request. parse() turns
 * max-age into a point in time, so that isExpired() can compare it with the clock later. The jar's
 * methods share one list under a mutex, and hand out copies of it.
 */
#include "publisher/base/PellCookieJar.h"

#include "publisher/base/PellDates.h"
#include "publisher/base/PellSettings.h"

#include <algorithm>
#include <cctype>
#include <ctime>
#include <iomanip>
#include <locale>
#include <sstream>

namespace {

constexpr const char* kDateForm = "%a, %d-%b-%Y %H:%M:%S";
constexpr std::int64_t kLongest = 400 * 24 * 3600;   // seconds; browsers keep no cookie longer, either

std::string trimmed(const std::string& text) {
    const std::size_t start = text.find_first_not_of(" \t\r\n");
    return start == std::string::npos ? "" : text.substr(start, text.find_last_not_of(" \t\r\n") + 1 - start);
}

bool isExpired(const PellCookie& cookie) {
    return cookie.expires != 0 && cookie.expires <= PellUtils::now() / 1000;
}

std::int64_t readDate(std::string text) {   // 0 if it isn't a date
    // Servers write "01-Jan-2037" or "01 Jan 2037", and this makes both the same. The zone after
    // the time isn't read, as timegm() takes the parts as UTC. The result 0 for an unreadable date
    // makes a cookie that lasts until the game ends.
    std::replace(text.begin(), text.end(), '-', ' ');
    std::tm parts{};
    std::istringstream stream(text);
    stream.imbue(std::locale::classic());
    stream >> std::get_time(&parts, "%a, %d %b %Y %H:%M:%S");
    return stream ? std::int64_t(timegm(&parts)) : 0;
}

}

std::string PellCookie::print() const {
    std::string text = name + "=" + value + "; path=" + path;
    if (expires) {
        const std::time_t time = expires;
        std::tm parts{};
        gmtime_r(&time, &parts);
        std::ostringstream date;
        date.imbue(std::locale::classic());
        date << std::put_time(&parts, kDateForm) << " GMT";
        text += "; expires=" + date.str();
    }
    return text + (isSecure ? "; secure" : "");
}

PellCookie PellCookie::parse(const std::string& text, const std::string& domain) {
    PellCookie cookie;
    cookie.domain = domain;
    std::istringstream attributes(text);
    for (std::string attribute; std::getline(attributes, attribute, ';');) {
        const std::size_t equals = attribute.find('=');
        std::string name = trimmed(attribute.substr(0, equals));
        const std::string value =
            equals == std::string::npos ? "true" : trimmed(attribute.substr(equals + 1));
        // The first part that has a name is the cookie itself, and its name keeps its case. The
        // value starts after the first "=", so "a=b=c" gives the value "b=c".
        if (cookie.name.empty()) {
            cookie.name = name;
            cookie.value = value;
            continue;
        }
        std::transform(name.begin(), name.end(), name.begin(),
                       [](unsigned char c) { return std::tolower(c); });
        if (name == "expires")
            cookie.expires = readDate(value);
        else if (name == "max-age")
            cookie.expires = PellUtils::now() / 1000 +
                             std::clamp<std::int64_t>(std::strtoll(value.c_str(), nullptr, 10), -1, kLongest);
        else if (name == "path")
            cookie.path = value;
        else if (name == "secure")
            cookie.isSecure = true;
    }
    return cookie;
}

void PellCookieJar::set(const PellCookie& cookie) {
    // removeIf() locks the mutex itself, so it has to run before the lock below. A thread can't
    // lock a std::mutex twice.
    removeIf([&](const PellCookie& other) {
        return other.name == cookie.name && other.domain == cookie.domain && other.path == cookie.path;
    });
    const std::lock_guard lock(mMutex);
    if (!cookie.name.empty() && !isExpired(cookie))
        mCookies.push_back(cookie);
}

void PellCookieJar::removeIf(const std::function<bool(const PellCookie&)>& isMeant) {
    // The mutex is held while `isMeant` runs, so that function must not call the jar.
    const std::lock_guard lock(mMutex);
    std::erase_if(mCookies, isMeant);
}

std::vector<PellCookie> PellCookieJar::getAll() const {
    const std::lock_guard lock(mMutex);
    return mCookies;
}

std::vector<PellCookie> PellCookieJar::getFor(const std::string& url) const {
    std::vector<PellCookie> cookies = getAll();
    const std::string host = PellSettings::hostOf(url);
    // The 2 skips the slashes after the scheme, so this finds the one that begins the path. An
    // address without a path counts as "/".
    const std::size_t slash = url.find('/', url.find("//") + 2);
    const std::string path = slash == std::string::npos ? "/" : url.substr(slash);
    // This filters the copy, so expired cookies stay in the jar. The domain must be equal to the
    // host; a cookie for a parent domain isn't sent.
    std::erase_if(cookies, [&](const PellCookie& cookie) {
        return cookie.domain != host || !path.starts_with(cookie.path) || isExpired(cookie) ||
               (cookie.isSecure && !url.starts_with("https://"));
    });
    return cookies;
}
