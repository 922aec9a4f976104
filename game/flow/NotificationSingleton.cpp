/*
 * Draws notices, subtitles, a busy sign and a download bar over the screens. watchScreens() has to
 * be called once, so that the ScreenManager reports updates, drawing and touches here. enqueue()
 * puts a notice into mQueue, and afterUpdate() moves it to mShown when no other is showing.
 * mCurrent points to the presenter that shows it, which mPresenters owns.
 */
#include "game/flow/NotificationSingleton.h"

#include "engine/core/Logger.h"
#include "engine/core/StringHelper.h"
#include "engine/files/TextManager.h"
#include "engine/render/Projection.h"
#include "engine/sound/SoundManager.h"
#include "game/data/Messages.h"
#include "game/flow/VoiceOverManager.h"
#include "game/flow/overlay/ShortNotice.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr const char* kNewFiles = "hd_assets";

// Both names make the same kind of presenter, but mPresenters keeps a separate object for each
// name.
constexpr struct {
    const char* name;
    std::unique_ptr<NoticePresenter> (*make)();
} kPresenters[] = {
    {"standard", [] { return std::unique_ptr<NoticePresenter>(std::make_unique<ShortNotice>()); }},
    {kNewFiles, [] { return std::unique_ptr<NoticePresenter>(std::make_unique<ShortNotice>()); }},
};

}

NotificationSingleton* NotificationSingleton::getInstancePtr() {
    static NotificationSingleton sInstance;
    // The instance lives until the program ends, so the observer and the subtitle callback can
    // hold a plain pointer to it.
    return &sInstance;
}

NotificationSingleton::NotificationSingleton() : MessageReceiver(kGameMessages) {}

void NotificationSingleton::watchScreens() {
    ScreenManager::setObserver(this);
    SoundManager::getInstancePtr()->setSubtitleCallback([this](const std::string& key, float seconds) {
        mSubtitle.show(TextManager::getString(key), VoiceOverManager::getInstancePtr()->getSpeaker(),
                       seconds);
    });
}

void NotificationSingleton::enqueue(const Notice& notice) {
    const auto kind = std::find_if(std::begin(kPresenters), std::end(kPresenters),
                                   [&](const auto& row) { return row.name == notice.presenter; });
    if (kind == std::end(kPresenters))
        return Logger::printf("Notices", Logger::Warn, "there is no presenter \"%s\" for the notice \"%s\"\n",
                              notice.presenter.c_str(), notice.text.c_str());
    // Only the text counts, so a copy with another priority or presenter is dropped as well.
    // mShown keeps its content after the notice has gone, so it is compared only while mCurrent is
    // set.
    const auto saysTheSame = [&](const Notice& other) { return other.text == notice.text; };
    if (std::any_of(mQueue.begin(), mQueue.end(), saysTheSame) || (mCurrent && saysTheSame(mShown)))
        return;
    // The presenter is made on first use and kept. It must exist before the notice is queued,
    // because _showNext() fetches it with at(), which throws if the name is absent.
    std::unique_ptr<NoticePresenter>& presenter = mPresenters[notice.presenter];
    if (!presenter)
        presenter = kind->make();
    if (mCurrent && (notice.priority < mShown.priority || mShown.duration < 0))
        mCurrent->hide();
    mQueue.push_back(notice);
}

// Queue and presenters must be cleared together, or a waiting notice would find no presenter.
// mCurrent is reset first because it points into mPresenters.
void NotificationSingleton::clearAll() {
    mQueue.clear();
    mCurrent = nullptr;
    mPresenters.clear();
}

void NotificationSingleton::_showNext() {
    // For the priorities 1, 2, 2 this picks the second notice. The third waits for its turn.
    const auto next = std::max_element(mQueue.begin(), mQueue.end(), [](const Notice& a, const Notice& b) {
        return a.priority < b.priority;   // if equal, the first one is shown
    });
    if (next == mQueue.end())
        return;
    // Copied before erase(), which makes `next` invalid.
    mShown = *next;
    mQueue.erase(next);
    mCurrent = mPresenters.at(mShown.presenter).get();
    mCurrent->show(mShown);
}

void NotificationSingleton::afterUpdate(float dt) {
    // hide() doesn't reset mCurrent. The presenter stays current until its update() returns false,
    // and the next notice starts in the same frame.
    if (mCurrent && !mCurrent->update(dt))
        mCurrent = nullptr;
    if (!mCurrent)
        _showNext();
    mBusySign.update(dt);
    mDownloadBar.update(dt);
    VoiceOverManager::getInstancePtr()->update(dt);
    if (ScreenManager::isTransitionActive())
        mSubtitle.fadeOut();
    // Asked again each frame while a subtitle is visible, because the banner can change. The
    // answer, kBannerHeight, sets the subtitle's foot in messageRx().
    if (mSubtitle.isSeen())
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kAskBannerHeight);
    mSubtitle.update(dt);
}

void NotificationSingleton::afterDraw() {
    // With nothing to draw, the projection is left as it was.
    if (!mCurrent && !mBusySign.isSeen() && !mSubtitle.isSeen() && !mDownloadBar.isSeen())
        return;
    useScreenProjection();
    if (mCurrent)
        mCurrent->draw(mBatch);
    mBusySign.draw(mBatch);
    mSubtitle.draw(mBatch);
    mDownloadBar.draw(mBatch);
}

// A finger that went down elsewhere belongs to the screens, even if it moves onto the notice.
bool NotificationSingleton::interceptTouch(const TouchRecord& touch) {
    // A notice that is touched hides, and its finger is remembered so that the screens don't
    // receive the rest of a touch whose start they never saw.
    if (touch.phase == TouchRecord::kBegan && mCurrent && mCurrent->isAt(touch.position)) {
        mFinger = touch.fingerId;
        mCurrent->hide();
        return true;
    }
    const bool isOurs = touch.fingerId == mFinger;
    // A finger that goes down, moves and lifts on the notice is taken in all three phases, then
    // forgotten. If the same ID begins again elsewhere, it is released too, and the screens get
    // that touch.
    if (isOurs && touch.phase != TouchRecord::kMoved)
        mFinger = -1;
    return isOurs && touch.phase != TouchRecord::kBegan;
}

bool NotificationSingleton::messageRx(Message& message) {
    switch (message.id) {
    case Messages::kNewFilesOffered:
        // Goes by the presenter, not the text, so the offer isn't repeated while it is showing,
        // even if the language has changed since.
        if (message.properties.getInt("isDownloadAvailable") != 0 &&
            !(mCurrent && mShown.presenter == kNewFiles))
            enqueue({TextManager::getString("HD_ASSETS"), -1, 1, kNewFiles});
        return true;
    case Messages::kBannerHeight:
        mSubtitle.setFoot(float(message.properties.getInt("height")));
        return false;
    case Messages::kVoicesDownload:
        mDownloadBar.setCaption(StringHelper::replaceTokens(
            TextManager::getString("DOWNLOADING_VO"), {{"s", TextManager::getString("LANGUAGE_NAME")}}));
        return false;
    default:
        return false;
    }
}

}
