#pragma once

#include "publisher/account/PellAccount.h"
#include "publisher/account/PellFacebookSDKHelper.h"
#include "publisher/panel/PellMobile.h"
#include "publisher/panel/PellWKWebView.h"
#include "publisher/panel/PellWebViewController.h"

#include <memory>
#include <optional>
#include <string>

// Owns the panel and its page: keeps the page up to date while it is hidden, opens and closes the panel, and
// handles the page's messages. For the main thread.
class PellWebViewManager : public PellPanel, public PellMobile {
public:
    PellWebViewManager(PellBase& base, PellAnalyticsManager& analytics, Host::PanelWebViewMaker maker,
                       std::unique_ptr<PellSystemAccount> systemAccount);
    void setAccount(PellAccount& account) { mAccount = &account; }   // call it first

    void startUp() override;
    void update();           // once a frame
    void waitForCookies();   // until getCookies() and clearCookies() are done, at most 0.2 seconds
    void end();              // before the account is destroyed, because the page may still use it
    bool isOpen() const override { return isPelloriaWindowOpen(); }
    void open(const std::string& target, const std::string& id) override { openPelloriaWindow(target, id); }
    void setInBackground(bool isInBackground, bool hasUserChanged) override;
    void setLatestFingerprint(const std::string& fingerprint) override { mLatestFingerprint = fingerprint; }
    void broadcastCharacterToken() override;
    void statisticsHaveChanged() override;
    void userHasLoaded() override { _sendAnalyticFields(); }
    void getCookies(Cookies answer) override;
    void setCookies(const std::vector<PellCookie>& cookies, std::function<void()> done) override;
    void clearCookies(const std::set<std::string>& names, std::function<void()> done) override;

    void openPelloriaWindow(const std::string& target, const std::string& id) override;
    void closePelloriaWindow() override;
    bool isPelloriaWindowOpen() const override { return mController && mPage && mPage->isAttached(); }
    void resize(int width, int height) override;
    std::vector<PellPanelPart> getParts() const override;
    const Host::PanelWebView::Picture* getPage() override;
    void touch(Host::PanelWebView::Touch what, double x, double y) override;
    void wheel(double x, double y, double dx, double dy) override;
    void type(const std::string& text) override;
    void key(std::uint32_t key, bool hasShift) override;
    void selectText(std::size_t from, std::size_t to) override;

private:
    friend struct PellPageMessages;   // handles the page's messages

    bool _isPersistent() const;
    bool _makePage(PellWKWebView::Kind kind);
    void _tick();
    void _refreshCache();
    void _hear(const std::string& name, const std::string& value);
    void _send(const std::string& name, const PellValue& value = PellFields());
    void _broadcastAppState(const std::string& state, bool hasUserChanged = false);
    void _sendAnalyticFields();
    void _sendConfig();
    void _notifyInvalidSession();
    void _submitText();

    PellBase& mBase;
    PellAnalyticsManager& mAnalytics;
    PellAccount* mAccount = nullptr;
    const Host::PanelWebViewMaker mMaker;
    PellFacebookSDKHelper mFacebook;
    PellMainQueue::Timer mTimer;
    // mOldPage is destroyed with the next update(), because it may still be on the call stack.
    std::unique_ptr<PellWKWebView> mPage, mOldPage;
    std::optional<PellWebViewController> mController;
    PellWebViewController::Target mTouched = PellWebViewController::Nothing;
    int mWidth = 320, mHeight = 480;

    std::string mFingerprint, mLatestFingerprint;   // of the loaded page, and of the newest one on the server
    std::optional<double> mLastRefresh;
    int mReloadAttempts = 0;
    int mCookieRequests = 0;   // calls of getCookies() and clearCookies() without an answer yet
    bool mHasMenu = false, mIsInBackground = false;
};
