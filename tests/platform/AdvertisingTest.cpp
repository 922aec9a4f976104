// Where advertisements appear, what the player is asked before, and the rewards for films.

#include "engine/core/ScreenMetrics.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/data/advertising/AdSettings.h"
#include "game/data/rewards/Inventory.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/flow/VideoAdsHandler.h"
#include "game/ui/ScreenIds.h"
#include "platform/advertising/AdMediation.h"
#include "platform/advertising/InterstitialRate.h"
#include "tests/TestListener.h"
#include "tests/TestTables.h"

namespace Fluvo {
namespace {

using Tessaro::BroadcastManager;
using Tessaro::kGameMessages;
using Tessaro::PropertyList;

TEST(InterstitialRate, PutsEachDeviceIntoABucket) {
    // The ids differ in nothing but their last two characters, so these alone lead to the four
    // buckets.
    for (auto [end, bucket] : {std::pair{"00", 4}, {"10", 1}, {"11", 2}, {"13", 3}})
        EXPECT_EQ(InterstitialRate::chooseBucket(std::string("00000000-0000-0000-0000-0000000000") + end),
                  bucket)
            << end;
    // Bucket 1 is due at attempt 5 but not 6, bucket 2 at 15 but not 5, bucket 3 at 50 but not 15.
    // An unknown bucket such as 9 still gets an answer, and attempt 0 isn't due in bucket 4,
    // although 0 is a multiple of any interval.
    const struct {
        int bucket, attempt;
        bool isDue;
    } cases[] = {{1, 5, true},   {1, 6, false}, {2, 15, true}, {2, 5, false}, {3, 50, true},
                 {3, 15, false}, {4, 4, true},  {4, 3, false}, {9, 2, true},  {4, 0, false}};
    for (const auto& c : cases)
        EXPECT_EQ(InterstitialRate::isDue(c.bucket, c.attempt), c.isDue) << c.bucket << " " << c.attempt;
    EXPECT_EQ(InterstitialRate::getTrackingText(1), "InterstitialRate:Every5thAttempt");
    EXPECT_EQ(InterstitialRate::getTrackingText(5), "InterstitialRate:Unknown");
}

// Turns each event into "type:creative " and appends it, so that a test compares one string and
// sees the number and order of the events as well.
struct RecordingGame : FluvoGame {
    void logEvent(const std::string&, const PropertyList& event) override {
        told += event.getString("data/type") + ":" + event.getString("data/creative") + " ";
    }
    std::string told;
};

// Has an advertisement of each kind, and behaves as the test wants.
struct Provider : Host::Advertising {
    bool exists() const override { return true; }
    bool isReachable() const override { return true; }
    // Answers before it returns, so everything that follows from the answer is done by the time
    // prepare() comes back. An empty error means success.
    void updateConsent(bool isUnderAge, const Answer& answer) override {
        done += isUnderAge ? "child " : "adult ";
        answer(error);
    }
    bool isConsentFormRequired() const override { return hasForm; }
    void showConsentForm(const Answer& answer) override {
        done += "form ";
        // The permission must be there before the answer is given, because the mediation may ask
        // mayRequestAds() while it handles the answer. That is how the case without permission but
        // with a form still gets to "start:key".
        mayRequest = true;
        answer("");
    }
    bool mayRequestAds() const override { return mayRequest; }
    // Keeps the listener, through which the tests later play the part of the provider: opened,
    // rewarded, closed. It is null until the mediation has started, so a test must call prepare()
    // before it uses it.
    void start(const Start& start, Listener& l) override {
        done += "start:" + start.applicationKey + (start.isForChildren ? ":children " : " ");
        listener = &l;
    }
    bool isReady(Format) const override { return isVideoReady; }
    void show(Format format, const std::string& placement) override {
        done += "show:" + placement + " ";
        shown = format;
    }

    std::string done, error;
    bool hasForm = false, mayRequest = true, isVideoReady = true;
    Listener* listener = nullptr;
    Format shown = Banner;
};

// Sets up a grown-up player who has answered all questions, so that prepare() starts the provider
// at once. VideoAdsHandler is shared by all tests, so a film that an earlier one left pending has
// to be reset.
struct Advertisements : testing::Test {
    Advertisements() {
        GameSettings::setAge(30);
        GameSettings::setSeenTrackingPermission(true);
        GameSettings::setAdsShown(true);
        VideoAdsHandler::getInstancePtr()->reset();
    }
    // The screen size is global, and a test here changes it; without this, later tests would start
    // with the last size.
    ~Advertisements() override { Tessaro::screenMetrics() = {}; }

    TestTables tables;
    RecordingGame game;
    // The mediation below owns this object, and the reference just lets the tests look into it. It
    // must be declared before ads, since members are initialized in the order of their
    // declaration.
    Provider& provider = *new Provider;
    AdMediation ads{std::unique_ptr<Host::Advertising>(&provider), {"key", "video", "interstitial"}};
};

TEST_F(Advertisements, StartOnlyAfterTheQuestions) {
    // Age 0 asks nothing at all, not even for consent. An error of the consent update doesn't
    // decide by itself: with "no network" the start still happens if requests are allowed, and
    // doesn't if they aren't.
    const struct {
        int age;
        bool hasForm, mayRequest;
        const char *error, *done;
    } cases[] = {{0, false, true, "", ""},
                 {30, false, true, "", "adult start:key "},
                 {12, false, true, "", "child start:key:children "},
                 {30, true, false, "", "adult form start:key "},
                 {30, false, false, "no network", "adult "},
                 {30, true, true, "no network", "adult start:key "}};
    for (const auto& c : cases) {
        auto* asked = new Provider;
        AdMediation mediation(std::unique_ptr<Host::Advertising>(asked), {"key", "", ""});
        GameSettings::setAge(c.age);
        asked->hasForm = c.hasForm;
        asked->mayRequest = c.mayRequest;
        asked->error = c.error;
        mediation.prepare();
        EXPECT_EQ(asked->done, c.done);
        const std::string before = asked->done;
        // Only a mediation that has started is prepared again; done must then stay as it was, with
        // neither a second question nor a second start.
        if (asked->listener)
            mediation.prepare();
        EXPECT_EQ(asked->done, before) << "it happens only once";
    }
}

TEST_F(Advertisements, AppearOnCertainScreens) {
    ads.showAds(kScreenLocationMap);
    EXPECT_FALSE(ads.hasActiveBanner()) << "the player hasn't agreed yet";
    ads.prepare();
    // The shape of the screen counts as well as its id: the game has a banner at 720 x 1280 but
    // none at 900 x 1280, and the results show the large format at 720 x 1280 but a banner at 480
    // x 720.
    const struct {
        int screen;
        float width, height;
        const char* told;
    } cases[] = {{kScreenLocationMap, 720, 1280, "ad_request:banner "},
                 {kScreenGame, 720, 1280, "ad_request:banner "},
                 {kScreenGame, 900, 1280, ""},
                 {kScreenLevelResults, 720, 1280, "ad_request:mrec "},
                 {kScreenLevelResults, 480, 720, "ad_request:banner "},
                 {kScreenMainMenu, 720, 1280, ""},
                 {kScreenSettings, 720, 1280, ""}};
    for (const auto& c : cases) {
        // Without this, the advertisement of the case before would still be there and could keep
        // the next one from being requested.
        ads.removeBannerView();
        game.told.clear();
        Tessaro::screenMetrics().size = {c.width, c.height};
        ads.showAds(c.screen);
        // The second call must not lead to another request, as the expected text holds one at
        // most.
        ads.showAds(c.screen);
        EXPECT_EQ(game.told, c.told) << c.screen << " " << c.width;
    }
    ads.showAds(kScreenLocationMap);
    // The order matters: the map keeps the banner, so it is still there for the popup to take
    // away.
    for (auto [screen, remains] : {std::pair{kScreenLocationMap, true}, {kScreenLevelPopup, false}}) {
        ads.hideAdsForScreen(screen);
        EXPECT_EQ(ads.hasActiveBanner(), remains) << screen;
    }
}

// Handles the messages about films, as the real shell does.
struct Shell : Tessaro::MessageReceiver {
    explicit Shell(AdMediation& ads) : MessageReceiver(kGameMessages), ads(ads) {}
    // Answers kAskVideo while the question is still being sent, so the handler knows at once
    // whether there is a film. It returns false to let other receivers have the message, too.
    bool messageRx(Tessaro::Message& message) override {
        const std::string reward = message.properties.getString("internalID");
        if (message.id == Messages::kAskVideo)
            BroadcastManager::getInstancePtr()->messageTx(
                kGameMessages, Messages::kVideo,
                {{"internalID", reward}, {"available", ads.isVideoAvailable()}});
        if (message.id == Messages::kShowVideo)
            ads.showVideo(reward, message.properties.getString("placement"));
        return false;
    }
    AdMediation& ads;
};

TEST_F(Advertisements, AFilmThatWasWatchedBringsItsRewardOnce) {
    ads.prepare();
    provider.done.clear();
    GameSettings::powerups().reset();
    // Has to exist before the first request, since nothing else here answers kAskVideo or passes
    // kShowVideo on to the mediation.
    const Shell shell(ads);
    const TestListener rewarded(kGameMessages, Messages::kVideoRewarded);
    VideoAdsHandler& handler = *VideoAdsHandler::getInstancePtr();

    handler.requestVideoAdForInternalID(VideoReward::kMagnet, "magnet:1");
    // The second request comes while the first film is still pending, so it must not show another:
    // done holds "show:magnet " once, and the count ends at 1.
    handler.requestVideoAdForInternalID(VideoReward::kMagnet, "magnet:1");
    EXPECT_EQ(provider.done, "show:magnet ");
    provider.listener->adOpened(Host::Advertising::Video, {});
    provider.listener->adRewarded();
    provider.listener->adClosed(Host::Advertising::Video, {});
    EXPECT_EQ(GameSettings::powerups().getCount(kMagnet), 1);
    EXPECT_EQ(rewarded.count, 1);

    // The player closes the next film too early for a reward.
    handler.requestVideoAdForInternalID(VideoReward::kDrop, "onedrop:1");
    provider.listener->adOpened(Host::Advertising::Video, {});
    provider.listener->adClosed(Host::Advertising::Video, {});
    // While no film is ready, the request shows nothing, so done gains no entry from it. It
    // mustn't block the next request either, which succeeds as soon as a film is ready.
    provider.isVideoReady = false;
    handler.requestVideoAdForInternalID(VideoReward::kDrop, "onedrop:1");
    EXPECT_EQ(GameSettings::powerups().getCount(kDrop), 0);
    EXPECT_EQ(rewarded.count, 1);
    provider.isVideoReady = true;
    handler.requestVideoAdForInternalID(VideoReward::kDrop, "onedrop:1");
    EXPECT_EQ(provider.done, "show:magnet show:onedrop show:onedrop ") << "it can be tried again";
}

// The player closes the first film too early, and the program ends right after the second.
TEST_F(Advertisements, AnOfferIsKeptOnceItsFilmWasWatched) {
    ads.prepare();
    GameSettings::hints().reset();
    const int before = GameSettings::hints().getCount();
    const TestListener canceled(kGameMessages, Messages::kVideoCanceled);
    provider.listener->offerTapped(0);
    // Closed without adRewarded(), so the offer is canceled and brings no hint.
    provider.listener->adClosed(Host::Advertising::Video, {});
    EXPECT_EQ(canceled.count, 1);
    provider.listener->offerTapped(0);
    provider.listener->adRewarded();

    // Both rounds expect the same count, before + 1: the first shows that the watched offer wasn't
    // lost with the program, the second that it isn't paid out again at the next start.
    for (int start = 0; start < 2; ++start) {
        AdMediation next(std::make_unique<Provider>(),
                         {"key", "", ""});   // hasn't started, as without a network
        next.handleOffer(Messages::kFindOffers, {});
        next.update(1);
        EXPECT_EQ(GameSettings::hints().getCount(), before + 1);
    }
}

}
}
