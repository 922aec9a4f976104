#pragma once

#include "engine/core/Message.h"
#include "game/data/LevelDescription.h"
#include "game/ui/ResizablePopupScreen.h"
#include "game/ui/ScreenArguments.h"

#include <array>

namespace Fluvo {

// Before a level: which power-ups the player takes along. What is new is explained, and comes with one to
// try. What he has run out of he may get for a film.
class Screen_PreLevel : public ResizablePopupScreen, private Tessaro::MessageReceiver {
public:
    explicit Screen_PreLevel(int screenId)
        : ResizablePopupScreen(screenId), MessageReceiver(Tessaro::kGameMessages | Tessaro::kGateMessages) {}

    void loadPropertyList(const PropertyList& properties) override {
        const auto offer = fromProperties<PowerupOffer>(properties);
        mLevel = LevelDescription::of(offer.level);
        mIsRetry = offer.isRetry;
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
    void _toggle(int powerup);
    bool _isFilmOffered(int powerup) const;
    void _play();
    void _countUp();
    bool messageRx(Tessaro::Message& message) override;

    LevelDescription mLevel;
    bool mIsRetry = false;   // it was lost before
    bool mHasFilms = false;
    int mWatchedFor = kNoPowerup;
    int mNew = kNoPowerup;   // to be tried first
    std::array<bool, kPowerupTypeCount> mTaken = {};
};

}
