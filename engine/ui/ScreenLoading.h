#pragma once

#include "engine/core/PropertyList.h"
#include "engine/ui/ScreenManager.h"

#include <atomic>
#include <memory>

namespace Tessaro {

class GameScreen;

// Loads one screen in another thread, while the main thread only shows an overlay screen. `mRunning` tells
// the main thread whether the loading still runs.
class ScreenLoading {
public:
    void setThread(ScreenManager::LoadingThread thread, int overlayScreenId);
    bool canRun() const { return mThread != nullptr; }
    void run(GameScreen& screen, const PropertyList& properties);
    bool isRunning() const { return mRunning.load(std::memory_order_acquire); }
    bool takeEnd();   // true once for each load that has ended

    // After beginOverlayRemoval(), each updateOverlayRemoval() takes back one call of requestOverlay(). The
    // last one removes the overlay.
    GameScreen* getOverlay() const { return mOverlay.get(); }
    bool hasOverlayRequests() const { return mLoadingOverlayCount > 0; }
    void requestOverlay(ScreenManager::ScreenMaker maker);
    void beginOverlayRemoval() { mRemovalPending = true; }
    void updateOverlayRemoval();
    void removeOverlay();

private:
    ScreenManager::LoadingThread mThread = nullptr;
    int mOverlayScreenId = 0;
    std::atomic<bool> mRunning{false};
    bool mStarted = false;

    std::unique_ptr<GameScreen> mOverlay;
    int mLoadingOverlayCount = 0;
    bool mRemovalPending = false;
};

}
