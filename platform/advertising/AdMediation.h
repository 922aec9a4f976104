#pragma once

#include "engine/core/Lifetime.h"
#include "engine/core/PropertyList.h"
#include "engine/ui/GameScreen.h"
#include "host/Advertising.h"

#include <memory>
#include <optional>
#include <string>

namespace Fluvo {

// Decides when and where advertisements appear: on which screens, how often after a level, and not before the
// player has answered the questions of the first start. The ad network itself is behind Host::Advertising.
class AdMediation final : Host::Advertising::Listener {
public:
    struct Keys {
        std::string application;                       // for the ad network
        std::string videoOpened, interstitialOpened;   // events for the attribution service
    };
    AdMediation(std::unique_ptr<Host::Advertising> provider, Keys keys);
    AdMediation(const AdMediation&) = delete;

    Host::Advertising& getProvider() { return *mProvider; }
    void update(float dt);   // once a frame, also while an advertisement covers the game
    void backFromSuspension();

    void prepare();   // asks for consent if necessary, and starts the ad network as soon as it may

    void showAds(int screen);   // a ScreenId, or a place from LevelExits::AdPlaces
    void hideAds() { removeBannerView(); }
    void hideAdsForScreen(int screen);
    void requestPostInterstitial() { _conditionallyDisplayInterstitial(); }
    void removeBannerView();
    bool hasActiveBanner() const { return mBanner.has_value(); }
    int getBannerHeight() const { return mProvider->getBannerHeight(); }
    void changePrivacyCMPSettings();

    bool isVideoAvailable() const;
    void showVideo(const std::string& reward, const std::string& placement);

    // Takes the messages about offers on the menu, such as kFindOffers.
    void handleOffer(int message, const Tessaro::PropertyList& properties);

private:
    using Format = Host::Advertising::Format;
    using Report = Host::Advertising::Report;

    void _setupAdMediation();
    void _conditionallyDisplayInterstitial();
    static bool _countForInterstitial();   // true: an interstitial is due
    void _conditionallyDisplayBannerOfType(Format type, int screen);
    bool _isBannerSeen() const;
    void _showBanner(bool isSeen);
    void _openOffers();
    void _silenceGame(bool silent);
    void _log(const char* what, Format format, const std::string& placement = {},
              const Report& report = {}) const;

    void adLoaded(Format format, const Report& report) override;
    void adFailed(Format format, const std::string& error) override;
    void adOpened(Format format, const Report& report) override;
    void adRewarded() override;
    void adClosed(Format format, const Report& report) override;
    void videoAvailabilityChanged(bool isAvailable) override;
    void offerFound(int offer) override;
    void offerTapped(int offer) override;

    Keys mKeys;
    bool mIsAsking = false;    // for consent
    bool mIsStarted = false;   // the ad network
    std::string mPlacement;    // of banners
    struct Banner {
        Format type;
        Tessaro::LivePtr<Tessaro::GameScreen> screen;   // the banner is removed when this screen is destroyed
        bool isSeen = false;
    };
    std::optional<Banner> mBanner;

    // The video that is playing, or is about to. The player watches it for a reward, or for an offer.
    std::string mRequestedReward, mVideoPlacement;
    int mOffer = -1;
    bool mIsWatched = false;
    int mOpenedOffer = -1;   // the offer whose video was watched; its contents appear soon
    float mSecondsToContents = 0;

    std::unique_ptr<Host::Advertising> mProvider;   // last, so that it is destroyed first
};

}
