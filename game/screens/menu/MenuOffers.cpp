/*
 * Keeps track of one video offer, draws attention to it in the menu, and handles a level that
 * comes as its reward. Everything runs on messages: menuReady() asks for offers, messageRx()
 * stores the tile of the first suitable one in mOffer, and update() keeps sending its position and
 * size. When a reward comes, the offer is dropped and a new search begins. An offered level goes
 * through a question first; if the player accepts, update() starts it, unless the reward popup is
 * open.
 */
#include "game/screens/menu/MenuOffers.h"

#include "engine/files/TextManager.h"
#include "engine/scene/Curve.h"
#include "engine/scene/CurveManager.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/WidgetManager.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/data/advertising/VideoReward.h"
#include "game/data/rewards/Rewards.h"
#include "game/flow/LevelLaunch.h"
#include "game/flow/Navigation.h"

#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr int kParcel = 303;
constexpr int kOffers = 4;
constexpr float kHopSeconds = 1, kPause = 3;   // kPause: seconds from the start of one hop to the next

// Players who decline a level aren't asked again until they have seen the menu this many times.
constexpr int kCoolDown = 4;
// Shared by all MenuOffers objects, so the count survives when the menu is built anew. It goes
// from 4 to 0 over four calls of menuReady().
int sCoolDown = 0;

void send(int message, const PropertyList& properties = {}) {
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, message, properties);
}

void log(const char* action, const Property& message) {
    FluvoGame::getInstancePtr()->logEvent(
        "game_action", {{"context", "burstly reward"}, {"action", action}, {"message", message}});
}

}

void MenuOffers::menuReady() {
    if (sCoolDown > 0)
        --sCoolDown;
    mHop = CurveManager::getManager()->getCurve("/Fluvo/Curves/one_to_one_bounce_fade.xml");
    // Comes before the search, so that an offer found in reply is shown at once.
    setShown(true);
    send(Messages::kFindOffers);
}

void MenuOffers::setShown(bool isShown) {
    // The new state is stored even without an offer, because messageRx() checks it when one is
    // found later. Hiding keeps mOffer, so the same parcel can return.
    if (std::exchange(mIsShown, isShown) == isShown || mOffer < 0)
        return;
    if (isShown)
        _show();
    else
        send(Messages::kHideOffer, {{"tile", mOffer}});
}

// Sends nothing if the layout has no parcel widget. A size of 1 means the widget's own scaled
// size.
void MenuOffers::_place(int message, float size) const {
    if (const Widget* parcel = mWidgets.getWidget(kParcel))
        send(message, {{"tile", mOffer},
                       {"pos", parcel->getWorldPosition2D()},
                       {"size", parcel->getScaledSize() * size}});
}

void MenuOffers::_show() {
    _place(Messages::kPlaceOffer, 1);
    _place(Messages::kShowOffer, 1);
    log("main_btn_displayed", mOffer);
}

void MenuOffers::update(float dt) {
    // Checked before the visibility test, so an accepted level starts even if the menu is hidden.
    // The flag is cleared first, so that it starts only once.
    if (mIsLevelDue && mLevel) {
        mIsLevelDue = false;
        GameSettings::playLevel(*mLevel);
        return;
    }
    if (!mIsShown || mOffer < 0)
        return;
    mSeconds += dt;
    if (mSeconds > kPause)
        mSeconds = 0;
    // The curve runs for the first of every three seconds. A value of 0 gives a size of 0.85, 0.5
    // gives 0.925 and 1 gives full size. Without a curve the parcel keeps its full size.
    _place(Messages::kPlaceOffer,
           mHop && mSeconds < kHopSeconds ? 0.85f + 0.15f * mHop->evaluate(mSeconds) : 1);
}

// Removes the parcel that was opened, and asks for other offers.
void MenuOffers::_forget() {
    // Cleared before the search, since messageRx() turns down new offers while mOffer is 0 or
    // more. All four tiles are hidden before the first is searched again.
    mOffer = -1;
    for (int message : {Messages::kHideOffer, Messages::kFindOffer})
        for (int i = 0; i < kOffers; ++i)
            send(message, {{"tile", i}});
}

void MenuOffers::_offerLevel(const PropertyList& properties) {
    const bool isAwaited = ScreenManager::getScreenWithName(kScreenRewardProcessingPopup) != nullptr;
    // Refuses a level while a question is open, during the cool-down, or when neither the menu nor
    // the reward popup is there to receive it.
    if (mIsAsking || sCoolDown > 0 || (!mIsShown && !isAwaited))
        return;
    mIsAsking = true;
    mLevel = LevelChoice::of(properties);
    ScreenSettings::goDialogue({.id = Messages::kGiftQuestion,
                                .type = Dialogue::kYesOrNo,
                                .heading = TextManager::getString("REWARD_LEVEL_AVAIL_HEADING"),
                                .words = TextManager::getString("REWARD_LEVEL_AVAIL_DESC")});
    log("main_offer_lvl_available", mLevel->id);
    // Sent before the player answers, so declining the level doesn't cost the rest of the pack.
    // Gift 0 is reported as "currencypack1".
    send(Messages::kPackGranted, {{"currency", "currencypack" + std::to_string(mLevel->gift + 1)}});
    GameSettings::processRewardPack(mLevel->gift, true);   // adds the other things in the pack
}

void MenuOffers::_levelAnswered(bool isAccepted) {
    // Ignores an answer when no question is pending. Past this point mLevel is set, because
    // _offerLevel() fills it whenever it sets mIsAsking.
    if (!std::exchange(mIsAsking, false))
        return;
    log(isAccepted ? "main_offer_lvl_played" : "main_offer_lvl_cancelled", mLevel->id);
    if (isAccepted) {
        // If the popup that waits for the reward is open, it starts the level itself.
        mIsLevelDue = !ScreenManager::getScreenWithName(kScreenRewardProcessingPopup);
    } else {
        sCoolDown = kCoolDown;
        mLevel.reset();
    }
}

bool MenuOffers::messageRx(Message& message) {
    const PropertyList& properties = message.properties;
    const int offer = properties.getInt("tile", -1);
    const bool isAnswer = properties.getInt("ID", -1) == Messages::kGiftQuestion;
    switch (message.id) {
    case Messages::kOfferFound:
        // Keeps the offer it already has. During the cool-down, tiles whose pack holds a level are
        // skipped, while other packs are still accepted.
        if (!properties.getBool("hasAd") || mOffer >= 0 ||
            (sCoolDown > 0 && GameSettings::hasRewardPackLevel(offer)))
            break;
        mOffer = offer;
        if (mIsShown)
            _show();
        break;
    case Messages::kOfferTapped:
        log("main_btn_clicked", offer);
        if (GameSettings::hasRewardPackLevel(offer))
            ScreenSettings::goRewardProcessingPopup();
        break;
    case Messages::kRewardComes:
        _forget();
        break;
    case Messages::kOffersChanged:
        for (int i = 0; i < kOffers; ++i)
            send(Messages::kFindOffer, {{"tile", i}});
        break;
    case Messages::kLevelOffered:
        _offerLevel(properties);
        break;
    case Messages::kYes:
    case Messages::kNo:
    case Messages::kLater:
        // Other dialogues send the same answers, so the ID must match. kLater counts as a no and
        // starts the cool-down.
        if (isAnswer)
            _levelAnswered(message.id == Messages::kYes);
        break;
    }
    return false;
}

}
