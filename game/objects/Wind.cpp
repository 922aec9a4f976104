/*
 * Reads the settings of a fan of wind, builds its outline, and lets it push drops, stop at
 * obstacles and be drawn. The polygon holds one or two centres first and then the points of the
 * arc; the code finds its way in it through mCentres. build() must run before push() or ray(),
 * since both read the outline. update() shortens the lines of the world outline at obstacles, and
 * ray() and draw() then use them.
 */
#include "game/objects/Wind.h"

#include "engine/core/PropertyList.h"
#include "engine/core/Trigonometry.h"
#include "engine/core/VectorTools.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "game/ground/FluidSimulation.h"
#include "game/objects/InteractiveObject.h"
#include "game/objects/LevelServices.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

namespace {

constexpr int kStepsBetweenCasts = 4;
constexpr float kTilesAUnit = 0.0325f;

Vector2 onCircle(float degrees) {
    return {Tessaro::cosine(degrees * Tessaro::kDegree), Tessaro::sine(degrees * Tessaro::kDegree)};
}

}

bool Wind::readProperties(const Tessaro::PropertyList& p) {
    static const char* const kAsking[] = {"VacuumMaxD",     "VacuumForce",        "VacuumMaxForce",
                                          "VacuumOn",       "VacuumFriction",     "VacuumMinAngle",
                                          "VacuumMaxAngle", "VacuumRaycastOffset"};
    // Base angle, centres and direction don't ask for a wind: given alone, they aren't even read.
    // Missing keys keep their present value, so a second call can change a single property.
    if (std::none_of(std::begin(kAsking), std::end(kAsking),
                     [&](const char* key) { return p.keyExists(key); }))
        return false;
    mReach = p.getFloat("VacuumMaxD", mReach);
    mMinimumAngle = p.getFloat("VacuumMinAngle", mMinimumAngle);
    mMaximumAngle = p.getFloat("VacuumMaxAngle", mMaximumAngle);
    mForce = p.getFloat("VacuumForce", mForce);
    // push() clamps with this as the upper bound, which must not fall below the lower bound of 0.
    mMaximumForce = std::max(p.getFloat("VacuumMaxForce", mMaximumForce), 0.0f);
    mBaseAngle = p.getFloat("VacuumBaseAngle", mBaseAngle);
    mIsOn = p.getInt("VacuumOn", mIsOn) == 1;
    mBlows = p.getInt("VacuumBlows", mBlows) == 1;
    if (p.keyExists("VacuumCenterOffsetA"))
        mCentreA = mCentreB = p.getVector2("VacuumCenterOffsetA");
    mCentreB = p.getVector2("VacuumCenterOffsetB", mCentreB);
    mFriction = p.getFloat("VacuumFriction", mFriction);
    mCastOffset = p.getFloat("VacuumRaycastOffset", mCastOffset);
    return true;
}

void Wind::build(ObjectShapes& shapes, Vector2 place) {
    drop(shapes);
    const Vector2 right = onCircle(mBaseAngle), up(-right.y, right.x);
    const Vector2 a = right * mCentreA.x + up * mCentreA.y;
    Vector2 b = right * mCentreB.x + up * mCentreB.y;
    mCentres = distance(a, b) > 0.01f ? 2 : 1;
    if (mCentres == 1)
        b = a;

    Polygon zone(1, a);
    if (mCentres == 2)
        zone.push_back(b);
    // About one segment for 5 degrees, but at least 11: a turn of 90 gives 18 + 1 = 19 segments
    // and so 20 points.
    const int segments = std::max(int(_turn() * 0.2f), 10) + 1;
    for (int i = 0; i <= segments; ++i) {
        const float t = float(i) / float(segments);
        // The arc runs from the maximum angle around b to the minimum angle around a, which
        // continues the order a, b of the centres.
        const float angle = mMaximumAngle + (mMinimumAngle - mMaximumAngle) * t + mBaseAngle;
        zone.push_back(lerp(b, a, t) + onCircle(angle) * mReach);
    }
    mShape = shapes.count();
    shapes.add(std::move(zone));

    // Winds look for obstacles in different steps, to spread the work. The step depends only on the wind's
    // place, so that a level always plays in the same way.
    mCastCountdown = int(std::fabs(place.x + place.y)) % (kStepsBetweenCasts + 1);
}

// A level file may contain any numbers.
float Wind::_turn() const { return std::clamp(mMaximumAngle - mMinimumAngle, 0.0f, 360.0f); }

void Wind::drop(ObjectShapes& shapes) {
    // Only the last polygon can be removed, so no shape may be added behind the outline while the
    // wind exists.
    if (exists())
        shapes.removeLast();
    mShape = -1;
}

void Wind::setOn(bool on) {
    mIsOn = on;
    // The next update looks for obstacles at once, instead of keeping an old outline for some
    // steps.
    if (on)
        mCastCountdown = 0;
    mSinceSwitched = 0;
}

Vector2 Wind::_centre(const Polygon& zone, float share) const {
    return mCentres == 2 ? lerp(zone[1], zone[0], share) : zone[0];
}

std::pair<Vector2, Vector2> Wind::ray(const ObjectShapes& shapes, float share) const {
    const Polygon& zone = shapes.world(mShape);
    const Vector2 source = _centre(zone, share);
    // With one centre and 20 arc points, a share of 0.5 gives int(0.5 * 19) = 9, so zone[10]. The
    // pair runs the way the fluid is pushed: outwards if the wind blows, inwards if it sucks.
    const Vector2 end =
        zone[std::size_t(mCentres) + std::size_t(share * float(int(zone.size()) - mCentres - 1))];
    return mBlows ? std::pair(source, end) : std::pair(end, source);
}

void Wind::update(InteractiveObject& owner, const LevelServices* level, float dt) {
    // The clocks also run while the wind is off, because draw() needs them to fade it out.
    mSinceSwitched += dt;
    mScroll += dt;
    if (!exists() || !mIsOn || !level)
        return;
    if (mCastCountdown-- > 0)
        return;
    mCastCountdown = kStepsBetweenCasts;

    Polygon& zone = owner.shapes().world(mShape);
    const Vector2 scale = owner.getWorldScale2D();
    const int rays = int(zone.size()) - mCentres;
    for (int i = 0; i < rays; ++i) {
        Vector2& end = zone[std::size_t(i + mCentres)];
        const Vector2 origin = _centre(zone, float(i) / float(rays));
        // Only the direction comes from the present end, which an earlier cast may have shortened.
        // The full length is worked out anew, so the line grows back when an obstacle goes.
        const Vector2 way = (end - origin).normalized();
        const float length = (way * scale * mReach).length();
        const Vector2 start = origin + way * (length * mCastOffset / mReach);
        end = origin + way * length;
        RayHit hit;
        // The line goes 2 units past the obstacle, but the distance from the start is kept between
        // 2 and the full length: for a length of 16, a hit at 5 gives 7 and a hit at 15 gives 16.
        if (level->castWind(owner, start, end, only(kAlgae), 2, hit))
            end = start + way * std::max(2.0f, std::min(hit.distance + 2, length));
    }
}

void Wind::push(FluidSimulation& fluid, int particle, const ObjectShapes& shapes) const {
    push(fluid.position(particle), fluid.previous(particle), fluid.force(particle), shapes);
}

// Uses only the centres of the outline, and doesn't test whether the position is inside it.
void Wind::push(Vector2 position, Vector2& previous, Vector2& force, const ObjectShapes& shapes) const {
    if (!mIsOn)
        return;
    const Polygon& zone = shapes.world(mShape);
    float t;
    const Vector2 source =
        Tessaro::VectorTools::closestPointOnSegment(_centre(zone, 1), _centre(zone, 0), position, t);
    const float away = distance(source, position);
    const float share = std::clamp(away, 0.01f, std::max(mReach, 0.01f)) / mReach;
    // The pull falls to 0 at the reach. With force 20, reach 8 and a limit of 50, a drop 6 away
    // gets 20 * (1 / 0.5625 - 1), about 15.6; at 4 away, the result of 60 is cut to 50.
    const float pull = std::clamp(mForce * (1 / (share * share) - 1), 0.0f, mMaximumForce);
    const Vector2 towards = (source - position).normalized();
    force += towards * (mBlows ? -pull : pull);
    if (mFriction > 0) {
        const Vector2 sideways(-towards.y, towards.x);
        const float slip = dot(position - previous, sideways);
        // Moving the previous position after the drop shortens its last sideways step by the share
        // mFriction. Movement along the wind isn't braked.
        previous += sideways * (mFriction * slip);
    }
}

void Wind::draw(Tessaro::SpriteBatch& batch, const ObjectShapes& shapes, float reachInWorld) const {
    if (!exists() || (!mIsOn && mSinceSwitched >= 1))
        return;
    const Polygon& zone = shapes.world(mShape);
    const float appeared = std::clamp(mSinceSwitched * 2, 0.0f, 1.0f),
                shown = mIsOn ? appeared : 1 - appeared;
    if (_turn() == 360)
        return _drawWhirl(batch, zone.front(), reachInWorld, shown);
    const int rays = int(zone.size()) - mCentres;
    const float width = distance(_centre(zone, 0), _centre(zone, 1));
    const float outline = distance(zone.back(), zone.front());
    const float speed = 0.8f + 1.2f * std::clamp((mForce - 10) / 90, 0.0f, 1.0f);
    const float scroll = speed * mScroll * (mBlows ? 1.0f : -1.0f);
    const int strength = int(85 * shown);

    std::vector<Tessaro::SpriteBatch::Vertex> strip;
    strip.reserve(std::size_t(rays) * 2);
    for (int i = 0; i < rays; ++i) {
        const float share = float(i) / float(rays - 1);
        const Vector2 inner = _centre(zone, share), outer = zone[std::size_t(i + mCentres)];
        const bool isEdge = i == 0 || i == rays - 1;
        // A wide wind is evenly bright except at its two sides, where it is 0. A narrow one
        // follows a sine that peaks near the middle, at up to 85 * 1.5 = 127.5.
        const float glow = width >= 2 ? (isEdge ? 0.0f : float(strength))
                                      : Tessaro::sine(share * Tessaro::kPi) * float(strength) * 1.5f;
        const auto level = std::uint8_t(std::clamp(glow, 0.0f, 255.0f));
        const float u = share * outline * kTilesAUnit, v = scroll + kTilesAUnit * reachInWorld;
        strip.push_back({inner, {u, v}, {level, level, level, level}});
        // v changes with the real length of the line, so a shortened wind cuts the pattern off
        // instead of squeezing it.
        strip.push_back({outer, {u, v - kTilesAUnit * distance(outer, inner)}, {0, 0, 0, 0}});
    }
    auto texture =
        Tessaro::TextureManager::getManager()->getTexture("/Fluvo/Textures/pattern_wind_zone.webp");
    batch.drawStrip(texture, strip.data(), int(strip.size()), -1);
}

// Wind from all sides: curved streaks that whirl inwards.
void Wind::_drawWhirl(Tessaro::SpriteBatch& batch, Vector2 middle, float reach, float strength) const {
    constexpr int kStreaks = 9, kPoints = 12;
    constexpr float kSeconds = 2.4f, kLength = 0.35f;          // of the whole way inwards, and a share of it
    constexpr float kOuter = 0.6f, kInner = 0.2f, kCurl = 2;   // shares of the reach; radians
    constexpr float kThickness = 1, kOpacity = 0.8f;
    constexpr Tessaro::Color kCream(252, 236, 206);
    const auto texture = Tessaro::TextureManager::getManager()->getTexture("/Fluvo/Textures/wind_streak.png");
    std::vector<Tessaro::SpriteBatch::Vertex> strip;
    for (int i = 0; i < kStreaks; ++i) {
        const float start = float(i) / kStreaks * 2 * Tessaro::kPi;
        const float turns = mScroll / kSeconds + float(i) / 3, age = turns - std::floor(turns);
        // The sine is 0 at age 0 and nears 0 again towards 1, so a streak can't be seen when it
        // jumps back outwards.
        const Tessaro::Color color =
            faded(kCream, kOpacity * strength * Tessaro::sine(Tessaro::kPi * age * age));
        strip.clear();
        for (int k = 0; k < kPoints; ++k) {
            const float along = float(k) / (kPoints - 1);
            const float way = age * (1 - kLength) + along * kLength;
            const float angle = start + kCurl * way;
            const Vector2 outwards(Tessaro::cosine(angle), Tessaro::sine(angle));
            const float distance = reach * (kOuter + (kInner - kOuter) * way);
            strip.push_back({middle + outwards * (distance - kThickness / 2), {along, 0}, color});
            strip.push_back({middle + outwards * (distance + kThickness / 2), {along, 1}, color});
        }
        batch.drawStrip(texture, strip.data(), int(strip.size()), -1);
    }
}

}
