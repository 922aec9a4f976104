#pragma once

#include "game/screens/collection/ShelvesScreen.h"

namespace Fluvo {

// What stands in the dresser of the second story: everybody whom Vexo has turned. Whose card was read shows
// his new face.
class Screen_VexoGallery : public ShelvesScreen {
public:
    Screen_VexoGallery();

    void enter() override;
    void update(bool isTop, float dt) override;

protected:
    void itemPressed(int tab, ShelfItem& agent, Widget& niche) override;

private:
    bool messageRx(Tessaro::Message& message) override;

    Widget* mTurning = nullptr;   // whose card was new
    std::string mFace;            // that he gets
    float mSecondsToTurn = 0;
};

}
