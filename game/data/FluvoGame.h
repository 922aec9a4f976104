#pragma once

#include "engine/app/TessaroGame.h"
#include "game/data/BannerControl.h"

#include <string>

namespace Fluvo {

// What the game asks of the program that it runs in. The shell implements it; without a shell, in a test,
// every request is accepted and nothing happens.
class FluvoGame : public Tessaro::TessaroGame {
public:
    FluvoGame();
    ~FluvoGame() override;

    static FluvoGame* getInstancePtr();   // never null

    // Events: "game_action", "navigation_action", "tutorial_step", "ad_action", "page_view" ...
    virtual void logEvent(const std::string&, const Tessaro::PropertyList&) {}
    virtual void logTutorialStep(int, const std::string&, bool = false) {}   // number, text, the last one
    virtual void setCrashValue(const std::string&, const Tessaro::Property&) {
    }   // told when the program crashes

    // The player's account with the platform.
    virtual void authenticatePlayer() {}
    virtual void loginToGameCenter() {}
    virtual void showAchievements() {}
    virtual void requestTrackingPermission() {}   // applies the player's answer
    static constexpr int kTrackingDenied = 2, kTrackingAllowed = 3;
    virtual int trackingAuthorizationStatus() { return kTrackingAllowed; }
    virtual void showPrivacySettings() {}

    // Advertisements, by the screen that shows them.
    virtual void showAds(int) {}
    virtual void hideAdsForScreen(int) {}
    virtual bool hasBanners() { return false; }
    virtual int getBannerHeight() { return 0; }   // pixels that one takes now, along the lower edge
    const BannerControl& getBannerControl() const { return mBannerControl; }

    virtual bool isOutdated() { return false; }         // too old to be played
    virtual bool canWriteToSupport() { return true; }   // its address is known

    // The device.
    virtual void openURL(const std::string&) {}
    virtual void deferBottomSystemGestures(bool) {}
    virtual std::size_t freeMemoryBytes() { return 0; }
    virtual std::size_t residentMemoryBytes() { return 0; }
    virtual int framesPerSecond() { return 60; }

protected:
    BannerControl mBannerControl{18, {}, "IfItFits"};
};

}
