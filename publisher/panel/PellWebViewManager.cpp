/*
 * Owns the publisher's page and the panel around it, and keeps the page fresh while it is hidden.
 * A timer makes and reloads the hidden page, openPelloriaWindow() attaches it to a controller, and
 * closePelloriaWindow() starts the slide-out, which update() completes. A page that is replaced or
 * finished goes to mOldPage and is destroyed at a later update(), because it may still be running
 * one of its own callbacks. Player input goes to the page or to the native text field, and
 * messages for the page go through _send(). The account has to be set before a page is made.
 */
#include "publisher/panel/PellWebViewManager.h"

#include "host/Clock.h"
#include "host/Links.h"
#include "publisher/base/PellLog.h"
#include "publisher/panel/PellPageMessages.h"

#include <chrono>
#include <thread>
#include <utility>

PellWebViewManager::PellWebViewManager(PellBase& base, PellAnalyticsManager& analytics,
                                       Host::PanelWebViewMaker maker,
                                       std::unique_ptr<PellSystemAccount> systemAccount)
    : mBase(base), mAnalytics(analytics), mMaker(std::move(maker)),
      mFacebook(base, std::move(systemAccount)) {
    constexpr double kAfterStart = 15;   // seconds, so that the game starts first
    // Opening the panel earlier calls startUp() at once, and this later call then does nothing.
    base.main.after(kAfterStart, [this] { startUp(); });
}

// Either the settings or the remote configuration can turn this off. If neither says anything, the
// page is persistent.
bool PellWebViewManager::_isPersistent() const {
    return mBase.settings["persistent_webview"].getBool(true) &&
           mBase.remoteConfig.get("persistent_webview").getBool(true);
}

void PellWebViewManager::startUp() {
    if (mTimer)
        return;
    // Disabling the warmer doesn't prevent the timer, it just raises the last argument from 5 to
    // 30.
    const bool isDelayed = mBase.settings["cache_warmer_disabled"].getBool();
    mTimer = mBase.main.every(
        300, [this] { _tick(); }, isDelayed ? 30 : 5);   // seconds
}

// Reloads the hidden page regularly. If the page doesn't load, there are at most six attempts in a row.
void PellWebViewManager::_tick() {
    constexpr int kMostAttempts = 6;
    const bool isLoaded = mPage && mPage->isLoaded();
    // A page that has loaded gets its six attempts back for the next time it fails.
    if (isLoaded)
        mReloadAttempts = 0;
    // Leaves the page alone while the game is in the background or the panel uses it, and also
    // when a page exists although pages are no longer kept.
    if (mIsInBackground || (mPage && (mPage->isAttached() || !_isPersistent())))
        return PellLog::debug("Not warming WebView cache since WebView is attached");
    // An attempt counts even if _refreshCache() then gives up for lack of a connection. After the
    // sixth, the usual delay below applies.
    if (_isPersistent() && !isLoaded && mReloadAttempts < kMostAttempts) {
        ++mReloadAttempts;
        PellLog::debug("Panel has not loaded, attempting a reload, reloadAttempt=%@", mReloadAttempts);
        return _refreshCache();
    }
    // Minutes to seconds: the default of 120 gives 7200.
    const double delay = mBase.remoteConfig.get("panel_reload_delay_minutes").getNumber(120) * 60;
    // Both versions have to be known, so a page that has reported neither isn't reloaded for this
    // reason.
    const bool needsReload =
        !mFingerprint.empty() && !mLatestFingerprint.empty() && mFingerprint != mLatestFingerprint;
    // Without an earlier refresh there is nothing to wait for, so the first one goes ahead.
    if (mLastRefresh && !needsReload && Host::Clock::seconds() - *mLastRefresh < delay)
        return PellLog::debug("Ignoring cache sync request, too soon");
    PellLog::debug("Reloading WebView, needsReload=%@", needsReload);
    _refreshCache();
}

void PellWebViewManager::_refreshCache() {
    if (!mBase.reachability.isConnected())
        return PellLog::debug("Not warming cache due to not being connected");
    // If pages aren't kept, this makes a warmer, which removes itself after loading.
    if (!mPage && !_makePage(_isPersistent() ? PellWKWebView::Persistent : PellWKWebView::Warmer))
        return;
    if (mPage->isAttached() || mPage->isLoading())
        return;
    mPage->reload(false);
    // Set once a reload has really been requested, so that a skipped one doesn't start the delay.
    mLastRefresh = Host::Clock::seconds();
}

bool PellWebViewManager::_makePage(PellWKWebView::Kind kind) {
    // From here until the new page is ready mPage is null, and it stays null if this returns
    // false.
    mOldPage = std::move(mPage);
    if (mBase.settings.pellURL().empty())
        return false;
    // isDone is called from within the warmer's own finished() or failed(), so the page is set
    // aside there rather than destroyed.
    const PellWKWebView::Owner owner = {
        [this](const std::string& name, const std::string& value) { _hear(name, value); },
        [this] { mOldPage = std::move(mPage); },
        [](const std::string& url) { Host::Links::open(url); },   // only web and mail addresses
        [this] { _sendAnalyticFields(); },
    };
    auto page = std::make_unique<PellWKWebView>(mBase, mAccount->cookies, owner, kind);
    // Used just to compute the page's size, so that a hidden page is laid out as it will be shown.
    PellWebViewController frame("");
    frame.resize(mWidth, mHeight);
    if (!page->make(mMaker, int(frame.getPage().width), int(frame.getPage().height)))
        return false;
    mPage = std::move(page);
    return true;
}

void PellWebViewManager::openPelloriaWindow(const std::string& target, const std::string& id) {
    startUp();
    // The controller exists until the slide-out is over, so opening the panel again during that
    // half second is refused as well.
    if (mController)
        return PellLog::warning("PellButton - not displaying PellWebViewController since it is already open");
    // A page of another kind, such as a warmer, can't be used for the panel and is replaced.
    const auto kind = _isPersistent() ? PellWKWebView::Persistent : PellWKWebView::Single;
    if ((!mPage || mPage->getKind() != kind) && !_makePage(kind))
        return PellLog::warning(
            "PellButton - can't open the panel, because there is no domain or no web engine");
    // Broadcast after the page has been made, so that a failed opening isn't announced.
    mBase.apiEvents.broadcast("PELL_API_EVENT_OPENING_PELLORIA");
    mController.emplace(mBase.settings["default_panel_transition"].getText());
    mController->hasMenu = mHasMenu;
    // Needs both the controller and the page, and comes before attach(), so that the page has its
    // size when it is shown.
    resize(mWidth, mHeight);   // the window may have changed since the page was created
    mController->open(Host::Clock::seconds());
    mPage->attach(target, id);
    mAnalytics.notifyPanelOpened();
    _broadcastAppState("panel-opened");
}

void PellWebViewManager::closePelloriaWindow() {
    if (!mController)
        return PellLog::warning("PellButton - webview controller never opened");
    const double now = Host::Clock::seconds();
    if (mController->isClosing())
        return;
    // Just starts the slide-out. The controller and the page stay in use until update() finds that
    // the panel is gone.
    mController->close(now);
    mBase.apiEvents.broadcast("PELL_API_EVENT_CLOSED_PELLORIA");
}

void PellWebViewManager::update() {
    // Must not run inside a callback of the page, because this is where a page that was set aside
    // gets destroyed.
    mOldPage.reset();
    constexpr double kPatience = 0.5;   // milliseconds per frame for a hidden page; a visible one gets 4
    if (mPage)
        mPage->view().update(mController ? 8 * kPatience : kPatience);
    if (!mController || !mController->isGone(Host::Clock::seconds()))
        return;
    // Reset first, so that the rest of this method runs with the panel closed.
    mController.reset();
    // A persistent page goes to sleep. Another one is set aside, and "panel-closed" is then not
    // sent, because there is no page left.
    if (mPage && mPage->getKind() == PellWKWebView::Persistent)
        mPage->detach();
    else
        mOldPage = std::move(mPage);
    mAnalytics.sendPanelClosesEvent();
    _broadcastAppState("panel-closed");
}

void PellWebViewManager::end() {
    // The answers come from the page, so they have to be awaited before it is destroyed.
    waitForCookies();
    mOldPage.reset();
    mPage.reset();
}

void PellWebViewManager::setInBackground(bool isInBackground, bool hasUserChanged) {
    // For the analytics, leaving the game with the panel open counts as closing it, and coming
    // back as opening it.
    if (isPelloriaWindowOpen()) {
        if (isInBackground)
            mAnalytics.sendPanelClosesEvent();
        else
            mAnalytics.notifyPanelOpened();
    }
    // Set before the broadcast, which reads it for "foreground".
    mIsInBackground = isInBackground;
    _broadcastAppState(isInBackground ? "app-background" : "app-foreground", hasUserChanged);
}

void PellWebViewManager::_hear(const std::string& name, const std::string& value) {
    PellLog::debug("PellWKWebView webviewMessage: %@", name);
    PellPageMessages::hear(*this, name, value);
}

void PellWebViewManager::_send(const std::string& name, const PellValue& value) {
    // Without a page the message is dropped, not kept for the next one.
    if (mPage)
        mPage->send(name, value);
}

void PellWebViewManager::_broadcastAppState(const std::string& state, bool hasUserChanged) {
    _send(state, PellFields{{"foreground", !mIsInBackground},
                            {"panel-open", isPelloriaWindowOpen()},
                            {"user-changed", hasUserChanged}});
}

void PellWebViewManager::broadcastCharacterToken() {
    const std::string token = mAccount->user.getCharacterToken();
    _send("character-token", PellFields{{"value", token.empty() ? PellValue() : PellValue(token)}});
}

void PellWebViewManager::statisticsHaveChanged() {
    if (mPage && mPage->isLoaded())
        _send("PellEventStatsSync");
}

void PellWebViewManager::_sendAnalyticFields() {
    mBase.storage.post([this] {
        // The fields are collected when this lambda is created, which is still in the storage
        // task. Just the sending happens on the main queue.
        mBase.main.post([this, fields = mAnalytics.getAllFields()] { _send("analyticFields", fields); });
    });
}

// Tells the page which features it can use here, and passes on the character token, or null if
// there is none.
void PellWebViewManager::_sendConfig() {
    const std::string token = mAccount->user.getCharacterToken();
    const PellValue& events = mBase.settings["supported_panel_events"];
    PellValue::List supported = events.getList();
    // The text '["a", "b"]' gives two events and the text 'a' gives one. Spaces in front of the
    // bracket are ignored, and a list that can't be parsed counts as empty.
    if (events.isText()) {   // '["a", "b"]', or a single name
        const std::string text = events.getText();
        const std::size_t start = text.find_first_not_of(' ');
        const bool isList = start != std::string::npos && text[start] == '[';
        supported = isList ? PellValue::parse(text).value_or(PellValue()).getList() : PellValue::List{events};
    }
    _send("config", PellFields{{"native_menu_button", true},
                               {"fb_connect", mFacebook.isSupported()},
                               {"inline_video", true},
                               {"file_chooser", PellValue::List{"multiple"}},
                               {"subtasks", true},
                               {"native_text_entry", true},
                               {"reload", true},
                               {"character_token", token.empty() ? PellValue() : PellValue(token)},
                               {"persistent", _isPersistent()},
                               {"guild_chat", mBase.settings["guild_chat"].getBool()},
                               {"supported_events", supported}});
}

void PellWebViewManager::_notifyInvalidSession() {
    mBase.storage.post([this] {
        PellActiveUser& user = mAccount->user;
        const std::int64_t expired = user.getExpiredId();
        // Without an expired session nothing is sent. The name is looked up in the storage task,
        // before the switch to the main queue.
        if (expired > 0)
            mBase.main.post([this, name = user.getNameOf(expired)] {
                _send("invalidSession", PellFields{{"username", name}});
            });
    });
}

void PellWebViewManager::getCookies(Cookies answer) {
    if (!mPage)
        return answer({});
    // Counted until the answer comes, so that waitForCookies() knows whether to go on waiting.
    ++mCookieRequests;
    mPage->getCookies([this, answer = std::move(answer)](std::vector<PellCookie> cookies) {
        --mCookieRequests;
        answer(std::move(cookies));
    });
}

void PellWebViewManager::waitForCookies() {
    using namespace std::chrono;
    const auto end = steady_clock::now() + milliseconds(200);
    // The page is updated while waiting, so that its answers can arrive. This blocks the caller
    // for about 200 milliseconds at most, and ends early once no request is open.
    for (; mPage && mCookieRequests > 0 && steady_clock::now() < end;
         std::this_thread::sleep_for(milliseconds(1)))
        mPage->view().update(1);
}

void PellWebViewManager::setCookies(const std::vector<PellCookie>& cookies, std::function<void()> done) {
    // Not counted as a request, so waitForCookies() doesn't wait for it.
    if (mPage)
        mPage->setCookies(cookies, std::move(done));
    else
        done();
}

void PellWebViewManager::clearCookies(const std::set<std::string>& names, std::function<void()> done) {
    if (!mPage)
        return done();
    ++mCookieRequests;
    mPage->clearCookies(names, [this, done = std::move(done)] {
        --mCookieRequests;
        done();
    });
}

void PellWebViewManager::resize(int width, int height) {
    // Kept even while the panel is closed, because _makePage() and the next opening use it.
    mWidth = width;
    mHeight = height;
    if (!mController)
        return;
    mController->resize(width, height);
    const auto page = mController->getPage();
    mPage->view().resize(int(page.width), int(page.height));
    // The position is 0, 0 because the page is told about its own area, not its place in the
    // window.
    _send("resize",
          PellFields{{"x", 0}, {"y", 0}, {"width", page.width}, {"height", page.height}, {"rotated", false}});
}

std::vector<PellPanelPart> PellWebViewManager::getParts() const {
    if (!mController)
        return {};
    // The spinner shows until the page itself has reported that it is initialized, not just until
    // the engine has finished loading.
    return mController->getParts(Host::Clock::seconds(), !mPage->isLoaded());
}

const Host::PanelWebView::Picture* PellWebViewManager::getPage() {
    return mController ? mPage->view().picture() : nullptr;
}

void PellWebViewManager::touch(Host::PanelWebView::Touch what, double x, double y) {
    if (!mController)
        return;
    const auto target = mController->at(x, y);
    // Remembers where the touch began. A button works if the finger is lifted over the same one,
    // so pressing Close and letting go over the logo does nothing.
    if (what == Host::PanelWebView::Touch::Down)
        mTouched = target;
    if (mTouched == PellWebViewController::Page) {   // even if the finger has left the page
        const auto page = mController->getPage();
        // The page expects its own coordinates: 104, 144 in the window is 100, 100 in the page.
        // Outside the page they may be negative.
        return mPage->view().touch(what, int(x - page.x), int(y - page.y));
    }
    if (what != Host::PanelWebView::Touch::Up || target != mTouched)
        return;
    switch (target) {
    case PellWebViewController::Logo:
        return mPage->reload(false);
    case PellWebViewController::Close:
        return closePelloriaWindow();
    case PellWebViewController::Menu:
        return _send("toggle_menu");
    case PellWebViewController::Send:
        return _submitText();
    default:
        return;
    }
}

void PellWebViewManager::wheel(double x, double y, double dx, double dy) {
    if (!mController)
        return;
    const auto page = mController->getPage();
    mPage->view().wheel(int(x - page.x), int(y - page.y), dx, dy);
}

void PellWebViewManager::type(const std::string& text) {
    if (!mController)
        return;
    // While the native field is visible it takes the typing instead of the page. Text that it
    // refuses as too long isn't reported.
    if (!mController->field.isVisible)
        mPage->view().type(text);
    else if (mController->field.type(text))
        _send("native-text-field", mController->field.getInfo());
}

void PellWebViewManager::key(std::uint32_t key, bool hasShift) {
    if (!mController)
        return;
    if (!mController->field.isVisible)
        return mPage->view().key(key, hasShift);
    // Enter sends the text and leaves the field as it is.
    if (key == Host::PanelWebView::Enter)
        return _submitText();
    if (key == Host::PanelWebView::Backspace)
        mController->field.erase();
    else if (key == Host::PanelWebView::Left || key == Host::PanelWebView::Right)
        mController->field.moveCursor(key == Host::PanelWebView::Right, hasShift);
    // Sent after other keys too, even if they changed nothing.
    _send("native-text-field", mController->field.getInfo());
}

void PellWebViewManager::selectText(std::size_t from, std::size_t to) {
    if (!mController || !mController->field.isVisible)
        return;
    // Takes byte offsets, which select() limits to the text and to whole characters.
    mController->field.select(from, to);
    _send("native-text-field", mController->field.getInfo());
}

// Needs an open controller, which the callers check. The text stays in the field until a message
// from the page replaces it.
void PellWebViewManager::_submitText() {
    PellFields info = mController->field.getInfo();
    info["submit"] = true;
    _send("native-text-field", info);
}

std::string PellMobile::getButtonPicture(int size) {
    // Takes the smallest picture that is large enough: 32 gives "pell32", 33 gives "pell48", and
    // sizes above 48 give "pell64", the largest.
    return size <= 32 ? "pell32" : size <= 48 ? "pell48" : "pell64";
}
