#pragma once

#include "engine/app/TessaroGame.h"
#include "game/data/advertising/BannerControl.h"

#include <string>

namespace Fluvo {

// What the game needs from the program that runs it. The shell implements it. Without a shell, as in tests,
// these defaults do nothing.
class FluvoGame : public Tessaro::TessaroGame {
public:
    FluvoGame();
    ~FluvoGame() override;

    static FluvoGame* getInstancePtr();   // never null

    // Events: "game_action", "navigation_action", "tutorial_step", "ad_action", "page_view" ...
    virtual void logEvent(const std::string&, const Tessaro::PropertyList&) {}
    // The number of the step, its text, and whether it is the last one.
    virtual void logTutorialStep(int, const std::string&, bool = false) {}
    virtual void setCrashValue(const std::string&, const Tessaro::Property&) {}   // for crash reports

    // The player's account with the platform.
    virtual void authenticatePlayer() {}
    virtual void loginToGameCenter() {}
    virtual void showAchievements() {}
    virtual void requestTrackingPermission() {}   // applies the answer that the player has given
    static constexpr int kTrackingDenied = 2, kTrackingAllowed = 3;
    virtual int trackingAuthorizationStatus() { return kTrackingAllowed; }
    virtual void showPrivacySettings() {}

    // Advertisements. The number is a ScreenId, or a place from LevelExits::AdPlaces.
    virtual void showAds(int) {}
    virtual void hideAdsForScreen(int) {}
    virtual bool hasBanners() { return false; }
    virtual int getBannerHeight() { return 0; }   // in pixels, at the bottom of the screen; 0: none is shown
    const BannerControl& getBannerControl() const { return mBannerControl; }

    virtual bool isOutdated() { return false; }         // true: the player must update the game
    virtual bool canWriteToSupport() { return true; }   // false: there is no address for support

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
