#pragma once

#include "engine/actions/NamedActionPlayer.h"
#include "engine/core/Message.h"
#include "game/data/Kinds.h"
#include "game/data/levels/LevelChoice.h"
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
struct LevelResult;

// Shown after a win, with the level's friend, the ducks that were won, and the score. From here, the player
// goes to the map, plays the level again, or plays its challenge.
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
    // Called when the animation that closes this screen has ended.
    bool handlePushCommand(const PropertyList& properties) override;
    void levelLaunched() override { mIsLeaving = true; }

private:
    void _showFriends();
    void _showRoom();
    void _showButtons();
    bool _hasStamp() const;
    Tessaro::SharedPtr<Tessaro::Texture> _findDareSign() const;
    float _secondsToLastDuck() const;
    void _dropDucks();
    void _showCard();   // the stamp card, after a mystery level
    void _countScore();
    float _pointsPerSecond() const;   // how fast the score rises
    void _tick(float dt);
    bool _hasMoreToShow() const;
    void _tellNews();
    void _offerAds() const;
    void _leave(const char* way);
    void _playAgain();
    bool _showOutro();   // false: there is no film to show
    void _openChallenge();

    void buttonPressed(int id) override;
    bool messageRx(Tessaro::Message& message) override;

    LevelChoice mLevel;
    int mDucks = 0;
    const DuckPlaces* mPlaces;
    bool mAreDucksAsleep = false;
    bool mHasBigDuck = false;   // a big duck was won beside others
    int mScore = 0;
    LevelType mLevelType = kNormalLevel;
    Character mFriend = kGubbo;
    Character mDuckKind = kGubbo;   // whose ducks are shown: mFriend's, unless a challenge swaps them
    std::vector<News> mNews;

    PopupFrame mTowel{mWidgets};
    ResultButtons mButtons{mWidgets};
    FriendsPanel mFriends{mWidgets, mTimeline};
    Tessaro::SharedPtr<Tessaro::SkeletonActor> mActor;
    float mSecondsToButtons = 0;   // until the buttons work, after the ducks have dropped
    float mSecondsToTick = 0;      // until the rising score makes its next sound
    bool mIsLeaving = false;       // a button was pressed, so others are ignored
};

}
