#pragma once

#include "engine/core/Color.h"
#include "engine/core/SharedPtr.h"
#include "engine/scene/Particle.h"

#include <functional>
#include <vector>

namespace Tessaro {

class SpriteBatch;
class Texture;

// A fixed number of particles that are moved, aged and drawn together. A particle keeps its index until it
// dies; a new particle may then get the index.
class ParticleSystem {
public:
    explicit ParticleSystem(int capacity = 0) { init(capacity); }
    void init(int capacity);   // removes all particles

    // A new live particle with default values; null if all are in use. The pointer is valid until init().
    Particle* spawn();
    void killParticle(int index);

    void step(float dt);
    // Draws each particle with the texture at its textureIndex. `sizeFactor` multiplies all sizes.
    void draw(SpriteBatch& batch, const std::vector<SharedPtr<Texture>>& textures, Color color,
              int layer) const;
    void drawScaled(SpriteBatch& batch, const std::vector<SharedPtr<Texture>>& textures, Color color,
                    int layer, bool fade, float sizeFactor) const;

    int getCapacity() const { return int(mParticles.size()); }
    int getLiveCount() const { return mLiveCount; }
    // No particle above this index is alive. -1 if there has never been one.
    int getHighestIndex() const { return mHighestIndex; }
    Particle& operator[](int index) { return mParticles[index]; }
    const Particle& operator[](int index) const { return mParticles[index]; }
    int indexOf(const Particle& particle) const { return int(&particle - mParticles.data()); }

    // How much of the spin, and of the speed, is left after 1/60 second.
    float spinFactor = 1;
    float retention = 0.9999f;
    std::function<void(ParticleSystem&)> onStepped;

private:
    std::vector<Particle> mParticles;
    std::vector<int> mFree;   // indices; spawn() takes the last one
    int mHighestIndex = -1;
    int mLiveCount = 0;
};

}
