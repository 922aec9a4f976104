#pragma once

#include "game/objects/Mishap.h"
#include "game/play/DiggingHand.h"
#include "game/play/DuckRow.h"
#include "game/play/ExpertClock.h"
#include "game/play/PickupFlight.h"
#include "game/play/TappingHand.h"
#include "game/play/TitleCard.h"

namespace Fluvo {

// Everything in front of the level: its buttons, ducks, clock and title.
class HeadsUpDisplay {
public:
    enum Widgets {
        kPauseButton = 200,
        kRetryButton = 210,
        kRetrySign = 211,
        kHintButton = 212,
        kDigArea = 220,
        kScrollBar = 230,
        kFriend = 240,
        kReason = 250,
        kHand = 291,   // shows players what fingers can do
        kSpotlight = 302,
    };

    explicit HeadsUpDisplay(Stage& stage)
        : title(stage), ducks(stage), clock(stage), pickup(stage), mDiggingHand(stage), mTappingHand(stage),
          mStage(stage) {}

    void layoutLoaded();
    void worldBuilt(bool withEntrance);   // true: the clock flies to its place
    void levelStarted(bool isRetry);
    void update(float dt);

    void setVisible(bool visible);
    bool isVisible() const { return mIsVisible; }
    void duckWasLost(Mishap mishap);   // shows a text about it for a few seconds
    void attemptEnded(bool isWon);     // hides most widgets, and shows why the level was lost
    bool isExplaining() const;         // only the hint's button can be touched
    // `exists`: the level has a hint. `isOffered`: its button bounces.
    void setHint(bool exists, bool isOffered) {
        mHasHint = exists;
        mOffersHint = exists && isOffered;
    }

    TitleCard title;
    DuckRow ducks;
    ExpertClock clock;
    PickupFlight pickup;

private:
    void _fadeIn(float dt);
    void _setStrength(float strength);
    const char* _findNews() const;
    void _tellNews(float dt);
    void _showReason(const char* words) const;
    void _placeReason(float dt);
    void _placeFriendsButton() const;
    void _followCamera() const;
    Tessaro::Widget* _findGift() const;
    void _showGift(Tessaro::Widget* gift) const;
    void _offerHint() const;
    void _offerRetry() const;

    DiggingHand mDiggingHand;
    TappingHand mTappingHand;
    Stage& mStage;
    bool mIsVisible = false;
    float mStrength = 0;   // opacity
    bool mHasHint = false;
    bool mOffersHint = false;
    const char* mNews = nullptr;       // key of the text about the last duck that was lost; null: none
    float mNewsTime = 0;               // seconds until the text disappears
    const char* mNextNews = nullptr;   // shown once it has been true for long enough
    float mSteadyFor = 0;              // seconds for which there has been no other news
    float mWayDown = 0;   // how far the text about a loss has moved down to make room for a notice, 0 to 1
};

}
