/*
 * Takes one requested video at a time from the question whether it is available to the reward or
 * an error notice. A request stores mWish and sends kAskVideo. The answers arrive in messageRx():
 * kVideo leads to _show() or _fail(), kVideoWatched to the grant. They are matched to mWish by the
 * reward's number in "internalID". mWish is emptied once the video was watched, has failed or was
 * cancelled, which makes room for the next request.
 */
#include "game/flow/VideoAdsHandler.h"

#include "engine/files/TextManager.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/Messages.h"
#include "game/data/rewards/Rewards.h"
#include "game/flow/Navigation.h"
#include "game/ui/Screen_SimplePopup.h"

#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr const char* kGiftContents = "visual:1";

void send(int message, int reward, PropertyList properties = {}) {
    properties.setValueForKey("internalID", reward);
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, message, properties);
}

// "magnet" for "magnet:1". A video that opens a gate has no contents.
std::string placementOf(const std::string& contents) {
    // Contents without a colon are returned whole, because find() gives npos then.
    return contents.empty() ? "gate" : contents.substr(0, contents.find(':'));
}

}

VideoAdsHandler* VideoAdsHandler::getInstancePtr() {
    static VideoAdsHandler sInstance;
    return &sInstance;
}

VideoAdsHandler::VideoAdsHandler() : MessageReceiver(kGameMessages) {}

void VideoAdsHandler::queryVideoAvailable(VideoReward::Id reward) { send(Messages::kAskVideo, reward); }

void VideoAdsHandler::requestVideoAdForInternalID(VideoReward::Id reward, const std::string& contents) {
    if (mWish)
        return;
    // This must precede the query: messageRx() shows a video only if mWish holds the reward that
    // the answer names.
    mWish = {reward, contents};
    queryVideoAvailable(reward);
}

void VideoAdsHandler::offerAccepted() { requestVideoAdForInternalID(VideoReward::kGift, kGiftContents); }

void VideoAdsHandler::_show() const {
    send(Messages::kShowVideo, mWish->reward, {{"placement", placementOf(mWish->contents)}});
}

void VideoAdsHandler::_fail(const char* textKey) {
    mWish.reset();
    // The question that led to the request may still be open and would compete with the notice.
    // Popups with another id are left alone.
    if (auto* offer = dynamic_cast<Screen_SimplePopup*>(ScreenManager::getScreenWithName(kScreenSimplePopup));
        offer && offer->getPopupId() == Messages::kVideoQuestion)
        ScreenManager::change({.closes = {offer}});
    ScreenSettings::goSimplePopup({.id = Messages::kVideoFailedNotice,
                                   .heading = TextManager::getString("WHOOPS"),
                                   .words = TextManager::getString(textKey),
                                   .button = TextManager::getString("OK")});
}

bool VideoAdsHandler::messageRx(Message& message) {
    const PropertyList& properties = message.properties;
    const int reward = properties.getInt("internalID", -1);
    const bool isWished = mWish && mWish->reward == reward;
    switch (message.id) {
    case Messages::kVideo: {
        const bool isAvailable = properties.getBool("available");
        // Passed on for each answer, wished or not, since queryVideoAvailable() can also be called
        // without requesting the video.
        BroadcastManager::getInstancePtr()->messageTx(kGateMessages, Messages::kVideoAvailable,
                                                      {{"internalID", reward}, {"available", isAvailable}});
        // The first answer for the wish sets isShown. Later ones, such as the answer to another
        // query for the same reward, stop here, so the video isn't requested twice.
        if (!isWished || std::exchange(mWish->isShown, true))
            break;
        if (isAvailable)
            _show();
        else
            _fail("VIDEO_AD_ERROR");
        break;
    }
    case Messages::kVideoWatched:
        if (!isWished)
            break;
        // mWish is emptied before the grant, so that a new request made during the grant or on
        // kVideoRewarded isn't ignored. Without contents nothing is granted, but the message is
        // still sent.
        if (const std::string contents = std::exchange(mWish, {})->contents; !contents.empty())
            GameSettings::grantRewardContents(contents, false);
        send(Messages::kVideoRewarded, reward);
        break;
    case Messages::kVideoFailed:
    case Messages::kVideoCanceled:
        if (isWished)
            _fail(message.id == Messages::kVideoFailed ? "VIDEO_AD_ERROR" : "VIDEO_AD_CANCELED");
        break;
    }
    return false;
}

}
