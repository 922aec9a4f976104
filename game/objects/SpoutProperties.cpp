// Reads the properties of spouts.

#include "engine/core/StringHelper.h"
#include "engine/core/Trigonometry.h"
#include "game/objects/PropertyReading.h"
#include "game/objects/Spout.h"

#include <algorithm>

namespace Fluvo {

namespace {

// Expects lower case, as the comparison is exact. Any word that isn't in the table gives Splitter.
Spout::Kind kindOf(const std::string& word) {
    static const std::pair<const char*, Spout::Kind> kKinds[] = {{"openspout", Spout::Open},
                                                                 {"touchspout", Spout::Touch},
                                                                 {"drain", Spout::Drain},
                                                                 {"particlinator", Spout::Particlinator}};
    for (const auto& [name, kind] : kKinds)
        if (word == name)
            return kind;
    return Spout::Splitter;
}

}

void Spout::loadProperties(const PropertyList& p) {
    InteractiveObject::loadProperties(p);
    // Runs after the base class has loaded, so the kind overrides what that read: a Touch spout is
    // interactive and starts off, the others are not interactive and start on. Without the key,
    // the base's values stand.
    if (p.keyExists("SpoutType")) {
        mKind = kindOf(Tessaro::StringHelper::toLowerCase(p.getString("SpoutType")));
        mIsInteractive = mKind == Touch;
        mIsOn = mKind != Touch;
    }
    mMouth.readProperties(p);
    // Negated twice, so that a missing key changes nothing.
    mCutsHole = !p.getInt("NoCutHole", !mCutsHole);
    // Must come before _readSupply(), which gives this temperature to the drops.
    mTemperature = parseTemperature(p.getString("FluidTemperature"), mTemperature);
    if (!mHasSupply && (p.keyExists("FluidType") || p.keyExists("NumberParticles")))
        _readSupply(p);
    mQueueLimit = p.getInt("ParticleQueueThreshold", mQueueLimit);
    constexpr int kMostPerSecond = 1000;
    mPerSecond = std::clamp(p.getInt("ParticlesPerSecond", mPerSecond), 0, kMostPerSecond);
    // Only 1 turns this on; other numbers turn it off. Without the key, the old value comes back
    // as 1 or 0 and is kept.
    mIsBlockable = p.getInt("Blockable", mIsBlockable) == 1;
    if (p.keyExists("Goal")) {
        mIsGoal = mIsGoal || p.getInt("Goal");
        // The preset is remembered, so a later load that has "Goal" but no preset still hides the
        // sprite.
        mGoalPreset = p.getString("GoalPreset", mGoalPreset);
        if (Sprite* rose = mSprites[1]; rose && mGoalPreset == "Grumbo")
            rose->setVisible(false);
    }
    // Comes after the mouth is read, because the emitter is placed at the mouth's offset.
    _readShow(p);
}

void Spout::_readSupply(const PropertyList& p) {
    // Looks at the queue before setSupply() replaces it: a number without a kind keeps the kind at
    // the front. A kind without a number gives an endless supply.
    const FluidType held = mQueue.empty() ? kWater : mQueue.front().kind;
    setSupply(p.keyExists("FluidType") ? stringToFluidType(p.getString("FluidType")) : held,
              p.getInt("NumberParticles", kEndless), degreesOf(mTemperature));
}

void Spout::_readShow(const PropertyList& p) {
    mValveSprite = p.getInt("ValveIndex", mValveSprite);
    if (p.keyExists("Gauge"))
        mGauge = p.getVector2("Gauge");
    // The handler holds a pointer to this spout, so it may only be called while the spout exists.
    const auto listen = [this](Sprite* sprite) {
        if (sprite)
            sprite->onEvent = [this](const Tessaro::SpriteEvent& event) { _spriteDid(event); };
    };
    if (p.keyExists("DrainSprite"))
        listen(mSprites[p.getInt("DrainSprite")]);
    if (p.keyExists("ParticleEmitter")) {
        mEmitter = std::make_unique<Tessaro::ParticleEmitter>(p.getString("ParticleEmitter"));
        addChild(mEmitter.get());
        mEmitter->setLocalPosition(mMouth.offset());
        mEmitter->setLocalAngle(p.getFloat("EmitterAngle", 180) * Tessaro::kDegree);
    }
    if (p.keyExists("ParticlinatorSprites")) {
        const auto idle = readWords(p, "IdleAnimation"), shoot = readWords(p, "ShootAnimation"),
                   broken = readWords(p, "BreakAnimation");
        // The lists of names may be shorter than the list of sprites; the sprites left over get
        // empty names.
        const auto nth = [](const auto& names, std::size_t i) { return i < names.size() ? names[i] : ""; };
        // Loading again replaces the entries instead of adding to them.
        mShow.clear();
        for (int sprite : readNumbers(p, "ParticlinatorSprites")) {
            // Taken before the entry is added, so the first sprite gets the first name of each
            // list, the second sprite the second.
            const std::size_t i = mShow.size();
            mShow.push_back({sprite, nth(idle, i), nth(shoot, i), nth(broken, i)});
            listen(mSprites[mShow.back().sprite]);
        }
    }
}

void Spout::_spriteDid(const Tessaro::SpriteEvent& event) {
    // Only the first entry's break animation counts, whichever sprite reports it. The spout goes
    // when that animation has finished, not when it starts.
    const bool isBroken = !mShow.empty() && event.animation.getName() == mShow.front().broken;
    if (event.code == Tessaro::SpriteEvent::kFinished && isBroken)
        requestRemoval();
}

}
