#include "game/play/HeadsUpDisplay.h"

#include "engine/actions/Action_Delay.h"
#include "engine/actions/Action_Tween.h"
#include "engine/core/Trigonometry.h"
#include "engine/files/TextManager.h"
#include "engine/scene/CurveManager.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/actions/Action_NodeScaleByCurve.h"
#include "engine/ui/widgets/Widget_FingerCatcher.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "engine/ui/widgets/Widget_Slider.h"
#include "game/data/rewards/PowerupTutorial.h"
#include "game/flow/NotificationSingleton.h"
#include "game/play/LossReason.h"
#include "game/play/Stage.h"
#include "game/ui/Spotlight.h"
#include "game/world/fingers/LevelFingers.h"
#include "game/world/loading/LevelStart.h"
#include "game/world/winning/FriendMood.h"
#include "game/world/winning/Outlook.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

void HeadsUpDisplay::layoutLoaded() {
    // A finger that slides off a button doesn't dig.
    if (auto* area = mStage.widgets.getWidget<Tessaro::Widget_FingerCatcher>(kDigArea))
        area->acceptsEntered = false;
    if (auto* button = mStage.widgets.getWidget<Tessaro::Widget_PushButton>(kFriend))
        button->silent = true;   // the friend answers with a sound of its own
    mStage.widgets.addWidget(std::make_unique<Spotlight>(kSpotlight));
    title.hide();
    setVisible(false);
}

void HeadsUpDisplay::worldBuilt(bool withEntrance) {
    ducks.levelStarted();
    pickup.levelStarted();
    clock.levelStarted(withEntrance);
    setVisible(false);
    mNews = nullptr;
    mNewsTime = 0;
    mStage.setVisible({kReason}, false);
}

void HeadsUpDisplay::levelStarted(bool isRetry) {
    if (isRetry || mStage.options.skipsIntro) {
        title.hide();
        _setStrength(1);   // without fading in
    } else {
        title.show();
        mDiggingHand.playerArrived();
    }
    _followCamera();
}

void HeadsUpDisplay::update(float dt) {
    if (!Tessaro::ScreenManager::isTransitionActive()) {   // a transition would hide title and clock
        title.update(dt);
        clock.update(dt, mStrength);
    }
    ducks.update();
    pickup.update(dt);
    Tessaro::Widget* gift = _findGift();
    _showGift(gift);
    if (!gift)
        mDiggingHand.update(dt);
    if (mIsVisible) {
        mTappingHand.update(dt, gift);
        _fadeIn(dt);
        _offerHint();
        _offerRetry();
        if (!mStage.attempt.isDecided() && !gift)
            _tellNews(dt);
    }
    _placeReason(dt);
    _placeFriendsButton();
    if (mStage.camera.isMoving())
        _followCamera();
}

void HeadsUpDisplay::_fadeIn(float dt) {
    constexpr float kSeconds = 0.2f;
    if (mStrength < 1)
        _setStrength(std::min(mStrength + dt / kSeconds, 1.0f));
}

void HeadsUpDisplay::_setStrength(float strength) {
    mStrength = strength;
    for (int id : {kPauseButton, kRetryButton, kHintButton})
        if (Tessaro::Widget* button = mStage.widgets.getWidget(id))
            button->setOpacity(mStrength);
    ducks.setOpacity(mStrength);
    if (Tessaro::Widget* bar = mStage.widgets.getWidget(kScrollBar)) {   // the bar slides in from the side
        const float away = 0.3f * mStage.widgets.getScreenSize().x * (1 - mStrength);
        bar->setLocalPosition(bar->getAuthoredPosition() + Vector2(away, 0));
    }
}

// Players who restart a level again and again get their first hint as a gift. Returns its button until they
// have tapped it; otherwise null.
Tessaro::Widget* HeadsUpDisplay::_findGift() const {
    const LevelDescription& level = mStage.attempt.level();
    const bool isGift = mIsVisible && mOffersHint && level.type != kDuckRush && !level.isTestPlay() &&
                        mStage.world->fingers().getWorkCount() == 0 &&
                        GameSettings::powerupTutorial().isHintDue();
    return isGift ? mStage.widgets.getWidget(kHintButton) : nullptr;
}

void HeadsUpDisplay::_showGift(Tessaro::Widget* gift) const {
    auto* light = mStage.widgets.getWidget<Spotlight>(kSpotlight);
    if (!light || light->isOn() == (gift != nullptr))
        return;
    if (gift)
        light->shineOn({gift, mStage.widgets.getWidget(kHand), mStage.widgets.getWidget(kReason)});
    else
        light->switchOff();
    _showReason(gift ? "VISUAL_HINT_TUTORIAL_DESC" : nullptr);
}

bool HeadsUpDisplay::isExplaining() const {
    const auto* light = mStage.widgets.getWidget<Spotlight>(kSpotlight);
    return light && light->isOn();
}

// Makes the hint button bounce repeatedly if a hint is offered, or if nothing has happened for a while.
void HeadsUpDisplay::_offerHint() const {
    constexpr float kPause = 1.5f, kSeconds = 1;
    Tessaro::Widget* button = mStage.widgets.getWidget(kHintButton);
    const bool isOffered = mOffersHint || mStage.world->friendMood().isWaiting();
    if (!isOffered || !button || mStage.timeline.getActionUnitsForTrack(Stage::kHint) > 0)
        return;
    mStage.timeline.add<Tessaro::Action_Delay>(Stage::kHint, kPause);
    mStage.timeline.add<Tessaro::Action_NodeScaleByCurve>(
        Stage::kHint, *button,
        Tessaro::CurveManager::getManager()->getCurve("/Fluvo/Curves/one_to_one_bounce_fade.xml"), 1.0f,
        kSeconds);
}

// Makes the retry button swell, and its arrow swing, while nothing happens and the level may not be winnable
// any more, or while fluid runs out of a hole that the player has dug.
void HeadsUpDisplay::_offerRetry() const {
    constexpr float kSeconds = 1.2f, kPause = 1;
    constexpr float kSwings = 3, kWidest = 0.5f;   // kWidest: radians
    constexpr float kGrowth = 0.25f;
    Tessaro::Widget* button = mStage.widgets.getWidget(kRetryButton);
    Tessaro::Widget* sign = mStage.widgets.getWidget(kRetrySign);
    const FriendMood& mood = mStage.world->friendMood();
    const bool isStuck = mood.isWorried() || (mood.isWaiting() && mStage.world->outlook().isLeakDug());
    if (!button || !sign || mStage.isInputLocked || !isStuck ||
        mStage.timeline.getActionUnitsForTrack(Stage::kRetry) > 0)
        return;
    mStage.timeline.add<Tessaro::Action_Tween>(Stage::kRetry, kSeconds, [button, sign](float t) {
        sign->setLocalAngle(kWidest * (1 - t) * std::sin(t * kSwings * 2 * Tessaro::kPi));
        const float size = 1 + kGrowth * std::sin(t * Tessaro::kPi);
        button->setLocalScale(Vector2(size, size));
    });
    mStage.timeline.add<Tessaro::Action_Delay>(Stage::kRetry, kPause);
}

void HeadsUpDisplay::setVisible(bool visible) {
    if (!visible)
        mStrength = 0;
    mIsVisible = visible;
    mStage.setVisible({kPauseButton, kRetryButton}, visible);
    mStage.setVisible({kHintButton}, visible && mHasHint);
    mStage.setVisible({kScrollBar}, visible && !mStage.options.isWatched && mStage.camera.canScroll() &&
                                        mStage.world->getStart().type != kDuckRush);
    ducks.setVisible(visible);
    pickup.setVisible(visible);
}

void HeadsUpDisplay::attemptEnded(bool isWon) {
    if (!isWon && !clock.hasRunOut())
        clock.hide();   // the reason for the loss takes its place
    _showReason(isWon ? nullptr : findLossReason(*mStage.world));
    if (mStage.attempt.level().isTestPlay())   // the buttons stay, for another try
        return;
    mStage.setVisible({kPauseButton, kRetryButton, kHintButton, kScrollBar}, false);
    if (mStage.attempt.getCollectible() < 0)
        pickup.setVisible(false);
}

void HeadsUpDisplay::duckWasLost(Mishap mishap) {
    constexpr float kSeconds = 3;
    mNews = describeMishap(mishap);
    mNewsTime = kSeconds;
}

// Returns what to tell the player while the level goes on: how a duck was lost, or what goes wrong.
const char* HeadsUpDisplay::_findNews() const {
    if (mNewsTime > 0)
        return mNews;
    return mStage.world->friendMood().isWorried() ? findWorry(*mStage.world) : findRemark(*mStage.world);
}

// What is true for less than a second isn't shown, because nobody could read it.
void HeadsUpDisplay::_tellNews(float dt) {
    constexpr float kSeconds = 1;
    mNewsTime -= dt;
    const char* news = _findNews();
    mSteadyFor = news == mNextNews ? mSteadyFor + dt : 0;
    mNextNews = news;
    if (mNewsTime > 0 || mSteadyFor >= kSeconds)
        _showReason(news);
}

// Shows a text, or none if `words` is null. While there are buttons, it has to fit between them.
void HeadsUpDisplay::_showReason(const char* words) const {
    constexpr float kBetweenButtons = 0.86f;   // scale
    auto* reason = mStage.widgets.getWidget<Tessaro::Widget_Label>(kReason);
    if (!reason)
        return;
    const bool hasButtons = !mStage.attempt.isDecided() || mStage.attempt.level().isTestPlay();
    const float size = hasButtons ? kBetweenButtons : 1;
    reason->setLocalScale(Vector2(size, size));
    if (words)
        reason->setText(Tessaro::TextManager::getString(words));
    reason->setVisible(words != nullptr);
}

// Places the text about a loss below the clock, and moves it down while a notice, the number of a hint's
// stroke or the hand at the hint's button is there.
void HeadsUpDisplay::_placeReason(float dt) {
    constexpr int kPlaceBelowClock = 251, kHintCount = 214;
    constexpr float kSeconds = 0.3f, kBelowNotice = 0.24f;   // kBelowNotice: fraction of the screen's height
    Tessaro::Widget* reason = mStage.widgets.getWidget(kReason);
    const Tessaro::Widget* place = clock.isVisible() ? mStage.widgets.getWidget(kPlaceBelowClock) : reason;
    if (!reason || !place || !reason->isVisible())
        return;
    const Tessaro::Widget* count = mStage.widgets.getWidget(kHintCount);
    const bool isHidden = NotificationSingleton::getInstancePtr()->isShown() ||
                          (count && count->isVisible()) || (clock.isVisible() && isExplaining());
    mWayDown = std::clamp(mWayDown + (isHidden ? dt : -dt) / kSeconds, 0.0f, 1.0f);
    const Vector2 home = place->getAuthoredPosition();
    reason->setLocalPosition(lerp(home, {home.x, kBelowNotice * mStage.widgets.getScreenSize().y}, mWayDown));
}

void HeadsUpDisplay::_placeFriendsButton() const {
    Tessaro::Widget* button = mStage.widgets.getWidget(kFriend);
    if (!button)
        return;
    button->setVisible(mStage.world->getFriend() != nullptr);   // without a friend, fingers can dig there
    button->setLocalPosition(mStage.camera.camera().worldToScreen(mStage.world->getFocus()));
}

void HeadsUpDisplay::_followCamera() const {
    if (auto* bar = mStage.widgets.getWidget<Tessaro::Widget_Slider>(kScrollBar))
        bar->setValue(mStage.camera.getScroll());
}

}
