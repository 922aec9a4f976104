#pragma once

#include "engine/core/Message.h"
#include "game/data/levels/LevelInfo.h"
#include "game/ui/ResizablePopupScreen.h"
#include "game/ui/ScreenArguments.h"

#include <map>
#include <string>
#include <vector>

namespace Fluvo {

// Shows a level of the map and its challenges, and starts the one that the player taps. It opens above the
// map or the results.
class Screen_LevelPopup : public ResizablePopupScreen, private Tessaro::MessageReceiver {
public:
    Screen_LevelPopup();

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    bool handlePushCommand(const PropertyList& properties) override;

protected:
    void closeTowel() override;
    void buttonPressed(int id) override;
    void onAnimationFinished(bool opened, bool closed) override;
    bool messageRx(Tessaro::Message& message) override;

private:
    void _findLevels();
    const std::string& _progressOf(const LevelPlacementRecord& level) const;
    float _showLevel(const LevelPlacementRecord& level, float y);
    float _explainEnergy(float y);
    float _showGuest(const LevelPlacementRecord& level, float y);
    float _showChallenge(const LevelPlacementRecord& level, int row, float y);
    float _showRule(const LevelPlacementRecord& level, int row);
    void _showPrice(int cost, int drop);   // ids of the number and its drop
    void _showDucks(const LevelPlacementRecord& level, int firstFull, int step, int slots);
    void _place(int id, float y);
    void _startLevel();

    LevelOffer mOffer;   // the level, and the version in which it is played
    float mPrice = 0;    // in energy
    std::vector<LevelPlacementRecord> mLevels;
    std::map<int, const LevelPlacementRecord*> mLevelOfButton;
    std::string mDuckScript = "ShowDucks";   // lets the ducks of the level in `mOffer` drop into their slots
    const LevelPlacementRecord* mChosen = nullptr;
    bool mIsGuestChosen = false;   // the player has chosen the version with the strange duck
};

}
