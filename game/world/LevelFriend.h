#pragma once

#include "engine/core/Lifetime.h"
#include "engine/core/SharedPtr.h"
#include "engine/core/Vector2.h"
#include "game/data/Kinds.h"

#include <memory>
#include <string>

namespace Tessaro {
class ParticleEmitter;
class SkeletonActor;
class SpriteBatch;
class Texture;
}

namespace Fluvo {

class InteractiveObject;

using Tessaro::SharedPtr;
using Tessaro::Vector2;

// The friend who waits for the fluid, and the friend's room.
class LevelFriend {
public:
    // Width of the rim of the room's pictures, in pixels. Inside it, the frame is transparent and the
    // interior opaque.
    static constexpr int kRim = 30;

    // `room` is the middle of the room. The friend stands `aside` units to the right of it.
    LevelFriend(Character who, Vector2 room, float aside, std::string location);
    ~LevelFriend();
    LevelFriend(const LevelFriend&) = delete;
    LevelFriend& operator=(const LevelFriend&) = delete;

    void setMainCharacter(Character who);   // another friend moves in
    Character who() const { return mWho; }
    Vector2 getPlace() const { return mPlace; }
    Vector2 getCeiling() const;   // the upper edge of the room, in its middle
    const SharedPtr<Tessaro::SkeletonActor>& getActor() const { return mActor; }

    Vector2 getShowerPlace() const;
    Vector2 getCrown() const;   // the top of the friend's head, where the shower hits it
    static const char* getShowerDefinition(Character who);

    // Only Grumbo eats, after a win.
    Vector2 getFoodPlace() const { return mPlace + Vector2(1.2f, -9); }
    static std::string chooseFood();   // path of a random dish's definition
    void setFood(InteractiveObject* food) { mFood = food; }

    void play(const std::string& group);   // after a short animation, the friend waits again
    void tap();
    void setWorried(bool isWorried);   // a worried friend doesn't smile while waiting
    bool isIdle() const;
    void playOrgan();   // only Ferra has an organ
    void update(float dt);

    void drawRoom(Tessaro::SpriteBatch& batch) const;
    void drawShapeOfRoom(Tessaro::SpriteBatch& batch) const;   // like drawRoom(), for the depth buffer only
    void drawActor(Tessaro::SpriteBatch& batch) const;
    void drawFrame(Tessaro::SpriteBatch& batch) const;   // over the edge of the soil
    void drawNotes(Tessaro::SpriteBatch& batch) const;

private:
    struct Home;
    static const Home kHomes[kCharacterCount];

    void _wait();
    void _rest();
    void _drawRim(Tessaro::SpriteBatch& batch, const SharedPtr<Tessaro::Texture>& picture) const;

    Character mWho;
    Vector2 mPlace;
    Vector2 mRoom;
    std::string mLocation;
    SharedPtr<Tessaro::SkeletonActor> mActor;
    SharedPtr<Tessaro::Texture> mInterior;
    SharedPtr<Tessaro::Texture> mFrame;
    SharedPtr<Tessaro::Texture> mShadow;
    std::unique_ptr<Tessaro::ParticleEmitter> mNotes;
    Tessaro::LivePtr<InteractiveObject> mFood;
    float mBiteIn = 0;   // seconds until the food is eaten; 0: nothing is eaten
    bool mIsWorried = false;
};

}
