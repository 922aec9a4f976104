#pragma once

#include "publisher/account/PellPanel.h"
#include "publisher/account/PellSharedDataStore.h"
#include "publisher/base/PellBase.h"

#include <functional>
#include <string>

// Keeps the publisher's cookies in step: those of the library's requests, those of the panel's page, and the
// copy that the publisher's games share. Nothing of them is logged but names.
class PellCookieManager {
public:
    PellCookieManager(PellBase& base, PellSharedDataStore& shared, PellPanel& panel);

    std::string getSiteVisitorId() const;   // empty when none was given

    // On the storage thread. What is done is told there.
    void copyCookiesFromKeyStore(std::function<void()> done = [] {});   // and on into the panel
    void copyCookiesToKeyStore(std::function<void()> done = [] {});     // from the panel
    void clearSessionCookies(std::function<void()> done);
    void validateRememberMe(std::int64_t user);   // a login that is kept belongs to one user alone

    std::function<std::int64_t()> getActiveUser = [] { return 0; };

private:
    void _setApiCookie();
    void _persistToKeyStore();
    std::string _item() const { return mBase.settings.pellDomain() + ".cookies"; }

    PellBase& mBase;
    PellSharedDataStore& mShared;
    PellPanel& mPanel;
    PellCookieJar mJar;
};
