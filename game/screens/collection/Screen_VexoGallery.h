#pragma once

#include "game/screens/collection/ShelvesScreen.h"

namespace Fluvo {

// The dresser in the second story. It shows the agents whom Vexo has turned evil. An agent's picture becomes
// the evil one after the player has closed its card for the first time.
class Screen_VexoGallery : public ShelvesScreen {
public:
    Screen_VexoGallery();

    void enter() override;
    void update(bool isTop, float dt) override;

protected:
    void itemPressed(int tab, ShelfItem& agent, Widget& niche) override;

private:
    bool messageRx(Tessaro::Message& message) override;

    Widget* mTurning = nullptr;   // niche of the agent whose picture is about to change
    std::string mFace;            // path of the evil picture
    float mSecondsToTurn = 0;
};

}
