/*
 * Hands the load of a screen to the thread function and counts the requests for the overlay shown
 * meanwhile. run() needs a thread, so canRun() has to be asked first. The release store at the end
 * pairs with the acquire in isRunning(): once the main thread reads false, it sees all that the
 * load has written.
 */
#include "engine/ui/ScreenLoading.h"

#include "engine/core/Assert.h"
#include "engine/core/Logger.h"
#include "engine/ui/GameScreen.h"

namespace Tessaro {

void ScreenLoading::setThread(ScreenManager::LoadingThread thread, int overlayScreenId) {
    mThread = thread;
    mOverlayScreenId = overlayScreenId;
}

void ScreenLoading::run(GameScreen& screen, const PropertyList& properties) {
    ScreenManager::initLoadingOverlay(mOverlayScreenId);
    mStarted = true;
    // Set before the thread starts, or a quick load could clear it first and seem to run forever.
    mRunning = true;
    mThread(
        [&screen, properties] {
            screen.loadPropertyList(properties);
            screen.enter();
        },
        [this] { mRunning.store(false, std::memory_order_release); });
}

bool ScreenLoading::takeEnd() {
    if (!mStarted || isRunning())
        return false;
    mStarted = false;
    return true;
}

void ScreenLoading::requestOverlay(ScreenManager::ScreenMaker maker) {
    TESSARO_ASSERT(mLoadingOverlayCount >= 0);
    mLoadingOverlayCount++;
    if (mOverlay)
        return;
    if (!maker)
        return Logger::printf("ScreenManager", Logger::Fatal,
                              "ERROR loading loading overlay, loader returned nullptr.\n");
    mOverlay = maker();
    mOverlay->enter();
}

void ScreenLoading::updateOverlayRemoval() {
    if (!mRemovalPending)
        return;
    if (mLoadingOverlayCount > 0)
        mLoadingOverlayCount--;
    if (mLoadingOverlayCount == 0)
        removeOverlay();
}

void ScreenLoading::removeOverlay() {
    if (mOverlay)
        mOverlay->exit();
    mOverlay.reset();
    mLoadingOverlayCount = 0;
    mRemovalPending = false;
}

}
