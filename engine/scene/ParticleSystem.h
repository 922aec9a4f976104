#pragma once

#include "engine/core/Color.h"
#include "engine/core/SharedPtr.h"
#include "engine/scene/Particle.h"

#include <functional>
#include <vector>

namespace Tessaro {

class SpriteBatch;
class Texture;

// A fixed number of particles that are moved, aged and drawn together. An index stays with its particle for
// life and then goes to the next one that is born.
class ParticleSystem {
public:
    explicit ParticleSystem(int capacity = 0) { init(capacity); }
    void init(int capacity);   // all are free again

    // A fresh particle, alive, for the caller to fill; null when all are in use. Stays where it is until
    // init.
    Particle* spawn();
    void killParticle(int index);

    void step(float dt);
    // One quad for each particle, with the texture of its index. With `sizeFactor`, all are drawn so much
    // larger.
    void draw(SpriteBatch& batch, const std::vector<SharedPtr<Texture>>& textures, Color color,
              int layer) const;
    void drawScaled(SpriteBatch& batch, const std::vector<SharedPtr<Texture>>& textures, Color color,
                    int layer, bool fade, float sizeFactor) const;

    int getCapacity() const { return int(mParticles.size()); }
    int getLiveCount() const { return mLiveCount; }
    int getHighestIndex() const {
        return mHighestIndex;
    }   // above it nobody is alive; -1 when nobody ever was
    Particle& operator[](int index) { return mParticles[index]; }
    const Particle& operator[](int index) const { return mParticles[index]; }
    int indexOf(const Particle& particle) const { return int(&particle - mParticles.data()); }

    float spinFactor = 1;   // what is left of a spin after a sixtieth of a second, and of a speed
    float retention = 0.9999f;
    std::function<void(ParticleSystem&)> onStepped;

private:
    std::vector<Particle> mParticles;
    std::vector<int> mFree;   // the next one to be born is the last
    int mHighestIndex = -1;
    int mLiveCount = 0;
};

}
