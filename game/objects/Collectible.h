#pragma once

#include "game/objects/InteractiveObject.h"

namespace Fluvo {

class Soil;

// A lost thing in the soil. The player collects it by digging it free.
class Collectible : public InteractiveObject {
public:
    enum State { Buried, Seen, Free };   // none, some or nearly all of the soil over it is gone

    Collectible(Vector2 position, Vector2 scale, float angle = 0);

    void loadProperties(const PropertyList& properties) override;
    void update(float dt) override;
    // Draws a glint now and then, which is visible through the soil.
    void drawOverlay(Tessaro::SpriteBatch& batch) override;
    bool handleParticle(FluidSimulation&, int, int) override { return false; }   // fluid runs through it
    void touchDown(Vector2) override {}
    void touchMoved(Vector2, Vector2) override {}
    void touchUp(Vector2) override {}

    void lookAround(const Soil& soil);   // call it after soil was dug
    State getState() const { return mState; }
    int getId() const { return mId; }
    bool isOwned() const { return mIsOwned; }   // collected in an earlier attempt; it is shown as a shadow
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
    float mSpin;   // radians per step
};

}
