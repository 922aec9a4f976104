#pragma once

#include "engine/core/Message.h"
#include "game/data/VideoReward.h"

#include <optional>
#include <string>

namespace Fluvo {

// Between screens that give something for a film and the shell, which has the films. One is watched at a
// time; what it brings is granted here, and Messages::kVideoRewarded tells so.
//
//     VideoAdsHandler::getInstancePtr()->requestVideoAdForInternalID(VideoReward::kMagnet, "magnet:1");
class VideoAdsHandler final : Tessaro::MessageReceiver {
public:
    static VideoAdsHandler* getInstancePtr();

    void queryVideoAvailable(VideoReward::Id reward);   // Messages::kVideoAvailable answers
    // The contents are as GameSettings::grantRewardContents takes them. While a film is on its way nobody
    // gets another.
    void requestVideoAdForInternalID(VideoReward::Id reward, const std::string& contents = {});
    void offerAccepted();             // Messages::kVideoQuestion
    void reset() { mWish.reset(); }   // the program starts anew

private:
    VideoAdsHandler();
    bool messageRx(Tessaro::Message& message) override;
    void _show() const;
    void _fail(const char* textKey);

    struct Wish {
        int reward;
        std::string contents;
        bool isShown = false;
    };
    std::optional<Wish> mWish;
};

}
