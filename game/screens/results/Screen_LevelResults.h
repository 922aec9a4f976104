#pragma once

#include "engine/actions/NamedActionPlayer.h"
#include "engine/core/Message.h"
#include "game/data/Kinds.h"
#include "game/data/LevelChoice.h"
#include "game/flow/LevelLaunch.h"
#include "game/screens/results/FriendsPanel.h"
#include "game/screens/results/ResultButtons.h"
#include "game/ui/PopupFrame.h"
#include "game/ui/ScreenArguments.h"
#include "game/ui/WidgetScreen.h"

#include <vector>

namespace Tessaro {
class SkeletonActor;
}

namespace Fluvo {

struct DuckPlaces;

// After a level was won: the friend rejoices, the ducks drop out of a chute one by one, the score turns like
// a water meter. Then it leads on, to the map, to the level again, or to its challenge.
class Screen_LevelResults : public WidgetScreen, public LevelLaunchWatcher, private Tessaro::MessageReceiver {
public:
    Screen_LevelResults();

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void uncovered() override;
    void exit() override;
    void startMusic() override;
    void update(bool isTop, float dt) override;
    void draw(int pass) override;
    void back() override;
    bool handlePushCommand(const PropertyList& properties) override;   // a script has come to its end
    void levelLaunched() override { mIsLeaving = true; }

private:
    void _showFriends();
    void _showRoom();
    void _showButtons();
    bool _hasStamp() const;
    Tessaro::SharedPtr<Tessaro::Texture> _findDareSign() const;
    const DuckPlaces& _placesOfDucks() const;
    float _secondsToLastDuck() const;
    void _dropDucks();
    void _showCard();   // of the strange duck, when it was one
    void _countScore();
    void _tick(float dt);
    void _queueFoundThing();
    void _queueNewPlace();
    bool _hasMoreToShow() const;
    void _tellNews();
    void _offerAds() const;
    void _leave(const char* way);
    void _playAgain();
    bool _showOutro();   // false when there is nothing to see
    void _openChallenge();

    void buttonPressed(int id) override;
    bool messageRx(Tessaro::Message& message) override;

    LevelChoice mLevel;
    int mDucks = 0;
    int mScore = 0;
    LevelType mLevelType = kNormalLevel;
    int mGuest = 0;   // the kind of the strange duck
    Character mFriend = kGubbo;
    Character mDuckKind = kGubbo;   // of another friend, when they were swapped
    int mFoundThing = -1;           // a collectible
    std::vector<News> mNews;

    PopupFrame mTowel{mWidgets};
    ResultButtons mButtons{mWidgets};
    FriendsPanel mFriends{mWidgets, mTimeline};
    Tessaro::SharedPtr<Tessaro::SkeletonActor> mActor;
    float mSecondsToButtons = 0;   // the ducks come first
    float mSecondsToTick = 0;      // while the points are counted
    bool mIsLeaving = false;       // one way was chosen, and no other counts
};

}
