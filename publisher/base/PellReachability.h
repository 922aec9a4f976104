#pragma once

#include "host/Device.h"
#include "publisher/base/PellSettings.h"

#include <atomic>

// Whether the device has a network, and so can probably reach the publisher's server. Always true for a
// server on this machine.
class PellReachability {
public:
    explicit PellReachability(const PellSettings& settings)
        : mIsLocal(PellSettings::isThisMachine(settings.pellURL())) {}

    bool isConnected() const { return mIsLocal || Host::Device::network() != Host::Device::Network::None; }
    bool hasComeBack() {   // since the last call
        const bool isNow = isConnected();
        return !mWasConnected.exchange(isNow) && isNow;
    }

private:
    bool mIsLocal;
    std::atomic<bool> mWasConnected = false;
};
