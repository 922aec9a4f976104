/*
 * Reads an emitter description from XML and sends out particles by it. loadFromXml() sizes the
 * particle pool and fills the spans, zones, directions and textures; until then mPeriod is 0 and
 * update() emits nothing. update() turns the elapsed time into a number of emissions, and _emit()
 * makes each of them a ring of one or more particles with values drawn from the spans. After that,
 * update() acts on a particle only by stepping it and by gravity.
 */
#include "engine/scene/ParticleEmitter.h"

#include "engine/core/Logger.h"
#include "engine/core/Random.h"
#include "engine/core/Trigonometry.h"
#include "engine/files/FileManager.h"
#include "engine/files/Xml.h"
#include "engine/render/TextureManager.h"

#include <algorithm>

namespace Tessaro {

namespace {

// Higher numbers mean that the file is broken.
constexpr int kMostParticles = 10000;
constexpr float kMostPerSecond = 100000;

float drawn(const Span<float>& span) { return Chance::show().between(span.low, span.high); }

// x and y are drawn independently, so points fill the whole rectangle and not just its diagonal. A
// size between (1, 1) and (2, 2) may become (1.2, 1.9).
Vector2 drawn(const Span<Vector2>& span) {
    float x = drawn(Span<float>{span.low.x, span.high.x});
    return {x, drawn(Span<float>{span.low.y, span.high.y})};
}

template <class T> void readSpan(const XMLNodeIterator& element, const char* low, const char* high, T& span);

template <>
void readSpan(const XMLNodeIterator& element, const char* low, const char* high, Span<Vector2>& span) {
    // Without the low attribute the span keeps its earlier value, so the defaults in the class
    // hold for whatever the file leaves out. Without the high one the value is fixed.
    if (!element.hasAttribute(low))
        return;
    span.low = element.getAttribute(low).asVector2();
    span.high = element.hasAttribute(high) ? element.getAttribute(high).asVector2() : span.low;
}

template <>
void readSpan(const XMLNodeIterator& element, const char* low, const char* high, Span<float>& span) {
    if (!element.hasAttribute(low))
        return;
    float from = element.getAttribute(low).asFloat();
    float to = element.hasAttribute(high) ? element.getAttribute(high).asFloat() : from;
    if (from > to)
        Logger::printf("ParticleEmitter", Logger::Warn, "%s, %s: %s is higher than %s, so they are swapped\n",
                       element.getFile().c_str(), element.getNodeName().c_str(), low, high);
    span = {std::min(from, to), std::max(from, to)};
}

}

bool ParticleEmitter::loadFromXml(const std::string& path) {
    FileReadResult file = FileManager::getInstancePtr()->readFile(path);
    if (!file)
        return false;
    XMLDocument document(file, "Emitter");
    if (!document)
        return false;
    auto root = document.getRootIterator();
    if (root.hasAttribute("name"))
        setName(root.getAttribute("name").asString());
    // This drops all existing particles. Zones, textures and directions, in contrast, are added to
    // those already there.
    mParticles.init(std::clamp(root.getAttribute("maxParticles").asInt(), 0, kMostParticles));
    if (root.hasAttribute("active"))
        active = root.getAttribute("active").asInt() != 0;

    for (auto part = root.getChildIterator(); part; ++part) {
        std::string name = part.getNodeName();
        if (name == "EmitterZones") {
            for (auto zone = part.getChildNamedIterator("EmitterZone"); zone; ++zone)
                addZone(EmitterZone::fromAttributes(zone.getAttributes()));
        } else if (name == "Textures") {
            for (auto texture = part.getChildNamedIterator("Texture"); texture; ++texture)
                if (texture.hasAttribute("path"))
                    mTextures.push_back(
                        TextureManager::getManager()->getTexture(texture.getAttribute("path").asString()));
        } else if (name == "Gravity" && part.hasAttribute("force")) {
            mGravity = part.getAttribute("force").asVector2();
            mHasGravity = true;
        } else if (name == "Particles") {
            if (part.hasAttribute("number"))
                number = part.getAttribute("number").asInt();
            _readRanges(part);
        }
    }
    return true;
}

EmitterZone EmitterZone::fromAttributes(const PropertyList& values) {
    return {values.getVector2("position"), values.getFloat("radius"), values.getVector2("rect"),
            values.getInt("ringparticles", 1), values.getFloat("ringradius")};
}

void ParticleEmitter::_readRanges(const XMLNodeIterator& particles) {
    // Not static, because the pointers lead to the members of this one emitter.
    const struct {
        const char* name;
        Span<float>* span;
    } kNumbers[] = {{"Speed", &mSpeed},       {"ScreenSpeed", &mScreenSpeed},
                    {"Mass", &mMass},         {"ParticlesPerSecond", &mPerSecond},
                    {"Angle", &mAngle},       {"Omega", &mSpin},
                    {"LifeTime", &mLifeTime}, {"FadeTime", &mFadeTime}};

    for (auto element = particles.getChildIterator(); element; ++element) {
        std::string name = element.getNodeName();
        for (const auto& row : kNumbers)
            if (name == row.name)
                readSpan(element, "min", "max", *row.span);
        // Size also sets the end size, so that particles without a GrowToSize don't change at the
        // end. GrowToSize must therefore follow Size in the file, or it is overwritten.
        if (name == "Size") {
            readSpan(element, "min", "max", mSize);
            readSpan(element, "min", "max", mEndSize);
        } else if (name == "StartSize") {
            readSpan(element, "min", "max", mStartSize);
        } else if (name == "GrowToSize") {
            readSpan(element, "min", "max", mEndSize);
        } else if (name == "Apex") {
            readSpan(element, "start", "end", mApex);
        } else if (name == "SizeSlerp" && element.hasAttribute("start")) {
            mGrowEased = element.getAttribute("start").asInt() != 0;
            mShrinkEased =
                element.hasAttribute("end") ? element.getAttribute("end").asInt() != 0 : mGrowEased;
        } else if (name == "Direction") {
            for (auto direction = element.getChildNamedIterator("Direction"); direction; ++direction) {
                if (!direction.hasAttribute("min"))
                    continue;
                Span<float> degrees;
                readSpan(direction, "min", "max", degrees);
                mDirections.push_back({degrees.low * kDegree, degrees.high * kDegree});
            }
        }
    }
    // The first period has to be drawn here, since update() draws new ones only after an emission.
    _drawPeriod();
}

void ParticleEmitter::_drawPeriod() {
    // The limit bounds the work of one update(): at 100000 per second, a step of 1/60 second makes
    // about 1667 emissions. A rate of 0 or less gives the period 0, which stands for no emission.
    float rate = std::min(drawn(mPerSecond), kMostPerSecond);
    mPeriod = rate > 0 ? 1 / rate : 0;
}

void ParticleEmitter::update(float dt) {
    if (active && number != 0 && mPeriod != 0) {
        mWaited += dt;
        // Whole periods become emissions and the rest waits for the next call: with a period of
        // 0.05 and 0.12 seconds waited, there are 2 emissions and 0.02 seconds stay. The count is
        // fixed before the loop, so periods drawn in the loop only matter from the next update()
        // on.
        int events = int(mWaited / mPeriod);
        mWaited -= mPeriod * float(events);
        for (; events > 0 && number != 0; --events) {
            _emit();
            _drawPeriod();
            // This counts emissions, not particles: a ring of 8 uses up one. A negative number is
            // never changed and so never runs out.
            if (number > 0)
                --number;
        }
    }
    mParticles.step(dt);
    // Gravity must come after step(), which clears all forces; it acts in the next step. As it is
    // a force, a particle of mass 2 gets half the acceleration of one of mass 1.
    if (mHasGravity)
        for (int i = 0; i <= mParticles.getHighestIndex(); ++i)
            if (mParticles[i].alive)
                mParticles[i].force += mGravity * gravityScale;
}

void ParticleEmitter::_emit() {
    Random& chance = Chance::show();
    const Vector2 scale = getWorldScale2D();
    // Zone, centre and base direction are drawn once and shared by the whole ring; the values in
    // the loop differ for each particle.
    const EmitterZone zone = mZones.empty() ? EmitterZone() : mZones[chance.below(int(mZones.size()))];
    float distance = zone.radius * chance.uniform(), around = chance.between(0, 2 * kPi);
    Vector2 inRect = drawn(Span<Vector2>{zone.rect * -0.5f, zone.rect * 0.5f});
    const Vector2 centre =
        getWorldPosition2D() +
        scale * (zone.position + Vector2(cosine(around), sine(around)) * distance + inRect);
    const float base = mDirections.empty() ? 0 : drawn(mDirections[chance.below(int(mDirections.size()))]);

    for (int i = 0; i < zone.ringParticles; ++i) {
        Particle* p = mParticles.spawn();
        // The pool is full, so the rest of the ring is left out.
        if (!p)
            return;
        float angle = float(i) * 2 * kPi / float(zone.ringParticles);
        // localVectorToWorld() turns the direction with the emitter but also scales it.
        // Normalizing takes the scale out again, so it doesn't change the speed.
        Vector2 direction = localVectorToWorld({cosine(angle + base), sine(angle + base)}).normalized();
        Vector2 position = centre;
        // A single particle starts ringRadius away along its own flight direction. Several are
        // spread evenly instead: 4 of them sit at 0, 90, 180 and 270 degrees, whatever the base
        // direction is.
        if (zone.ringRadius > 0)
            position += zone.ringParticles < 2
                            ? direction * zone.ringRadius
                            : scale * Vector2(cosine(angle), sine(angle)) * zone.ringRadius;
        p->launch(position, direction * drawn(screenSpeed ? mScreenSpeed : mSpeed));
        p->size = drawn(mSize) * scale;
        p->startSize = drawn(mStartSize) * scale;
        p->endSize = drawn(mEndSize) * scale;
        p->mass = drawn(mMass);
        // With mass 0, forces have no effect on the particle.
        p->inverseMass = p->mass != 0 ? 1 / p->mass : 0;
        p->angle = drawn(mAngle);
        p->spin = drawn(mSpin);
        p->setLife(drawn(mLifeTime));
        p->fadeOutTime = drawn(mFadeTime);
        p->growTime = mApex.low;
        p->shrinkStart = mApex.high;
        p->growEased = mGrowEased;
        p->shrinkEased = mShrinkEased;
        p->textureIndex = chance.below(int(mTextures.size()));
    }
}

void ParticleEmitter::draw(SpriteBatch& batch) const {
    // Without textures no textureIndex would be valid, and drawing would fail its assertion.
    if (!mTextures.empty())
        mParticles.draw(batch, mTextures, Color(), 100);
}

}
