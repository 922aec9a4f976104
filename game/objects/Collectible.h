#pragma once

#include "game/objects/InteractiveObject.h"

namespace Fluvo {

class Soil;

// A lost thing in the soil. Once it is dug free all around it flies to the player.
class Collectible : public InteractiveObject {
public:
    enum State { Buried, Seen, Free };   // none of the soil over it is gone, some, or nearly all

    Collectible(Vector2 position, Vector2 scale, float angle = 0);

    void loadProperties(const PropertyList& properties) override;
    void update(float dt) override;
    void drawOverlay(Tessaro::SpriteBatch& batch) override;   // it glints now and then, through the soil
    bool handleParticle(FluidSimulation&, int, int) override { return false; }   // fluid runs through it
    void touchDown(Vector2) override {}
    void touchMoved(Vector2, Vector2) override {}
    void touchUp(Vector2) override {}

    void lookAround(const Soil& soil);   // whenever somebody has dug
    State getState() const { return mState; }
    int getId() const { return mId; }
    bool isOwned() const { return mIsOwned; }   // from an earlier attempt; it is only a shadow now
    Tessaro::Color getColor() const { return mColor; }

protected:
    void definitionLoaded() override;

private:
    void _setState(State state);
    void _fadeAway(float dt);

    State mState = Buried;
    float mStateTime = 0;
    float mFade = -1;   // seconds since it was collected; -1: it wasn't
    int mId = -1;
    bool mIsOwned = false;
    Tessaro::Color mColor;
    SharedPtr<Tessaro::Texture> mGlint;
    Vector2 mShineScale = {1, 1};
    float mSpin;   // radians a step
};

}
