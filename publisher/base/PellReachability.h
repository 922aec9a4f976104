#pragma once

#include "host/Device.h"
#include "publisher/base/PellSettings.h"

#include <atomic>

// Whether the publisher can be reached. The device is looked at now and then; a server on this machine always
// answers.
class PellReachability {
public:
    explicit PellReachability(const PellSettings& settings)
        : mIsLocal(PellSettings::isThisMachine(settings.pellURL())) {}

    bool isConnected() const { return mIsLocal || Host::Device::network() != Host::Device::Network::None; }
    bool hasComeBack() {   // since it was last asked
        const bool isNow = isConnected();
        return !mWasConnected.exchange(isNow) && isNow;
    }

private:
    bool mIsLocal;
    std::atomic<bool> mWasConnected = false;
};
