#pragma once

#include "engine/core/Message.h"
#include "game/data/advertising/VideoReward.h"

#include <optional>
#include <string>

namespace Fluvo {

// Requests videos from the shell for the screens that reward players for watching them, one at a time. This
// class grants the reward, then sends Messages::kVideoRewarded.
//
//     VideoAdsHandler::getInstancePtr()->requestVideoAdForInternalID(VideoReward::kMagnet, "magnet:1");
class VideoAdsHandler final : Tessaro::MessageReceiver {
public:
    static VideoAdsHandler* getInstancePtr();

    void queryVideoAvailable(VideoReward::Id reward);   // answered by Messages::kVideoAvailable
    // `contents` is the reward, as for GameSettings::grantRewardContents. The call is ignored while another
    // video is requested.
    void requestVideoAdForInternalID(VideoReward::Id reward, const std::string& contents = {});
    void offerAccepted();             // the player said yes to Messages::kVideoQuestion
    void reset() { mWish.reset(); }   // forgets the requested video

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
