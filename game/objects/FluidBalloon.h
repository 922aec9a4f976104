#pragma once

#include "game/objects/SoftBody.h"
#include "game/objects/Spout.h"

namespace Fluvo {

// Holds fluid. It grows on a spout until it is full or a tap lets it go, and pops at a second tap, at ooze,
// at anything hot or sharp, or when it is stretched too far.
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
    void touchLeft(Vector2) override { mPressTime = -1; }   // that was no tap: it digs the balloon free
    float getTouchRadius() const override;
    void objectRemoved(InteractiveObject& other) override;
    void connect(InteractiveObject& spout) override { attachToSpout(dynamic_cast<Spout*>(&spout)); }
    void blasted(bool isHit) override;
    void addProspects(Prospects& prospects) const override;
    void take(FluidType kind) override { addContents(kind, 1, 0); }

    void attachToSpout(Spout* spout);   // null lets go
    void addContents(FluidType kind, int count, float dryness);
    void pop(PopReason reason);   // the level releases the contents and plays the rest
    void releaseContents(FluidSimulation& fluid);

    const std::vector<Content>& getContents() const { return mContents; }
    int countOfKind(FluidType kind) const;
    float getFillFraction() const;   // 0 to 1
    Vector2 getMouth() const;        // in the world

protected:
    void definitionLoaded() override;
    float pictureTurn() const override { return getWorldAngle(); }   // it is round: its light stays above
    bool isHeld() const override { return mSpout != nullptr; }

private:
    void _hang();
    std::vector<Vector2> _findRoom(std::size_t drops) const;
    void _fitSize();
    void _placeMouth();
    void _drawNeck(Tessaro::SpriteBatch& batch) const;
    Sprite* _mouth() const { return mSprites[mMouthSprite]; }

    std::vector<Content> mContents;
    int mMinimum = 15;   // particles
    int mMaximum = 50;
    int mMaximumSteam = 50;
    float mSteamLift = 1.5f;   // that much of gravity a balloon full of steam loses
    float mDryness = 0;
    Vector2 mMinimumScale = {2.35f, 2.35f};
    Vector2 mMaximumScale = {4, 4};
    Spout* mSpout = nullptr;
    std::size_t mMouthCorner = 0;   // the mass that the spout holds
    int mMouthSprite = 1;
    Vector2 mMouthScale = {1, 1};
    float mMouthAngle = 0;
    float mAttachedMouthScale = 2;
    float mPopStretch = 0.5f;   // a share of the size
    float mPopStretchMinimum = 0.5f;
    float mPopStretchMaximum = 0.5f;
    int mPopCorners = 4;
    float mReach = 1;        // from the middle to the mouth
    float mOwnGravity = 1;   // without steam
    int mPoisonSprite = 1;
    int mSteamSprite = 2;
    int mMudSprite = 4;
    int mWaterSprite = -1;   // none: it looks empty
    float mPressTime = -1;   // -1: no finger
};

}
