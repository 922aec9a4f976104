#pragma once

#include "game/screens/popups/NoticePopup.h"

namespace Fluvo {

// Shows the thing "CollectibleID" with a large picture, its name and description. If the player hasn't found
// it yet, the popup shows its outline and the number of the level that hides it.
class Screen_CollectiblePopup : public NoticePopup {
public:
    Screen_CollectiblePopup();

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;

protected:
    void buttonPressed(int id) override;

private:
    int mThing = -1;
};

}
