#pragma once

#include "engine/core/SharedPtr.h"
#include "engine/core/Vector2.h"
#include "game/data/Kinds.h"

#include <vector>

namespace Tessaro {
class SkeletonActor;
class SpriteBatch;
class Texture;
}

namespace Fluvo {

struct Stage;

// The end of a duck rush: the friend's bath below the level, or Ferra's hut above it. It fills while the
// ducks are counted, and the friend enjoys it.
class RushBath {
public:
    explicit RushBath(Stage& stage) : mStage(stage) {}
    ~RushBath();

    void levelStarted(bool isRush);   // loads the pictures and the friend
    void open();                      // call it when the run is won
    bool isOpen() const { return mIsOpen; }
    Tessaro::Vector2 getView() const;   // centre of a view that shows the bath and the end of the level
    void update(float dt);
    void draw(Tessaro::SpriteBatch& batch) const;   // in world coordinates

private:
    bool _isAbove() const;
    Tessaro::Vector2 _place(float x, float y) const;   // world position of a pixel of the room's picture
    void _draw(Tessaro::SpriteBatch& batch, int picture, Tessaro::Vector2 centre, Tessaro::Vector2 size,
               float opacity = 1) const;
    void _drawGround(Tessaro::SpriteBatch& batch) const;
    void _drawPipe(Tessaro::SpriteBatch& batch, float from, float to) const;
    void _drawTub(Tessaro::SpriteBatch& batch) const;
    void _drawHut(Tessaro::SpriteBatch& batch) const;

    Stage& mStage;
    std::vector<Tessaro::SharedPtr<Tessaro::Texture>> mPictures;
    Tessaro::SharedPtr<Tessaro::SkeletonActor> mActor;
    bool mIsOpen = false;
    Character mWho = kGubbo;
    float mPipe = 0;   // pixels from the left side of the picture
    float mTime = 0;   // seconds since it was opened
};

}
