#pragma once

#include "engine/core/PropertyList.h"
#include "engine/scene/Node.h"
#include "engine/scene/ParticleSystem.h"

#include <string>
#include <vector>

namespace Tessaro {

class XMLNodeIterator;

// Where particles start, relative to the emitter: at a random point of a disc, plus a random offset within a
// rectangle. Several particles may start at once, in a ring around that point.
struct EmitterZone {
    Vector2 position;
    float radius = 0;
    Vector2 rect;
    int ringParticles = 1;
    float ringRadius = 0;

    static EmitterZone fromAttributes(const PropertyList& values);
};

template <class T> struct Span {
    T low{};
    T high{};
};

// Sends out particles as an ".emitter" file describes them.
class ParticleEmitter : public Node {
public:
    ParticleEmitter() = default;
    explicit ParticleEmitter(const std::string& path) { loadFromXml(path); }

    bool loadFromXml(const std::string& path);
    void addZone(const EmitterZone& zone) { mZones.push_back(zone); }

    void update(float dt);
    void draw(SpriteBatch& batch) const;   // on layer 100

    bool active = false;        // false: emits nothing, but existing particles fly on
    int number = -1;            // how many more times it emits; -1: endless
    bool screenSpeed = false;   // uses the speed that the file gives for menus
    float gravityScale = 1;

    ParticleSystem& getParticles() { return mParticles; }
    const ParticleSystem& getParticles() const { return mParticles; }

private:
    void _readRanges(const XMLNodeIterator& particles);
    void _emit();
    void _drawPeriod();

    ParticleSystem mParticles;
    std::vector<SharedPtr<Texture>> mTextures;
    std::vector<EmitterZone> mZones;
    std::vector<Span<float>> mDirections;   // radians

    Span<Vector2> mSize = {{1, 1}, {1, 1}};
    Span<Vector2> mStartSize = {{1, 1}, {1, 1}};
    Span<Vector2> mEndSize = {{1, 1}, {1, 1}};
    Span<float> mSpeed;   // per 1/60 second
    Span<float> mScreenSpeed;
    Span<float> mPerSecond;
    Span<float> mMass = {1, 1};
    Span<float> mAngle;   // degrees
    Span<float> mSpin;    // degrees per 1/60 second
    Span<float> mLifeTime;
    Span<float> mFadeTime = {0.5f, 0.5f};
    Span<float> mApex;   // between these two ages, in seconds, a particle has its full size
    bool mGrowEased = false;
    bool mShrinkEased = false;
    bool mHasGravity = false;
    Vector2 mGravity;

    float mPeriod = 0;   // seconds between two emissions; 0: emits nothing
    float mWaited = 0;
};

}
