#pragma once

#include "engine/core/Message.h"
#include "engine/ui/ScreenManager.h"
#include "game/flow/overlay/BusySign.h"
#include "game/flow/overlay/DownloadBar.h"
#include "game/flow/overlay/Notice.h"
#include "game/flow/overlay/Subtitle.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Fluvo {

// Shows short notices, subtitles, the busy sign and the progress of downloads above all screens, films and
// transitions. It also updates the voices.
//
//     NotificationSingleton::getInstancePtr()->post(TextManager::getString("SAVED"), ShortNotice::kShort);
class NotificationSingleton final : public Tessaro::ScreenObserver, Tessaro::MessageReceiver {
public:
    static NotificationSingleton* getInstancePtr();

    void watchScreens();   // call it once; nothing is shown before

    void post(const std::string& text, float seconds) { enqueue({text, seconds, 0, "standard"}); }
    // Ignores a notice whose text is shown or waiting already, and one whose presenter doesn't exist.
    void enqueue(const Notice& notice);
    void clearAll();   // also removes the notice that is shown
    bool isShown() const { return mCurrent != nullptr; }

    void showBusy() { mBusySign.start(); }   // the sign disappears 2 seconds after the last call
    void showDownload(float share) { mDownloadBar.setProgress(share); }   // 0 to 1

    void hideSubtitle() { mSubtitle.fadeOut(); }
    void placeSubtitle(std::optional<Tessaro::Vector2> middle) { mSubtitle.setPlace(middle); }

    void afterUpdate(float dt) override;
    void afterDraw() override;
    bool interceptTouch(const Tessaro::TouchRecord& touch) override;

private:
    NotificationSingleton();
    bool messageRx(Tessaro::Message& message) override;
    void _showNext();

    std::vector<Notice> mQueue;
    std::map<std::string, std::unique_ptr<NoticePresenter>> mPresenters;   // created on first use
    NoticePresenter* mCurrent = nullptr;
    Notice mShown;      // the notice that mCurrent shows
    int mFinger = -1;   // the finger that touched the notice; -1: none
    Subtitle mSubtitle;
    BusySign mBusySign;
    DownloadBar mDownloadBar;
    Tessaro::SpriteBatch mBatch;
};

}
