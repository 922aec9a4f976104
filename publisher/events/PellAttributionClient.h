#pragma once

#include <functional>
#include <string>

// An external service that knows which campaign has brought a player. A game that has such a service
// implements this interface, and passes it to PelloriaAPI::setAttributionClient(). The functions are called
// on the storage thread.
class PellAttributionClient {
public:
    struct Attribution {
        std::string adId, network, adgroup, campaign, creative, trackerName, trackerToken;
    };

    virtual ~PellAttributionClient() = default;
    // The listener may be called from any thread, whenever the attribution has changed.
    virtual void start(const std::string& appToken, bool isSandbox,
                       std::function<void(const Attribution&)> changed) = 0;
    // `props` is JSON, for the service's parameter "pell_props".
    virtual void trackEvent(const std::string& token, const std::string& props) = 0;
    virtual void setOpenURL(const std::string& url) = 0;
    virtual void setPushToken(const std::string& token) = 0;
    virtual Attribution getAttribution() = 0;   // any thread may call this
};
