#pragma once

#include "engine/render/SpriteBatch.h"
#include "engine/ui/GameScreen.h"

#include <deque>

namespace Fluvo {

// The game's name over a picture; a finger leaves a trace that fades.
class Screen_MainMenu : public Tessaro::GameScreen {
public:
    Screen_MainMenu();

    void enter() override;
    void exit() override {}
    void update(bool isTop, float dt) override;
    void draw(int pass) override;
    void back() override;
    void touchDown(int finger, Tessaro::Vector2 position) override;
    void touchMoved(int finger, Tessaro::Vector2 position, Tessaro::Vector2 previous) override;

private:
    struct Stroke {
        Tessaro::Vector2 from, to;
        float age;
    };

    Tessaro::SpriteBatch mBatch;
    Tessaro::SharedPtr<Tessaro::Texture> mPicture;
    std::deque<Stroke> mTrace;
};

}
