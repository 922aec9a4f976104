#pragma once

#include "game/play/DiggingHand.h"
#include "game/play/DuckRow.h"
#include "game/play/ExpertClock.h"
#include "game/play/PickupFlight.h"
#include "game/play/TitleCard.h"

namespace Fluvo {

// What lies in front of the level: its buttons, its ducks, the title it begins with.
class HeadsUpDisplay {
public:
    enum Widgets {
        kPauseButton = 200,
        kRetryButton = 210,
        kHintButton = 212,
        kDigArea = 220,
        kScrollBar = 230,
        kFriend = 240,
        kReason = 250,
    };

    explicit HeadsUpDisplay(Stage& stage)
        : title(stage), ducks(stage), clock(stage), pickup(stage), hand(stage), mStage(stage) {}

    void layoutLoaded();
    void worldBuilt(bool withEntrance);   // of the clock
    void levelStarted(bool isRetry);
    void update(float dt);

    void setVisible(bool visible);
    bool isVisible() const { return mIsVisible; }
    void duckWasLost(bool byBang);   // tells it for a moment
    void attemptEnded(bool isWon);   // only its ducks are left, and why it was lost
    // Whether the level has one, and whether its button asks to be tapped.
    void setHint(bool exists, bool isOffered) {
        mHasHint = exists;
        mOffersHint = exists && isOffered;
    }

    TitleCard title;
    DuckRow ducks;
    ExpertClock clock;
    PickupFlight pickup;
    DiggingHand hand;

private:
    void _fadeIn(float dt);
    void _setStrength(float strength);
    bool _hasRoomForNews() const;
    void _showReason(const char* words) const;
    void _placeReason(float dt);
    void _placeFriendsButton() const;
    void _followCamera() const;
    void _offerHint() const;
    void _offerRetry() const;

    Stage& mStage;
    bool mIsVisible = false;
    float mStrength = 0;   // with which it is seen
    bool mHasHint = false;
    bool mOffersHint = false;
    const char* mNews = nullptr;   // key of a text that takes the reason's place
    float mNewsTime = 0;           // seconds that it stays
    float mWayDown = 0;            // of the reason, out of a notice's way: 0 to 1
};

}
