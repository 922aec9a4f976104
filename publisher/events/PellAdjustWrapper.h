#pragma once

#include "publisher/base/PellBase.h"
#include "publisher/events/PellAttributionClient.h"

#include <atomic>
#include <map>
#include <memory>
#include <string>

// Passes events on to the attribution service, with only the fields that the service may know. Does nothing
// without a service, or without its tokens. For the storage thread.
class PellAdjustWrapper {
public:
    PellAdjustWrapper(const PellSettings& settings, std::unique_ptr<PellAttributionClient> client)
        : mSettings(settings), mClient(std::move(client)) {}

    void initialize(std::function<void(const PellAttributionClient::Attribution&)> changed);
    void stop() { mIsInitialized = false; }   // until it is initialized again
    bool isInitialized() const { return mIsInitialized; }

    void sendEvent(const std::string& name, const PellFields& fields);   // "install" or "session"
    void sendEventToken(const std::string& token, const PellFields& fields);
    void setPushToken(const std::string& token);
    void setOpenURL(const std::string& url);
    PellFields getFields() const;   // adid and network; for any thread

private:
    const PellSettings& mSettings;
    std::unique_ptr<PellAttributionClient> mClient;
    std::map<std::string, std::string> mTokens;
    std::atomic<bool> mIsInitialized = false;
};
