#pragma once

#include "game/screens/settings/SettingsPage.h"

#include <string>

namespace Fluvo {

// A keypad that opens the first levels of a location, or wins them, or lets gifts of friends arrive.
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
    std::string mLocation;   // its number; none: the first
    bool mSendsGifts = false;
};

}
