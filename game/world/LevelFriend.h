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

// Who waits for the fluid, and the room in which he lives.
class LevelFriend {
public:
    // Of the pictures of his room, in pixels: further in, the frame is clear and the interior opaque.
    static constexpr int kRim = 30;

    // `room` is its middle. He stands so far to the right of that.
    LevelFriend(Character who, Vector2 room, float aside, std::string location);
    ~LevelFriend();
    LevelFriend(const LevelFriend&) = delete;
    LevelFriend& operator=(const LevelFriend&) = delete;

    void setMainCharacter(Character who);   // another one moves in
    Character who() const { return mWho; }
    Vector2 getPlace() const { return mPlace; }
    const SharedPtr<Tessaro::SkeletonActor>& getActor() const { return mActor; }

    // What pours over him.
    Vector2 getShowerPlace() const;
    Vector2 getCrown() const;   // where the shower meets his head
    static const char* getShowerDefinition(Character who);

    // Grumbo alone eats, when he has won.
    Vector2 getFoodPlace() const { return mPlace + Vector2(1.2f, -9); }
    static std::string chooseFood();   // the definition of a dish, by chance
    void setFood(InteractiveObject* food) { mFood = food; }

    void play(const std::string& group);   // and then he waits again
    bool isIdle() const;
    void hearSteam();   // Ferra's organ sounds with it
    void update(float dt);

    void drawRoom(Tessaro::SpriteBatch& batch) const;
    void drawShapeOfRoom(Tessaro::SpriteBatch& batch) const;   // which is all that counts for its depth
    void drawActor(Tessaro::SpriteBatch& batch) const;
    void drawFrame(Tessaro::SpriteBatch& batch) const;   // over the edge of the soil
    void drawNotes(Tessaro::SpriteBatch& batch) const;

private:
    struct Home;
    static const Home kHomes[kCharacterCount];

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
    float mBiteIn = 0;   // seconds; 0: he doesn't eat
};

}
