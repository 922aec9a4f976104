#pragma once

#include "publisher/base/PellCookieJar.h"

#include <functional>
#include <set>
#include <string>
#include <vector>

// What the account needs from the web panel. For the main thread.
class PellPanel {
public:
    virtual ~PellPanel() = default;

    virtual void startUp() = 0;   // the page may load from now on
    virtual bool isOpen() const = 0;
    // `target` is a page of the panel, `id` an item on it.
    virtual void open(const std::string& target, const std::string& id) = 0;
    virtual void setInBackground(bool isInBackground, bool hasUserChanged) = 0;

    // identifies the version of the page on the server
    virtual void setLatestFingerprint(const std::string& fingerprint) = 0;
    virtual void broadcastCharacterToken() = 0;
    virtual void statisticsHaveChanged() = 0;
    virtual void userHasLoaded() = 0;

    // The cookies of the panel's page, which has a cookie store of its own. Without a page, the callbacks are
    // called at once.
    using Cookies = std::function<void(std::vector<PellCookie>)>;
    virtual void getCookies(Cookies answer) = 0;
    virtual void setCookies(const std::vector<PellCookie>& cookies, std::function<void()> done) = 0;
    virtual void clearCookies(const std::set<std::string>& names, std::function<void()> done) = 0;
};
