/*
 * Collects cookies from server replies, the panel's page and the key store in one jar, and puts
 * those that fit the address into the header of a request. Copies to and from the page hop from
 * the storage thread to the main thread and back, because the panel may only be used there. The
 * remember-me cookie takes a separate path: it is stored under a name with the game's id, and the
 * user it belongs to is noted beside it. A logout clears the jar, then the page, then the jar
 * again, and ends by writing the result to the key store.
 */
#include "publisher/account/PellCookieManager.h"

#include "host/Device.h"
#include "publisher/base/PellDates.h"
#include "publisher/base/PellLog.h"

#include <set>
#include <utility>

namespace {

constexpr const char* kRememberMe = "m_pass";
constexpr const char* kRememberedUser = "m_pass_user";
const std::set<std::string> kSessionCookies = {"_pelloria_session", "pell_sec", "pell_flash_messages",
                                               kRememberMe};

// These cookies stay out of the entry that the games share. The remember-me cookie has an item of
// its own instead.
bool isIgnored(const std::string& name) {
    return name.empty() || name.starts_with("__utm") || name == kRememberMe;
}

// Splits a text at the commas between cookies. The comma after the weekday of a date isn't one of them.
std::vector<std::string> splitCookies(const std::string& text) {
    std::vector<std::string> cookies;
    std::size_t start = 0;
    for (std::size_t comma = text.find(','); comma != std::string::npos; comma = text.find(',', comma + 1)) {
        constexpr std::string_view kDate = "expires=";
        constexpr std::size_t kWeekday = 3;
        // In "a=1; expires=Tue, 01 Jan, b=2" the first comma follows the 11 characters
        // "expires=Tue" and is passed over, while the second one separates two cookies.
        const std::size_t length = kDate.size() + kWeekday;
        if (comma >= length && text.compare(comma - length, kDate.size(), kDate) == 0)
            continue;
        cookies.push_back(text.substr(start, comma - start));
        start = comma + 1;
    }
    cookies.push_back(text.substr(start));
    return cookies;
}

}

PellCookieManager::PellCookieManager(PellBase& base, PellSharedDataStore& shared, PellPanel& panel)
    : mBase(base), mShared(shared), mPanel(panel) {
    base.http.beforeRequest = [this](Host::Web::Request& request) {
        // Renewed before the jar is read, so that this very request can carry it.
        _setApiCookie();
        std::string line;
        for (const PellCookie& cookie : mJar.getFor(request.url))
            line += (line.empty() ? "Cookie: " : "; ") + cookie.name + "=" + cookie.value;
        if (!line.empty())
            request.headers.push_back(line);
    };
    base.http.afterReply = [this](const Host::Web::Reply& reply) {
        for (const Host::Web::Cookie& cookie : reply.cookies)
            mJar.set(PellCookie::parse(cookie.text, PellSettings::hostOf(cookie.url)));
    };
}

// Tells the servers which game sends the request, and which version of the library.
void PellCookieManager::_setApiCookie() {
    constexpr std::int64_t kMonth = 2629743;   // seconds
    // Either the settings or the remote configuration can switch this off; both default to true.
    const bool isPersistent = mBase.settings["persistent_webview"].getBool(true) &&
                              mBase.remoteConfig.get("persistent_webview").getBool(true);
    PellCookie cookie;
    cookie.name = "pelloriaMobileApi";
    cookie.value = std::string("api:") + PellSettings::kVersion + ":" +
                   std::to_string(mBase.settings.gameId()) + ":ios:" + Host::Device::systemVersion() + ":" +
                   (isPersistent ? "pw" : "");
    cookie.domain = mBase.settings.pellDomain();
    // now() counts milliseconds, but the expiry is in seconds.
    cookie.expires = PellUtils::now() / 1000 + kMonth;
    mJar.set(cookie);
}

std::string PellCookieManager::getSiteVisitorId() const {
    for (const PellCookie& cookie : mJar.getAll())
        if (cookie.name == "pell_svid")
            return cookie.value;
    return "";
}

void PellCookieManager::copyCookiesFromKeyStore(std::function<void()> done) {
    const PellValue texts = PellValue::parse(mShared.getItem(_item())).value_or(PellValue());
    for (const PellValue& text : texts.getList())
        for (const std::string& part : splitCookies(text.getText())) {
            const PellCookie cookie = PellCookie::parse(part, mBase.settings.pellDomain());
            if (isIgnored(cookie.name))
                PellLog::debug("Ignoring cookie: %@", cookie.name);
            else
                mJar.set(cookie);
        }
    _setApiCookie();
    // The main thread gets a copy of the cookies, so it needn't touch the jar.
    mBase.main.post([this, cookies = mJar.getAll(), done = std::move(done)] {
        mPanel.setCookies(cookies, [this, done] { mBase.storage.post(done); });
    });
}

void PellCookieManager::copyCookiesToKeyStore(std::function<void()> done) {
    mBase.main.run([this, done = std::move(done)] {
        mPanel.getCookies([this, done](const std::vector<PellCookie>& cookies) {
            mBase.storage.post([this, cookies, done] {
                // The page's cookies go into the jar before it is written out, so a login made on
                // the page reaches the key store.
                for (const PellCookie& cookie : cookies)
                    mJar.set(cookie);
                _persistToKeyStore();
                done();
            });
        });
    });
}

void PellCookieManager::_persistToKeyStore() {
    std::string text, rememberMe;
    for (const PellCookie& cookie : mJar.getFor(mBase.settings.pellURL() + "/")) {
        if (cookie.name == kRememberMe) {
            mBase.globalDefaults.set(kRememberedUser, getActiveUser());
            rememberMe = cookie.print();
        }
        if (!isIgnored(cookie.name))
            text += (text.empty() ? "" : ", ") + cookie.print();
    }
    mShared.setItem(_item(), PellValue(PellValue::List{text}).print());
    // Without such a cookie in the jar this text is empty and replaces the stored one. That is how
    // a logout also ends the remembered login.
    mShared.setItem(_rememberMeItem(), rememberMe);
}

void PellCookieManager::_clearJar() {
    // Only the session cookies of the publisher's own domain go. Others, such as the visitor id,
    // survive a logout.
    mJar.removeIf([this](const PellCookie& cookie) {
        return cookie.domain == mBase.settings.pellDomain() && kSessionCookies.contains(cookie.name);
    });
}

void PellCookieManager::clearSessionCookies(std::function<void()> done) {
    // Stays set until the page has answered, so that end() can tell whether a logout was cut
    // short.
    mIsClearing = true;
    _clearJar();
    mBase.main.post([this, done = std::move(done)] {
        mPanel.clearCookies(kSessionCookies, [this, done] {
            mBase.storage.post([this, done] {
                mIsClearing = false;
                _clearJar();   // again, because the page's cookies may have been copied meanwhile
                copyCookiesToKeyStore(done);
            });
        });
    });
}

void PellCookieManager::end() {
    if (!std::exchange(mIsClearing, false))
        return;
    _clearJar();
    _persistToKeyStore();
    // The storage thread is gone by now, so the key store was written directly above and the
    // page's answer isn't awaited.
    mPanel.clearCookies(kSessionCookies, [] {});
}

std::string PellCookieManager::_rememberMeItem() const {
    return mBase.settings.pellDomain() + "." + kRememberMe + "." + std::to_string(mBase.settings.gameId());
}

void PellCookieManager::loadRememberMe() {
    mJar.set(PellCookie::parse(mShared.getItem(_rememberMeItem()), mBase.settings.pellDomain()));
}

void PellCookieManager::validateRememberMe(std::int64_t user) {
    const PellValue remembered = mBase.globalDefaults.get(kRememberedUser);
    // Say the cookie was noted for user 42: a login of 42 changes nothing, and one of 7 deletes
    // it. If it was noted for 0, user 7 becomes its owner.
    if (remembered.isNull() || remembered.getInteger() == user)
        return;
    // The page gets the cookie before the library knows who has logged in.
    if (remembered.getInteger() == 0)
        return mBase.globalDefaults.set(kRememberedUser, user);
    PellLog::debug("Active user differs from remember me. Clear remember me cookie so we get a new one.");
    mJar.removeIf([](const PellCookie& cookie) { return cookie.name == kRememberMe; });
    mShared.setItem(_rememberMeItem(), "");
    mBase.globalDefaults.remove(kRememberedUser);
}
