/*
 * Drives one web page through its loading cycle and carries messages and cookies in and out of it.
 * reload() shows a local blank page. When that has finished, the cookies are copied from the key
 * store and the home address is loaded, and when that has finished too, they are copied back.
 * Attaching and detaching a loaded page just switches its route, the part of the address after #.
 * Messages from the page arrive as navigations, which allows() intercepts, and a warmer reports
 * that it is done after its first finished or failed load of the site.
 */
#include "publisher/panel/PellWKWebView.h"

#include "publisher/base/PellEncoding.h"
#include "publisher/base/PellLog.h"
#include "publisher/panel/PellLocalPages.h"

#include <algorithm>
#include <cctype>

namespace {

constexpr std::string_view kToApp = ":##sendToApp##";

// The page may be followed by a query or a fragment: for a page ".../error", ".../error?dest=x"
// matches, but ".../error2" doesn't.
bool isPage(const std::string& address, const std::string& page) {
    return address.starts_with(page) &&
           (address.size() == page.size() || address[page.size()] == '?' || address[page.size()] == '#');
}

std::string withoutQuery(const std::string& address) { return address.substr(0, address.find('?')); }

}

PellWKWebView::PellWKWebView(PellBase& base, PellCookieManager& cookies, Owner owner, Kind kind)
    : mBase(base), mCookies(cookies), mOwner(std::move(owner)), mKind(kind),
      mBlankPage(PellLocalPages::write("blank")), mErrorPage(PellLocalPages::write("error")) {}

// Has to succeed before the other methods are used, because they call mView without checking it.
// The page stays hidden until attach().
bool PellWKWebView::make(const Host::PanelWebViewMaker& maker, int width, int height) {
    mView = maker(*this, width, height);
    if (mView)
        mView->show(false);
    return mView != nullptr;
}

// The two local pages count as well, or allows() would refuse the blank page that reload() asks
// for.
bool PellWKWebView::_isTrusted(const std::string& address) const {
    return mBase.settings.isPellURL(address) || isPage(address, mBlankPage) || isPage(address, mErrorPage);
}

// Returns whether the engine may go to the address. Messages, and addresses handed to openOutside,
// are dealt with here and answered with false.
bool PellWKWebView::allows(const std::string& address, bool isTappedLink) {
    // Just the message is read from the decoded text. The checks further down use the address as
    // it came.
    const std::string text = PellUtils::decodeURIComponent(address);
    // "menu-state:##sendToApp##{...}" gives the name "menu-state" and the value "{...}". Names are
    // put in lower case because the table of handlers has its keys that way.
    if (const std::size_t mark = text.find(kToApp); mark != std::string::npos) {
        std::string name = text.substr(0, mark);
        std::transform(name.begin(), name.end(), name.begin(),
                       [](unsigned char c) { return std::tolower(c); });
        // What counts is the page that is shown, not the address it asks for. Messages to a warmer
        // are dropped, so it is never marked as loaded.
        if (!_isTrusted(mPage))
            PellLog::warning("Ignoring a message from a page that isn't the publisher's: %@", name);
        else if (mKind != Warmer)
            mOwner.heard(name, text.substr(mark + kToApp.size()));
        return false;
    }
    // Checked before the publisher's own addresses are let through, so these open outside even
    // without a tap.
    if (address.starts_with(mBase.settings.pellURL() + "/pages/")) {
        mOwner.openOutside(address);
        return false;
    }
    // The engine gets no security updates, so it only shows the publisher's own pages.
    const bool isTrusted = _isTrusted(address);
    // Without a tap, as with a redirect, a foreign address is refused and nothing is opened.
    if (!isTrusted && isTappedLink)
        mOwner.openOutside(address);
    return isTrusted;
}

void PellWKWebView::finished(const std::string& address) {
    mIsLoading = false;
    if (isPage(address, mBlankPage)) {
        // The cookies may arrive late. The weak pointer is tested first, because mLoads can't be
        // read once the page is destroyed. If the blank page was load 3 and another has started
        // since, mLoads is 4 and this answer is dropped.
        const auto loadHome = [this, life = std::weak_ptr(mLife), load = mLoads] {
            if (!life.expired() && load == mLoads)   // otherwise the blank page is loading again
                _loadHome();
        };
        // Captures the cookies and the queue rather than the page, which may be gone by the time
        // this runs.
        mBase.storage.post([&cookies = mCookies, &main = mBase.main, loadHome] {
            cookies.copyCookiesFromKeyStore([&main, loadHome] { main.post(loadHome); });
        });
        return;
    }
    PellLog::debug("PellWKWebView - didFinishNavigation: %@", withoutQuery(address));
    // isDone moves this object out of the manager's mPage, so nothing more is done with it here.
    if (mKind == Warmer)
        return mOwner.isDone();
    mBase.storage.post([&cookies = mCookies] { cookies.copyCookiesToKeyStore(); });
    // attach() was called during the load and left the waking to this place.
    if (mNeedsReload)
        _wake();
}

void PellWKWebView::failed(const std::string& address, int code, const std::string& why) {
    // When _load() stops address A to load B, the cancellation of A arrives while mLoading is B,
    // so the page still counts as loading.
    mIsLoading = mIsLoading && address != mLoading;   // also if the page has cancelled its own loading
    if (code == Host::PanelWebView::kCancelled)
        return;
    mIsLoading = false;
    PellLog::debug("PellWKWebView - didFailNavigation: %@, %@", withoutQuery(address), why);
    if (mKind == Warmer)
        return mOwner.isDone();
    // The error page is told where to go on a new attempt.
    _load(mErrorPage + "?dest=" + PellUtils::encodeURIComponent(_entryPoint()));
}

void PellWKWebView::attach(const std::string& target, const std::string& id) {
    mTarget = target;
    mTargetId = id;
    mIsAttached = true;
    mView->show(true);
    // If the blank page is still loading, _home() uses up the target first, and the wake that
    // follows goes to the plain "wake" route.
    if (mIsLoading)
        mNeedsReload = true;
    else if (mIsLoaded)
        _wake();
    else
        reload(true);
}

void PellWKWebView::detach() {
    mIsAttached = mNeedsReload = false;
    mView->show(false);
    if (mIsLoaded)
        _load(_entryPoint() + "sleep");
    else
        reload(true);
}

// The flag waits in mIsForced until _loadHome(). The detour through the blank page brings in fresh
// cookies, and makes the site a new document even if it was already shown.
void PellWKWebView::reload(bool isCacheAllowed) {
    mIsForced = !isCacheAllowed;
    _load(mBlankPage);
}

void PellWKWebView::_loadHome() {
    std::vector<std::pair<std::string, std::string>> headers;
    if (std::exchange(mIsForced, false))
        headers.emplace_back("Cache-Control", "max-age=0");
    _load(_home(), headers);
}

// Ends in "#/", so that a route can be appended and changed without loading another document.
std::string PellWKWebView::_entryPoint() const {
    const PellSettings& settings = mBase.settings;
    return settings.pellURL() + "/mobile_api?api=" + PellSettings::kVersion +
           (settings["debug_webview"].getBool() ? "&debug=true" : "") + "#/";
}

// For "wake" with target "guild" and id "12" the address ends in
// "#/wake?target=guild&target_id=12". Without a target "redirect" is left out, but "wake" stays.
std::string PellWKWebView::_withTarget(const std::string& route) {
    const std::string target = std::exchange(mTarget, ""), id = std::exchange(mTargetId, "");
    if (target.empty())
        return _entryPoint() + (route == "wake" ? route : "");
    return _entryPoint() + route + "?target=" + target + (id.empty() ? "" : "&target_id=" + id);
}

std::string PellWKWebView::_home() {
    if (mKind == Warmer)
        return _entryPoint();
    return mIsAttached || mKind == Single ? _withTarget("redirect") : _entryPoint() + "sleep";
}

// A single page isn't woken but sent to its target, and the owner isn't told.
void PellWKWebView::_wake() {
    mNeedsReload = false;
    if (mKind == Single)
        return _load(_withTarget("redirect"));
    _load(mIsAttached ? _withTarget("wake") : _entryPoint() + "sleep");
    if (mIsAttached)
        mOwner.wakes();
}

void PellWKWebView::_load(const std::string& address,
                          const std::vector<std::pair<std::string, std::string>>& headers) {
    PellLog::debug("loadRequest: %@", withoutQuery(address));
    if (mIsLoading)
        mView->stop();
    // ".../mobile_api?api=1#/sleep" and ".../mobile_api?api=1#/wake" are the same document, so
    // moving between them doesn't count as loading.
    const auto document = [](const std::string& page) { return page.substr(0, page.find('#')); };
    // If only the part after # changes, the engine never calls finished().
    mIsLoading = document(address) != document(mPage);
    mLoading = address;
    // Makes a home load that still waits for cookies out of date.
    ++mLoads;
    mView->load(address, headers);
}

// The catch covers pages without iosPellpipe, such as the blank one. The name is put between
// quotes as it is, so it must not contain one.
void PellWKWebView::send(const std::string& name, const PellValue& value) {
    mView->run("try{iosPellpipe('" + name + "', " + value.print() + ");}catch(e){}");
}

// The library's copies get the domain from the settings instead of the one in the page's store.
void PellWKWebView::getCookies(PellPanel::Cookies answer) {
    const std::string domain = mBase.settings.pellDomain();
    mView->cookies(mBase.settings.pellURL() + "/",
                   [domain, answer](const std::vector<Host::PanelWebView::Cookie>& cookies) {
                       std::vector<PellCookie> found;
                       for (const auto& cookie : cookies)
                           found.push_back({cookie.name, cookie.value, domain, cookie.path, cookie.isSecure,
                                            cookie.expires});
                       answer(std::move(found));
                   });
}

void PellWKWebView::setCookies(const std::vector<PellCookie>& cookies, std::function<void()> done) {
    std::vector<Host::PanelWebView::Cookie> list;
    for (const PellCookie& cookie : cookies)
        list.push_back(
            {cookie.name, cookie.value, cookie.domain, cookie.path, cookie.isSecure, cookie.expires});
    _store(list, done);
}

// Gets the cookies from the page, because some are newer than the library's copies, or have a wider domain.
void PellWKWebView::clearCookies(const std::set<std::string>& names, std::function<void()> done) {
    mView->cookies(
        mBase.settings.pellURL() + "/", [this, names, done](std::vector<Host::PanelWebView::Cookie> cookies) {
            // What remains is stored again with an expiry time long past, which makes the engine
            // drop it.
            std::erase_if(cookies, [&](const auto& cookie) { return !names.contains(cookie.name); });
            for (Host::PanelWebView::Cookie& cookie : cookies)
                cookie.expires = 1;
            _store(cookies, done);
        });
}

void PellWKWebView::_store(const std::vector<Host::PanelWebView::Cookie>& cookies,
                           const std::function<void()>& done) {
    // Without cookies no callback would come, so done() is called here.
    if (cookies.empty())
        return done();
    // Shared by the callbacks, which may outlive this call. With three cookies it goes 3, 2, 1, 0,
    // and done() runs once, at 0.
    const auto open = std::make_shared<std::size_t>(cookies.size());
    for (const Host::PanelWebView::Cookie& cookie : cookies)
        mView->setCookie(cookie, [open, done] {
            if (--*open == 0)
                done();
        });
}
