#pragma once

#include "host/PanelWebView.h"
#include "publisher/account/PellCookieManager.h"

#include <functional>
#include <memory>
#include <set>
#include <string>
#include <vector>

// A page of the publisher's mobile site, either shown in the panel or hidden. It gets the player's cookies
// before it loads. Only the publisher's own pages may send messages to the game.
//
// The page sends a message by going to "name:##sendToApp##value". The game sends one by calling the page's
// function iosPellpipe(name, value).
class PellWKWebView : Host::PanelWebView::Listener {
public:
    // A persistent page is kept while the panel is closed. A single page is destroyed when the panel closes.
    // A warmer loads once to fill the engine's cache, and is then destroyed.
    enum Kind { Persistent, Single, Warmer };
    struct Owner {
        std::function<void(const std::string& name, const std::string& value)> heard;
        std::function<void()> isDone;   // called when the warmer is no longer needed
        std::function<void(const std::string& url)> openOutside;
        std::function<void()> wakes;   // called when the panel shows the page again
    };

    PellWKWebView(PellBase& base, PellCookieManager& cookies, Owner owner, Kind kind);
    bool make(const Host::PanelWebViewMaker& maker, int width, int height);   // false if there is no engine
    Host::PanelWebView& view() { return *mView; }

    void attach(const std::string& target, const std::string& id);
    void detach();
    void reload(bool isCacheAllowed);
    void send(const std::string& name, const PellValue& value = PellFields());

    void setLoaded(bool isLoaded) { mIsLoaded = isLoaded; }   // the page reports this itself
    bool isLoaded() const { return mIsLoaded; }
    bool isLoading() const { return mIsLoading; }
    bool isAttached() const { return mIsAttached; }
    Kind getKind() const { return mKind; }

    // The cookies of the publisher's site in the page's own store.
    void getCookies(PellPanel::Cookies answer);
    void setCookies(const std::vector<PellCookie>& cookies, std::function<void()> done);
    void clearCookies(const std::set<std::string>& names, std::function<void()> done);

private:
    bool allows(const std::string& address, bool isTappedLink) override;
    void arrived(const std::string& address) override { mPage = address; }
    void finished(const std::string& address) override;
    void failed(const std::string& address, int code, const std::string& why) override;

    void _store(const std::vector<Host::PanelWebView::Cookie>& cookies, const std::function<void()>& done);
    bool _isTrusted(const std::string& address) const;
    std::string _entryPoint() const;
    std::string _withTarget(const std::string& route);   // clears the target
    std::string _home();
    void _loadHome();
    void _wake();
    void _load(const std::string& address,
               const std::vector<std::pair<std::string, std::string>>& headers = {});

    PellBase& mBase;
    PellCookieManager& mCookies;
    const Owner mOwner;
    const Kind mKind;
    std::string mBlankPage, mErrorPage;   // the library's own pages
    std::string mPage;                    // the address that is shown
    std::string mLoading;                 // the address that was last requested
    int mLoads = 0;                       // how many were requested
    std::string mTarget, mTargetId;
    bool mIsLoaded = false, mIsLoading = false, mIsAttached = false;
    bool mNeedsReload = false;   // the panel opened while the page was loading
    bool mIsForced = true;       // the next load ignores the cache
    const std::shared_ptr<int> mLife = std::make_shared<int>(0);   // for answers that may come late
    std::unique_ptr<Host::PanelWebView> mView;
};
