#pragma once

#include "engine/core/Message.h"
#include "engine/ui/ScreenManager.h"
#include "game/flow/overlay/BusySign.h"
#include "game/flow/overlay/DownloadBar.h"
#include "game/flow/overlay/Notice.h"
#include "game/flow/overlay/Subtitle.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Fluvo {

// What lies above every screen, film and change of screens: short notices, subtitles, the busy sign and the
// progress of downloads. It also moves the voices on.
//
//     NotificationSingleton::getInstancePtr()->post(TextManager::getString("SAVED"), ShortNotice::kShort);
class NotificationSingleton final : public Tessaro::ScreenObserver, Tessaro::MessageReceiver {
public:
    static NotificationSingleton* getInstancePtr();

    void watchScreens();   // from now on it is seen

    void post(const std::string& text, float seconds) { enqueue({text, seconds, 0, "standard"}); }
    // Said once, however often it is asked for meanwhile. One whose presenter doesn't exist is dropped, with
    // a line in the log.
    void enqueue(const Notice& notice);
    void clearAll();   // also what is shown
    bool isShown() const { return mCurrent != nullptr; }

    void showBusy() { mBusySign.start(); }   // for a moment; whoever takes longer says so again and again
    void showDownload(float share) { mDownloadBar.setProgress(share); }   // 0 to 1

    void reloadFonts();

    void afterUpdate(float dt) override;
    void afterDraw() override;
    bool interceptTouch(const Tessaro::TouchRecord& touch) override;

private:
    NotificationSingleton();
    bool messageRx(Tessaro::Message& message) override;
    void _showNext();

    std::vector<Notice> mQueue;
    std::map<std::string, std::unique_ptr<NoticePresenter>> mPresenters;   // those that were wanted
    NoticePresenter* mCurrent = nullptr;
    Notice mShown;      // by it
    int mFinger = -1;   // that lies on it
    Subtitle mSubtitle;
    BusySign mBusySign;
    DownloadBar mDownloadBar;
    Tessaro::SpriteBatch mBatch;
};

}
