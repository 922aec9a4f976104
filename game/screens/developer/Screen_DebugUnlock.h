#pragma once

#include "game/screens/settings/SettingsPage.h"

#include <string>

namespace Fluvo {

// A keypad for developers. They enter how many levels of a location to unlock or win, or how many gifts to
// send as if from friends.
class Screen_DebugUnlock : public SettingsPage {
public:
    Screen_DebugUnlock();

    void loadPropertyList(const PropertyList& properties) override;
    void update(bool isTop, float dt) override;

protected:
    void prepare() override;
    void buttonPressed(int id) override;

private:
    void _unlock(bool andWin) const;
    void _sendGifts() const;

    std::string mCount;
    std::string mLocation;   // number of the location; empty: 1
    bool mSendsGifts = false;
};

}
