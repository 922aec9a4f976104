#pragma once

#include "publisher/base/PellCookieJar.h"

#include <functional>
#include <set>
#include <string>
#include <vector>

// What the account asks of the web panel, on the main thread.
class PellPanel {
public:
    virtual ~PellPanel() = default;

    virtual void startUp() = 0;   // its page may be loaded now
    virtual bool isOpen() const = 0;
    virtual void open(const std::string& target,
                      const std::string& id) = 0;   // a page of it, and an item there
    virtual void setInBackground(bool isInBackground, bool hasUserChanged) = 0;

    virtual void setLatestFingerprint(const std::string& fingerprint) = 0;   // of its page on the server
    virtual void broadcastCharacterToken() = 0;
    virtual void statisticsHaveChanged() = 0;
    virtual void userHasLoaded() = 0;

    // Its page has a cookie store of its own. Without a page the answer comes at once.
    using Cookies = std::function<void(std::vector<PellCookie>)>;
    virtual void getCookies(Cookies answer) = 0;
    virtual void setCookies(const std::vector<PellCookie>& cookies, std::function<void()> done) = 0;
    virtual void clearCookies(const std::set<std::string>& names, std::function<void()> done) = 0;
};
