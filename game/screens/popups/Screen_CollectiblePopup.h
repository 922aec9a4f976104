#pragma once

#include "game/screens/popups/NoticePopup.h"

namespace Fluvo {

// A large picture of a lost thing, with its name and description.
class Screen_CollectiblePopup : public NoticePopup {
public:
    Screen_CollectiblePopup();

    void loadPropertyList(const PropertyList& properties) override;   // "CollectibleID"
    void enter() override;

protected:
    void buttonPressed(int id) override;

private:
    int mThing = -1;
};

}
