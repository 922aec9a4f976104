#pragma once

#include "game/objects/SoftBody.h"
#include "game/objects/Spout.h"

namespace Fluvo {

// A balloon that holds fluid. It grows on a spout until it is full or the player taps it. It pops when it is
// tapped again, when it touches ooze or anything hot or sharp, and when it is stretched too far.
class FluidBalloon : public SoftBody, public SpoutSink {
public:
    enum PopReason { Tapped, Stretched, Ooze, Blast, Coal, Icicle };
    struct Content {
        FluidType kind;
        float dryness;
    };

    FluidBalloon(Vector2 position, Vector2 scale, float angle = 0);
    ~FluidBalloon() override;

    void loadProperties(const PropertyList& properties) override;
    void update(float dt) override;
    void draw(Tessaro::SpriteBatch& batch, int layer) override;
    void drawLayer(Tessaro::SpriteBatch& batch, int layer) override;
    bool handleParticle(FluidSimulation& fluid, int particle, int shape) override;
    void touchDown(Vector2) override { mPressTime = 0; }
    void touchMoved(Vector2, Vector2) override {}
    void touchUp(Vector2 position) override;
    // A finger that leaves the balloon digs beside it, and doesn't tap it.
    void touchLeft(Vector2) override { mPressTime = -1; }
    float getTouchRadius() const override;
    void objectRemoved(InteractiveObject& other) override;
    void connect(InteractiveObject& spout) override { attachToSpout(dynamic_cast<Spout*>(&spout)); }
    void blasted(bool isHit) override;
    void addProspects(Prospects& prospects) const override;
    void take(FluidType kind) override { addContents(kind, 1, 0); }

    void attachToSpout(Spout* spout);   // null: detaches it
    void addContents(FluidType kind, int count, float dryness);
    void pop(PopReason reason);   // the level then releases the contents and adds the effects
    void releaseContents(FluidSimulation& fluid);

    const std::vector<Content>& getContents() const { return mContents; }
    int countOfKind(FluidType kind) const;
    float getFillFraction() const;   // 0 to 1
    Vector2 getMouth() const;        // in the world

protected:
    void definitionLoaded() override;
    // Keeps the light in its picture at the top.
    float pictureTurn() const override { return getWorldAngle(); }
    bool isHeld() const override { return mSpout != nullptr; }

private:
    void _hang();
    std::vector<Vector2> _findRoom(std::size_t drops) const;
    void _fitSize();
    void _placeMouth();
    void _drawNeck(Tessaro::SpriteBatch& batch) const;
    Sprite* _mouth() const { return mSprites[mMouthSprite]; }

    std::vector<Content> mContents;
    int mMinimum = 15;   // with up to this many drops, it has its smallest size
    int mMaximum = 50;
    int mMaximumSteam = 50;
    float mSteamLift = 1.5f;   // how much steam can reduce mGravityScale
    float mDryness = 0;
    Vector2 mMinimumScale = {2.35f, 2.35f};
    Vector2 mMaximumScale = {4, 4};
    Spout* mSpout = nullptr;
    std::size_t mMouthCorner = 0;   // the corner that the spout holds
    int mMouthSprite = 1;
    Vector2 mMouthScale = {1, 1};
    float mMouthAngle = 0;
    float mAttachedMouthScale = 2;
    float mPopStretch = 0.5f;   // how far a corner may be pulled from its place, as a fraction of mReach
    float mPopStretchMinimum = 0.5f;
    float mPopStretchMaximum = 0.5f;
    int mPopCorners = 4;     // it pops when this many corners are pulled too far
    float mReach = 1;        // from the middle to the mouth
    float mOwnGravity = 1;   // mGravityScale without steam
    int mPoisonSprite = 1;
    int mSteamSprite = 2;
    int mMudSprite = 4;
    int mWaterSprite = -1;   // -1: water isn't drawn
    float mPressTime = -1;   // -1: no finger
};

}
