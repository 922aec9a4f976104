#pragma once

#include "publisher/account/PellPanel.h"
#include "publisher/account/PellSharedDataStore.h"
#include "publisher/base/PellBase.h"

#include <functional>
#include <string>

// Keeps three copies of the publisher's cookies the same: those for the library's requests, those of the
// panel's page, and those that the publisher's games share. Only their names are ever logged.
class PellCookieManager {
public:
    PellCookieManager(PellBase& base, PellSharedDataStore& shared, PellPanel& panel);

    std::string getSiteVisitorId() const;   // empty if there is none

    // Call these on the storage thread, which also calls `done`. The key store has the cookies that all games
    // share.
    void copyCookiesFromKeyStore(std::function<void()> done = [] {});   // to the panel, too
    void copyCookiesToKeyStore(std::function<void()> done = [] {});     // from the panel
    void clearSessionCookies(std::function<void()> done);
    // The "remember me" cookie logs the player in again if the server has ended their session. It belongs to
    // this game alone.
    void loadRememberMe();                        // once, before the first request
    void validateRememberMe(std::int64_t user);   // deletes the cookie of another user

    // Finishes a logout that was still going on when the game ended. Call it on the main thread, after the
    // storage thread has ended.
    void end();

    std::function<std::int64_t()> getActiveUser = [] { return 0; };

private:
    void _setApiCookie();
    void _persistToKeyStore();
    void _clearJar();
    std::string _item() const { return mBase.settings.pellDomain() + ".cookies"; }
    std::string _rememberMeItem() const;

    PellBase& mBase;
    PellSharedDataStore& mShared;
    PellPanel& mPanel;
    PellCookieJar mJar;
    bool mIsClearing = false;   // the page may still have the cookies of a session that has ended
};
