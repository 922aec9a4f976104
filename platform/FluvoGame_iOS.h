#pragma once

#include "game/data/FluvoGame.h"
#include "platform/GameEvents.h"

#include <functional>

namespace Fluvo {

class OdwinGameViewController;

// The game object of the real program. It passes the game's requests on to the device, the publisher's
// library and the advertisements.
class FluvoGame_iOS final : public FluvoGame {
public:
    explicit FluvoGame_iOS(OdwinGameViewController& viewController);
    ~FluvoGame_iOS() override;

    bool messageRx(Tessaro::Message& message) override;   // MessageBridge gets the message first

    void logEvent(const std::string& name, const Tessaro::PropertyList& properties) override;
    void logTutorialStep(int step, const std::string& description, bool final) override;
    void setCrashValue(const std::string& name, const Tessaro::Property& value) override;

    void authenticatePlayer() override;
    void loginToGameCenter() override;
    void showAchievements() override;
    void reportAchievement(const Tessaro::PropertyList& properties) override;

    void requestTrackingPermission() override;
    int trackingAuthorizationStatus() override;
    void applyTrackingPermission();   // to the publisher's events and to advertisements
    void showAds(int screen) override;
    void hideAdsForScreen(int screen) override;
    bool hasBanners() override;
    int getBannerHeight() override;
    void showPrivacySettings() override;

    bool isOutdated() override;
    bool canWriteToSupport() override;
    void openURL(const std::string& url) override;
    std::size_t freeMemoryBytes() override;
    std::size_t residentMemoryBytes() override;
    int framesPerSecond() override;

    // Loads a screen on another thread, or on this one if no thread can be started.
    static void launchLoadingThread(std::function<void()> load, std::function<void()> finished);

private:
    OdwinGameViewController& mViewController;
    GameEvents mEvents;
};

}
