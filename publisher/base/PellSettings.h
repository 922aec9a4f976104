#pragma once

#include "publisher/base/PellValue.h"

#include <string>

// What the game chose when it started the library. It never changes afterwards.
class PellSettings {
public:
    // Without a game id there are events alone: no account, no statistics, no panel.
    PellSettings(std::int64_t gameId, const std::string& apiKey, const PellFields& settings);

    const PellValue& operator[](const std::string& key) const { return mSettings[key]; }
    std::int64_t gameId() const { return mGameId; }
    const std::string& apiKey() const { return mApiKey; }
    bool isAnalyticsOnly() const { return mGameId == 0; }

    static constexpr const char* kVersion = "3.5.0";   // of the library

    const std::string& pellDomain() const {
        return mDomain;
    }                                                     // without a scheme or port; cookies belong to it
    const std::string& pellURL() const { return mURL; }   // empty when no domain was given
    bool isPellURL(const std::string& url) const;         // a page of the publisher's own, or its site itself

    // "https://" and the host. Only the machine of a test may be named as "http://127.0.0.1:8080".
    static std::string addressOf(const std::string& host);
    static std::string hostOf(const std::string& url);
    static bool isThisMachine(const std::string& url);

private:
    PellValue mSettings;
    std::int64_t mGameId;
    std::string mApiKey, mURL, mDomain;
};
