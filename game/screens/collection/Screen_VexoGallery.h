#pragma once

#include "game/screens/collection/ShelvesScreen.h"

namespace Fluvo {

// The dresser of the second story, with everyone whom Vexo has turned. Agents show their new face once their
// card has been read.
class Screen_VexoGallery : public ShelvesScreen {
public:
    Screen_VexoGallery();

    void enter() override;
    void update(bool isTop, float dt) override;

protected:
    void itemPressed(int tab, ShelfItem& agent, Widget& niche) override;

private:
    bool messageRx(Tessaro::Message& message) override;

    Widget* mTurning = nullptr;   // niche of the agent whose card was new
    std::string mFace;            // its new picture
    float mSecondsToTurn = 0;
};

}
