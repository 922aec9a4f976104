#pragma once

#include <functional>
#include <string>

// An outside service that tells which campaign brought a player. The library ships none; a game that has one
// hands it in before it starts the library. Called on the storage thread.
class PellAttributionClient {
public:
    struct Attribution {
        std::string adId, network, adgroup, campaign, creative, trackerName, trackerToken;
    };

    virtual ~PellAttributionClient() = default;
    // The listener may be called from any thread, whenever the attribution has changed.
    virtual void start(const std::string& appToken, bool isSandbox,
                       std::function<void(const Attribution&)> changed) = 0;
    virtual void trackEvent(const std::string& token,
                            const std::string& props) = 0;   // JSON, as "pell_props"
    virtual void setOpenURL(const std::string& url) = 0;
    virtual void setPushToken(const std::string& token) = 0;
    virtual Attribution getAttribution() = 0;   // any thread may ask
};
