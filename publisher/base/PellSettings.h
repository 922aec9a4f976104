#pragma once

#include "publisher/base/PellValue.h"

#include <string>

// The settings with which the game has started the library. They never change.
class PellSettings {
public:
    // Without a game id, there are only events: no account, no statistics, no panel.
    PellSettings(std::int64_t gameId, const std::string& apiKey, const PellFields& settings);

    const PellValue& operator[](const std::string& key) const { return mSettings[key]; }
    std::int64_t gameId() const { return mGameId; }
    const std::string& apiKey() const { return mApiKey; }
    bool isAnalyticsOnly() const { return mGameId == 0; }

    static constexpr const char* kVersion = "3.5.0";   // of the library

    // Without a scheme or port. Cookies belong to this domain.
    const std::string& pellDomain() const { return mDomain; }
    const std::string& pellURL() const { return mURL; }   // empty without a domain
    bool isPellURL(const std::string& url) const;         // the publisher's site, or a page of it

    // "https://" and the host. For tests, a host may also be on this machine, such as
    // "http://127.0.0.1:8080".
    static std::string addressOf(const std::string& host);
    static std::string hostOf(const std::string& url);
    static bool isThisMachine(const std::string& url);

private:
    PellValue mSettings;
    std::int64_t mGameId;
    std::string mApiKey, mURL, mDomain;
};
