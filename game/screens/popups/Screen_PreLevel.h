#pragma once

#include "engine/core/Message.h"
#include "game/data/levels/LevelDescription.h"
#include "game/ui/ResizablePopupScreen.h"
#include "game/ui/ScreenArguments.h"

#include <array>
#include <string>

namespace Fluvo {

// Lets the player choose power-ups before a level. If there is a new one, it is explained, and the player
// gets one to try. Others that were never explained are presents: a tap opens one, and takes along what was
// in it. When the player has none left of a kind, they may get one for watching a video.
class Screen_PreLevel : public ResizablePopupScreen, private Tessaro::MessageReceiver {
public:
    explicit Screen_PreLevel(int screenId)
        : ResizablePopupScreen(screenId), MessageReceiver(Tessaro::kGameMessages | Tessaro::kGateMessages) {}

    void loadPropertyList(const PropertyList& properties) override {
        const auto offer = fromProperties<PowerupOffer>(properties);
        mLevel = LevelDescription::of(offer.level);
        mIsRetry = offer.isRetry;
        mIsPaid = offer.isPaid;
    }
    void enter() override;
    void back() override;

protected:
    void tappedBeside() override {}   // leaving would cost the level's energy
    void buttonPressed(int id) override;
    void onAnimationFinished(bool opened, bool closed) override;

private:
    void _showSlot(int powerup);
    void _showWords(int powerup);
    void _showHeading();
    void _showSlots();
    void _showEnergy();
    void _lightUp(int powerup);   // everything else is dark until the player taps it
    void _toggle(int powerup);
    bool _isPresent(int powerup) const;
    std::string _whyLocked(int powerup) const;
    int _findAsking() const;
    bool _isFilmOffered(int powerup) const;
    void _play();
    void _countUp();
    bool messageRx(Tessaro::Message& message) override;

    LevelDescription mLevel;
    bool mIsRetry = false;   // the player starts the same level again
    bool mIsPaid = false;
    bool mHasFilms = false;
    int mWatchedFor = kNoPowerup;
    int mNew = kNoPowerup;   // the power-up that must be tried first
    std::array<bool, kPowerupTypeCount> mTaken = {};
};

}
