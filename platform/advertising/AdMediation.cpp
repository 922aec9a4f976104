/*
 * Decides when and where advertisements appear, and leaves the showing to a provider, which
 * reports back to this object. Nothing is shown before prepare() has settled consent and
 * _setupAdMediation() has set mIsStarted. mBanner holds the one banner or rectangle, and update()
 * compares it with the stack of screens to show or hide it. showVideo() starts a video, whose
 * outcome goes to the game as a message. A video started from an offer ends differently: its
 * number moves from mOffer to mOpenedOffer, and update() gives out the pack after a short delay.
 */
#include "platform/advertising/AdMediation.h"

#include "engine/core/Logger.h"
#include "engine/core/Message.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/data/advertising/AdSettings.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/data/rewards/Rewards.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/flow/NotificationSingleton.h"
#include "game/play/LevelExits.h"
#include "game/ui/ScreenIds.h"
#include "host/Clock.h"
#include "platform/advertising/InterstitialRate.h"
#include "publisher/PelloriaAPI.h"

#include <cstdio>
#include <ctime>
#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr float kRoomForRectangle = 720;   // pixels; a screen that isn't higher gets a banner instead
constexpr int kFirstLevelWithInterstitials = 5;
constexpr int kOffers = 4;
constexpr float kOfferOpens = 0.8f;   // seconds after the end of its video

// The player's value for an offer that they have earned but not received yet: its number plus 1. It survives
// the end of the program.
constexpr const char* kEarnedOffer = "EarnedOffer";

// The index is a Format, so the order must be that of the enumeration, as with the texts in
// adFailed().
constexpr const char* kCreatives[] = {"banner", "mrec", "interstitial", "rewarded_video"};

void info(const char* text) { Logger::printf("Odwin", Logger::Info, "%s\n", text); }

void send(int message, const PropertyList& properties = {}) {
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, message, properties);
}

// Searches from the top, so of two screens with the same id the later one is found. Null if there
// is none; update() then removes a banner that was given this result.
GameScreen* findNewest(int screenId) {
    for (int i = ScreenManager::getStackSize(); i-- > 0;)
        if (GameScreen* screen = ScreenManager::getScreenAt(i); screen->getScreenId() == screenId)
            return screen;
    return nullptr;
}

// Whole days since a date such as "2026-01-02T12:00:00.000Z"; 0 if the text isn't a date.
int daysSince(const std::string& date) {
    std::tm time = {};
    // The six numbers end before ".000Z", which is ignored.
    if (std::sscanf(date.c_str(), "%d-%d-%dT%d:%d:%d", &time.tm_year, &time.tm_mon, &time.tm_mday,
                    &time.tm_hour, &time.tm_min, &time.tm_sec) != 6)
        return 0;
    // std::tm counts years from 1900 and months from 0, so January 2026 becomes 126 and 0.
    time.tm_year -= 1900;
    time.tm_mon -= 1;
    constexpr int kDay = 24 * 60 * 60;
    // timegm() takes the fields as UTC, which the Z in the date stands for; mktime() would shift
    // them by the local time zone. The cast drops the fraction: 47 hours give 1, 23 hours give 0.
    return int((Host::Clock::unixTime() - timegm(&time)) / kDay);
}

}

AdMediation::AdMediation(std::unique_ptr<Host::Advertising> provider, Keys keys)
    : mKeys(std::move(keys)), mProvider(std::move(provider)) {}

// Consent, and the start of the service

void AdMediation::prepare() {
    // May be called again and again: it does nothing until the age is known and the tracking
    // permission has been seen, nor while a request is running or after the service has started.
    const int age = GameSettings::loadAge();
    if (!mProvider->exists() || mIsStarted || mIsAsking || age <= 0 ||
        !GameSettings::hasSeenTrackingPermission())
        return;
    // Set before the request, because the provider might answer before updateConsent() returns,
    // and goOn clears it.
    mIsAsking = true;
    FluvoGame::getInstancePtr()->logTutorialStep(8, "View data consent");
    const auto goOn = [this](const std::string& error) {
        mIsAsking = false;
        if (error.empty())
            FluvoGame::getInstancePtr()->logTutorialStep(9, "Completed data consent");
        else
            Logger::printf("Odwin", Logger::Error, "Error: %s\n", error.c_str());
        // Called after an error too, since mayRequestAds() decides there, not the outcome of this
        // form.
        _setupAdMediation();
    };
    // Two stages: the state of consent is updated first, and the form follows only if it is
    // required. goOn is captured by value, as the answer may come after prepare() has returned.
    mProvider->updateConsent(age < GameSettings::kGrownUpAge, [this, goOn](const std::string& error) {
        if (error.empty() && mProvider->isConsentFormRequired())
            mProvider->showConsentForm(goOn);
        else
            goOn(error);
    });
    _setupAdMediation();   // for a player who has agreed before
}

void AdMediation::_setupAdMediation() {
    // One prepare() can lead here twice, at once and again after the answer; mIsStarted keeps the
    // service from being started a second time.
    if (mIsStarted || !mProvider->mayRequestAds())
        return;
    mIsStarted = true;
    const int age = GameSettings::loadAge();
    mProvider->start(
        {.applicationKey = mKeys.application, .age = age, .isForChildren = age < GameSettings::kGrownUpAge},
        *this);
    // Fetched ahead, so that one can be ready when the first is due.
    mProvider->load(Format::Interstitial);
}

void AdMediation::changePrivacyCMPSettings() {
    mProvider->showPrivacyOptions([](const std::string& error) {
        if (!error.empty())
            Logger::printf("Odwin", Logger::Error, "Error: %s\n", error.c_str());
    });
}

// When and where advertisements appear

void AdMediation::showAds(int screen) {
    Logger::printf("Odwin", Logger::Info, "TK: Showing ads for screen: %d\n", screen);
    if (!mIsStarted || !mProvider->isReachable())
        return;
    constexpr int kOtherPlaces[] = {601, 603, 604};
    mPlacement = "main_menu";
    switch (screen) {
    case kScreenGame:
        mPlacement = "game";
        // Only phones get a banner during play; elsewhere just the placement changes.
        if (screenMetrics().isPhone())
            _conditionallyDisplayBannerOfType(Format::Banner, screen);
        return;
    case kScreenLocationMap:
        mPlacement = "location";
        return _conditionallyDisplayBannerOfType(Format::Banner, screen);
    case kScreenMainMenu:
        return removeBannerView();
    case kScreenLevelResults:
        mPlacement = "results";
        return _conditionallyDisplayBannerOfType(Format::Rectangle, screen);
    // These values ask for an interstitial instead of a banner, and _countForInterstitial()
    // decides whether it is due.
    case LevelExits::kAfterFirstWin:
    case LevelExits::kAfterLoss:
    case kOtherPlaces[0]:
    case kOtherPlaces[1]:
    case kOtherPlaces[2]:
        return _conditionallyDisplayInterstitial();
    }
}

void AdMediation::hideAdsForScreen(int screen) {
    if (screen == kScreenLevelResults || screen == kScreenLevelPopup)
        removeBannerView();
}

// Counts an attempt at a level, unless an earlier interstitial is still due because it couldn't be shown.
bool AdMediation::_countForInterstitial() {
    // No interstitials in the first 24 hours. A date that can't be read gives 0 as well, and then
    // the attempt isn't counted either.
    if (daysSince(PelloriaAPI::getFirstPlayTime()) <= 0)
        return false;
    if (GameSettings::wantsInterstitial())
        return true;
    // Counted before the level is tested, so attempts at levels below kFirstLevelWithInterstitials
    // also move the count on.
    const int attempt = GameSettings::incrementLevelsPlayed();
    return GameSettings::getGlobalLevelNumber(GameSettings::playerPlace().level) >=
               kFirstLevelWithInterstitials &&
           InterstitialRate::isDue(InterstitialRate::getBucket(), attempt);
}

void AdMediation::_conditionallyDisplayInterstitial() {
    if (!mIsStarted || !_countForInterstitial())
        return;
    // Noted before asking whether one is ready. If none is, it stays due and is tried again at the
    // next occasion, without another count; adOpened() clears the note.
    GameSettings::setWantsInterstitial(true);
    if (!mProvider->isReady(Format::Interstitial))
        return;
    mProvider->show(Format::Interstitial, "post_game");
    mProvider->load(Format::Interstitial);
}

// A screen calls this again when it is uncovered, and then keeps its banner.
void AdMediation::_conditionallyDisplayBannerOfType(Format type, int screen) {
    if (!GameSettings::shouldShowAds())
        return;
    // A height of exactly 720 still gets the banner; the rectangle starts above it.
    if (type == Format::Rectangle && screenMetrics().size.y <= kRoomForRectangle)
        type = Format::Banner;
    if (mBanner && mBanner->type == type) {
        // Looked up anew, because the screen may be another object with the same id.
        mBanner->screen = findNewest(screen);
        return;
    }
    removeBannerView();
    _log("ad_request", type);
    // Only noted here; update() shows it once its screen can be seen.
    mBanner = {type, findNewest(screen)};
}

void AdMediation::removeBannerView() {
    if (!mBanner)
        return;
    // Hiding and logging still read mBanner, so it is reset last.
    _showBanner(false);
    _log("ad_end", mBanner->type, mPlacement);
    mBanner.reset();
}

// Banners are drawn above all screens. So a banner is hidden unless its own screen is on top, or only popups
// cover that screen. A rectangle would cover popups and notices, so it is hidden while there are any.
bool AdMediation::_isBannerSeen() const {
    if (ScreenManager::isTransitionActive() ||
        (mBanner->type == Format::Rectangle && NotificationSingleton::getInstancePtr()->isShown()))
        return false;
    // Goes down from the top. With a popup above the map, a banner of the map passes the popup and
    // is seen, while a rectangle is hidden at the first screen that isn't its own.
    for (int i = ScreenManager::getStackSize(); i-- > 0;) {
        GameScreen* screen = ScreenManager::getScreenAt(i);
        if (screen == mBanner->screen.get())
            return true;
        if (mBanner->type == Format::Rectangle || !screen->getPopupControl())
            return false;
    }
    // The stack is empty, or holds nothing but popups of which none is the banner's screen.
    return false;
}

void AdMediation::_showBanner(bool isSeen) {
    // Stores the new state and compares it with the old one, so the provider is called only on a
    // change, although update() comes here every frame. Needs a banner in mBanner.
    if (std::exchange(mBanner->isSeen, isSeen) == isSeen)
        return;
    if (isSeen)
        mProvider->show(mBanner->type, mPlacement);
    else
        mProvider->hide(mBanner->type);
}

void AdMediation::update(float dt) {
    if (ScreenManager::isLoading())   // the loading thread may be using this object
        return;
    if (mBanner && !mBanner->screen)
        removeBannerView();
    if (mBanner)
        _showBanner(_isBannerSeen());
    mProvider->update(dt);
    // The subtraction stands last, so time runs only while an offer waits and the advertisement
    // has gone. At 0.1 seconds a frame the pack opens after about eight frames.
    if (mOpenedOffer >= 0 && !mProvider->coversGame() && (mSecondsToContents -= dt) <= 0) {
        // The saved value and mOpenedOffer are both cleared before the pack is processed, so that
        // it is given only once.
        GameSettings::setPlayerValue(kEarnedOffer, 0);
        GameSettings::processRewardPack(std::exchange(mOpenedOffer, -1), false);
    }
}

// Videos

bool AdMediation::isVideoAvailable() const {
    return mIsStarted && mProvider->isReachable() && mProvider->isReady(Format::Video);
}

void AdMediation::showVideo(const std::string& reward, const std::string& placement) {
    // All of this is set before the provider is called, because its reports read it: adRewarded()
    // sets mIsWatched, and adClosed() checks it.
    mRequestedReward = reward;
    mVideoPlacement = placement;
    mIsWatched = false;
    mOffer = -1;
    if (isVideoAvailable())
        mProvider->show(Format::Video, placement);
    else
        adFailed(Format::Video, "none is available");
}

// Offers

void AdMediation::handleOffer(int message, const PropertyList& properties) {
    // Picks up an offer earned in an earlier run: a stored 3 is offer 2, and 0 gives -1, which
    // means none. It stands before the test of the service, so the pack comes even if no
    // advertisements can be had.
    if (message == Messages::kFindOffers && mOpenedOffer < 0)
        mOpenedOffer = GameSettings::getPlayerValue(kEarnedOffer).asInt() - 1;
    if (!mIsStarted || !mProvider->isReachable())
        return;
    const int offer = properties.getInt("tile");
    const Vector2 place = properties.getVector2("pos"), size = properties.getVector2("size");
    switch (message) {
    case Messages::kFindOffers:
        for (int i = 0; i < kOffers; ++i)
            mProvider->findOffer(i);
        return;
    case Messages::kFindOffer:
        return mProvider->findOffer(offer);
    case Messages::kShowOffer:
    case Messages::kPlaceOffer:
        return mProvider->showOffer(offer, {place.x, place.y, size.x, size.y});
    case Messages::kHideOffer:
        return mProvider->hideOffer(offer);
    }
}

void AdMediation::offerFound(int offer) { send(Messages::kOfferFound, {{"hasAd", true}, {"tile", offer}}); }

void AdMediation::offerTapped(int offer) {
    // An offer that is still to be opened blocks the next, as there is room for just one in
    // mOpenedOffer and in the saved value.
    if (!isVideoAvailable() || mOpenedOffer >= 0)
        return;
    send(Messages::kOfferTapped, {{"tile", offer}});
    showVideo("", GameSettings::getRewardPackKind(offer));
    // Must follow showVideo(), which sets mOffer to -1.
    mOffer = offer;
}

void AdMediation::_openOffers() {
    mSecondsToContents = kOfferOpens;
    mOpenedOffer = std::exchange(mOffer, -1);
    // Saved at once, so that the pack isn't lost if the program ends during the delay.
    GameSettings::setPlayerValue(kEarnedOffer, mOpenedOffer + 1);
    send(Messages::kRewardComes);
}

// Reports from the ad network

void AdMediation::_log(const char* what, Format format, const std::string& placement,
                       const Report& report) const {
    FluvoGame::getInstancePtr()->logEvent(
        "ad_action",
        {{"data/type", what},
         {"data/creative", kCreatives[format]},
         {"data/placement", placement},
         {"data/is_optional", format == Format::Video},
         {"data/levelOrder", GameSettings::getGlobalLevelNumber(GameSettings::playerPlace().level)},
         {"data/network", report.network},
         {"data/revenue", report.revenue},
         {"data/precision", report.precision}});
}

void AdMediation::adLoaded(Format format, const Report& report) {
    if (format != Format::Interstitial)
        return;
    info("Got a did load for interstitials");
    FluvoGame::getInstancePtr()->setCrashValue("lastInterstitial", report.network + report.instance);
}

void AdMediation::adFailed(Format format, const std::string& error) {
    const char* texts[] = {
        "Banner view failed to load with error %s\n", "Banner view failed to load with error %s\n",
        "Got a did fail for interstitials: %s\n", "Got a did fail for rewarded videos: %s\n"};
    Logger::printf("Odwin", Logger::Warn, texts[format], error.c_str());
    // Only a video has someone waiting for it, who learns from the message which reward won't
    // come.
    if (format == Format::Video)
        send(Messages::kVideoFailed, {{"internalID", mRequestedReward}});
    else
        _log("ad_request", format);
    mProvider->load(Format::Interstitial);
}

// The game pauses behind the advertisement, but its looped sounds would go on.
void AdMediation::_silenceGame(bool silent) {
    SoundManager::getInstancePtr()->pauseSfxGroup(silent);
    SoundManager::getInstancePtr()->pauseMusicGroup(silent);
}

void AdMediation::backFromSuspension() {
    // After a return from the background the game is silenced again if an advertisement still
    // covers it; adClosed() gives the sound back.
    if (mProvider->coversGame())
        _silenceGame(true);
}

void AdMediation::adOpened(Format format, const Report& report) {
    const bool isVideo = format == Format::Video;
    if (!isVideo && format != Format::Interstitial)
        return;
    info(isVideo ? "Got a did show for rewarded videos" : "Got a did show for interstitials");
    _silenceGame(true);
    // Cleared only here, so an interstitial that was requested but never opened remains due.
    if (!isVideo)
        GameSettings::setWantsInterstitial(false);
    _log("ad_start", format, isVideo ? mVideoPlacement : "post_game", report);
    PelloriaAPI::addEvent("adjust." + (isVideo ? mKeys.videoOpened : mKeys.interstitialOpened), {});
}

void AdMediation::adRewarded() {
    mIsWatched = true;
    // An offer's video leads to its pack; any other sends back the reward that showVideo() was
    // given.
    if (mOffer >= 0)
        _openOffers();
    else
        send(Messages::kVideoWatched, {{"internalID", mRequestedReward}});
}

void AdMediation::adClosed(Format format, const Report& report) {
    const bool isVideo = format == Format::Video;
    if (isVideo || format == Format::Interstitial) {
        _silenceGame(false);
        _log("ad_end", format, isVideo ? mVideoPlacement : "post_game", report);
        _log("ad_request", format);
    }
    // Closed without an adRewarded() before it, the video counts as broken off. This relies on the
    // reward being reported before the closing.
    if (isVideo && !mIsWatched)
        send(Messages::kVideoCanceled, {{"internalID", mRequestedReward}});
    mProvider->load(Format::Interstitial);
}

void AdMediation::videoAvailabilityChanged(bool isAvailable) {
    info(isAvailable ? "Rewarded video changed to true" : "Rewarded video changed to false");
    if (!isAvailable)
        _log("ad_request", Format::Video);
}

}
