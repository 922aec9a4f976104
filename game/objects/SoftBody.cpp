/*
 * Simulates a soft body as point masses at the corners of its first shape, joined by springs and
 * pulled towards the undeformed shape. Loading collects the springs, and definitionLoaded then
 * makes the masses and limits the stiffness. In each update, forces are summed up and the masses
 * moved. refreshShapes copies the masses back to the shape and derives position, angle and new
 * goals from them. Fluid acts through handleParticle, which moves masses directly and counts
 * contacts for the lift in the next update.
 */
#include "game/objects/SoftBody.h"

#include "engine/core/Trigonometry.h"
#include "engine/core/VectorTools.h"
#include "engine/render/SpriteBatch.h"
#include "game/ground/FluidKind.h"
#include "game/ground/FluidSimulation.h"
#include "game/objects/ObjectDefinition.h"
#include "game/objects/PropertyReading.h"
#include "game/objects/StarSeed.h"

#include <algorithm>
#include <cstdio>

namespace Fluvo {

namespace {

constexpr float kRetention = 0.9999f;   // fraction of the speed that is left after a step
constexpr float kGap = 0.001f;          // left between a particle and an edge that can't move

}

SoftBody::SoftBody(Vector2 position, Vector2 scale, float angle)
    : SoftBody(ObjectType::SoftBody, position, scale, angle) {}

SoftBody::SoftBody(ObjectType type, Vector2 position, Vector2 scale, float angle)
    : InteractiveObject(type, position, scale, angle) {
    mGravityScale = 1;
}

void SoftBody::definitionRead(const ObjectDefinition& definition) {
    mTextureCorners = definition.textureCorners;
    mStrip = definition.strip;
    // Must happen before loadProperties, which appends the inner springs.
    mSprings.clear();
}

void SoftBody::loadProperties(const PropertyList& p) {
    InteractiveObject::loadProperties(p);
    // The keys count up from 0, and reading ends at the first gap. Numbers missing at the end of a
    // text stay 0, so "0 2 80" is a spring without damping.
    for (int i = 0; p.keyExists(numbered("InternalSpring", i)); ++i) {
        Spring spring{0, 0, 0, 0};
        std::sscanf(p.getString(numbered("InternalSpring", i)).c_str(), "%d %d %f %f", &spring.a, &spring.b,
                    &spring.stiffness, &spring.damping);
        mSprings.push_back(spring);
    }
    mPointMass = p.getFloat("PointMass", mPointMass);
    mEdgeStiffness = p.getFloat("EdgeSpringK", mEdgeStiffness);
    mEdgeDamping = p.getFloat("EdgeSpringDamping", mEdgeDamping);
    mShapeStiffness = p.getFloat("ShapeMatchingK", mShapeStiffness);
    mShapeDamping = p.getFloat("ShapeMatchingDamping", mShapeDamping);
    mBuoyancy = p.getFloat("BuoyancyScalar", mBuoyancy);
    mBuoyancyFrom = p.getFloat("BuoyancyFactorMin", mBuoyancyFrom);
    // Beyond 1, friction would reverse the sliding instead of stopping it, and a bounce would be
    // faster than the impact.
    const auto readShare = [&p](const char* key, float& share) {
        share = std::clamp(p.getFloat(key, share), 0.0f, 1.0f);
    };
    readShare("CollisionFrictionFluid", mFluidSurface.friction);
    readShare("CollisionElasticityFluid", mFluidSurface.elasticity);
    readShare("CollisionFrictionWorld", mWorldSurface.friction);
    readShare("CollisionElasticityWorld", mWorldSurface.elasticity);
}

void SoftBody::definitionLoaded() {
    const int corners = mShapes.count() > 0 ? int(mShapes.local(0).size()) : 0;
    // The inner springs come from a level file and may name corners that the shape doesn't have.
    // They are used as indices without further checks later.
    std::erase_if(mSprings, [corners](const Spring& s) {
        return s.a < 0 || s.b < 0 || s.a >= corners || s.b >= corners;
    });
    mMasses.clear();
    if (corners == 0)
        return;
    for (int i = 0; i < corners; ++i) {
        const Vector2 place = mShapes.world(0)[std::size_t(i)];
        mMasses.push_back({place, place, {}, {}, mPointMass});
        // The edge springs form a closed ring: the last corner is joined to the first.
        mSprings.push_back({i, (i + 1) % corners, mEdgeStiffness, mEdgeDamping});
    }
    mGoals = mShapes.world(0);
    // Both calls need the complete list of springs, including the edges.
    measureSprings();
    _soften();
}

// Limits the stiffness: if a spring is too stiff for the steps of the simulation, each swing is wider than
// the last.
void SoftBody::_soften() {
    constexpr float kStep = 1 / 60.0f;
    // These limits apply to each mass, once for its shape and once for its springs.
    constexpr float kStiffest = 1.2f, kMostDamping = 0.35f;
    // Scales a value down so that its load just meets the limit, and turns negative values into 0.
    // With mass 1, a shape stiffness of 8640 has the load 8640 / 3600 = 2.4 and is halved to 4320.
    const auto soften = [](float& value, float load, float most) {
        value = std::max(value, 0.0f) * (load > most ? most / load : 1);
    };
    const float perStep = kStep / mPointMass;
    soften(mShapeStiffness, mShapeStiffness * kStep * perStep, kStiffest);
    soften(mShapeDamping, mShapeDamping * perStep, kMostDamping);
    // Springs add up at a shared corner, so the sum at each mass counts, not the single spring.
    std::vector<Vector2> loads(mMasses.size());   // x: stiffness, y: damping
    for (const Spring& spring : mSprings)
        for (const int end : {spring.a, spring.b})
            loads[std::size_t(end)] +=
                Vector2(std::max(spring.stiffness, 0.0f), std::max(spring.damping, 0.0f));
    Vector2 heaviest;
    for (const Vector2 load : loads)
        heaviest = {std::max(heaviest.x, load.x), std::max(heaviest.y, load.y)};
    // The corner with the highest load sets one factor for all springs, which keeps their
    // proportions. If two springs of 2000 meet at a corner of mass 1, the load is 2 * 4000 / 3600
    // = 2.22, and each becomes 1080.
    for (Spring& spring : mSprings) {   // factor 2, since both ends move
        soften(spring.stiffness, 2 * heaviest.x * kStep * perStep, kStiffest);
        soften(spring.damping, 2 * heaviest.y * perStep, kMostDamping);
    }
}

void SoftBody::measureSprings() {
    const Polygon& rest = mShapes.local(0);
    for (Spring& spring : mSprings)
        spring.restLength =
            ((rest[std::size_t(spring.a)] - rest[std::size_t(spring.b)]) * getWorldScale2D()).length();
}

bool SoftBody::collidesWith(const InteractiveObject& other) const {
    // The cast relies on objects of the type Duck being StarSeeds.
    if (other.getType() == ObjectType::Duck)   // only ducks that move push soft bodies
        return static_cast<const StarSeed&>(other).travel().isOnTheMove();
    return other.getType() != ObjectType::Collectible;
}

void SoftBody::update(float dt) {
    InteractiveObject::update(dt);
    _applyForces();
    _move(dt);
}

void SoftBody::_applyForces() {
    constexpr float kMostLift = 100000;   // a level file may ask for more
    // Contacts up to mBuoyancyFrom give no lift. With 12 contacts, a threshold of 2 and a buoyancy
    // of 1.5 the lift is 15. That exceeds the gravity of 10 for mass 1 and gravity scale 1, so the
    // body rises.
    const float lift = std::clamp((mFluidContact - mBuoyancyFrom) * mBuoyancy, 0.0f, kMostLift);
    // handleParticle counts anew until the next update; otherwise the lift would grow from step to
    // step.
    mFluidContact = 0;
    for (Mass& m : mMasses)
        m.force += mGravityDirection * (mGravityScale * 10 - m.mass * lift);
    for (const Spring& spring : mSprings) {
        Mass &a = mMasses[std::size_t(spring.a)], &b = mMasses[std::size_t(spring.b)];
        const Vector2 force =
            Tessaro::VectorTools::springForce(a.position, a.velocity, b.position, b.velocity,
                                              spring.restLength, spring.stiffness, spring.damping);
        a.force += force;
        b.force -= force;
    }
    // Damps the wobbling, but not the movement of the whole body. If something holds the body, all movement
    // is damped, so that it comes to rest.
    const Motion whole = isHeld() ? Motion() : _motion();
    for (std::size_t i = 0; i < mMasses.size(); ++i) {
        const Mass& m = mMasses[i];
        const Vector2 arm = m.position - whole.middle;
        // What is left after taking away the speed of the whole and the speed that its spin gives
        // to this corner.
        const Vector2 wobble = m.velocity - whole.speed - Vector2(-arm.y, arm.x) * whole.spin;
        mMasses[i].force += (mGoals[i] - m.position) * mShapeStiffness - wobble * mShapeDamping;
    }
}

SoftBody::Motion SoftBody::_motion() const {
    Motion whole;
    for (const Mass& m : mMasses) {
        whole.middle += m.position / float(mMasses.size());
        whole.speed += m.velocity / float(mMasses.size());
    }
    float inertia = 0;
    for (const Mass& m : mMasses) {
        const Vector2 arm = m.position - whole.middle;
        // The common speed needn't be subtracted: the arms add up to zero, so it cancels out.
        whole.spin += cross(arm, m.velocity);
        inertia += arm.lengthSquared();
    }
    // If all masses are in one place, there is no spin to measure.
    whole.spin = inertia > 0 ? whole.spin / inertia : 0;
    return whole;
}

void SoftBody::_move(float dt) {
    for (Mass& m : mMasses) {
        const Vector2 acceleration = m.mass > 0 ? m.force / m.mass : Vector2();
        // Verlet integration: the distance covered in the last step stands for the speed. Other
        // methods therefore change the speed by shifting m.previous. The distance is carried over
        // per step, so speeds hold only while dt stays the same, and dt must not be 0.
        const Vector2 next = m.position + (m.position - m.previous) * kRetention + acceleration * (dt * dt);
        m.previous = m.position;
        m.position = next;
        m.velocity = (m.position - m.previous) / dt;
        // Forces are added up from here until the next move, so they must be cleared once they are
        // used.
        m.force = {};
    }
}

void SoftBody::refreshShapes(bool force) {
    // Without a mass for each corner there is nothing to follow, and the shape is placed like that
    // of a rigid object.
    if (mMasses.empty() || mMasses.size() != mShapes.local(0).size()) {
        InteractiveObject::refreshShapes(force);
        return;
    }
    // Normally the masses lead and the shape follows. With force it is the other way round: the
    // object was placed, and the masses go to its corners.
    if (!force) {
        _followMasses();
        return;
    }
    InteractiveObject::refreshShapes(true);
    // Setting the previous position too keeps the jump from counting as speed.
    for (std::size_t i = 0; i < mMasses.size(); ++i)
        mMasses[i].position = mMasses[i].previous = mShapes.world(0)[i];
}

void SoftBody::_followMasses() {
    const Polygon& rest = mShapes.local(0);
    AABB bounds;
    Vector2 centre, velocity;
    for (std::size_t i = 0; i < mMasses.size(); ++i) {
        mShapes.world(0)[i] = mMasses[i].position;
        bounds.expandToInclude(mMasses[i].position);
        centre += mMasses[i].position;
        velocity += mMasses[i].velocity;
    }
    mShapes.setBounds(bounds);
    centre = centre / float(mMasses.size());
    mVelocity = velocity / float(mMasses.size());

    // The average turn of all corners around the centre.
    Vector2 turn;
    for (std::size_t i = 0; i < mMasses.size(); ++i) {
        // Adds up the cosine and sine of each corner's turn instead of the angles, since angles
        // wrap around: 179 and -179 degrees give 180 this way, not 0. The origin of the local
        // shape is taken as its centre.
        const Vector2 was = rest[i].normalized(), is = (mMasses[i].position - centre).normalized();
        turn += Vector2(dot(was, is), cross(was, is));
    }
    setLocalPosition(centre);
    setLocalAngle(Tessaro::angleOf(turn.x, turn.y));
    const float s = Tessaro::sine(getLocalAngle()), c = Tessaro::cosine(getLocalAngle());
    // The goals are the undeformed corners at the new place and angle. They move along with the
    // body, so they restore its shape without holding it back.
    for (std::size_t i = 0; i < mGoals.size(); ++i) {
        const Vector2 p = rest[i] * getLocalScale2D();
        mGoals[i] = centre + Vector2(p.x * c - p.y * s, p.x * s + p.y * c);
    }
}

// The particle and the edge push each other apart. The lighter one moves further.
bool SoftBody::handleParticle(FluidSimulation& fluid, int particle, int shape) {
    if (isRemovalRequested() || shape != 0 || mMasses.empty())
        return false;
    // Expects a particle inside the shape: it is moved by its distance to the edge, along the
    // outward normal.
    const EdgePoint edge = nearestOnOutline(mShapes.world(0), fluid.position(particle));
    if (edge.edge < 0)
        return false;
    const Vector2 n = edge.normal, along(-n.y, n.x);
    // Edges that face down count fully, and those on the side or on top with 0.33, so fluid from
    // below lifts the most.
    mFluidContact += std::clamp(dot(n, mGravityDirection), 0.33f, 1.0f);

    Mass& a = mMasses[std::size_t(edge.edge)];
    Mass& b = mMasses[std::size_t(edge.edge + 1) % mMasses.size()];
    const Vector2 edgeMotion = (a.position - a.previous + b.position - b.previous) * 0.5f;
    // Taken before anything is moved, or the correction below would count as movement.
    const Vector2 motion = fluid.position(particle) - fluid.previous(particle) - edgeMotion;
    const float drop = kFluidKinds[fluid.kindOf(particle)].mass;
    // 0 stands for an edge that can't move, which is the case if either end has no mass.
    const float both = a.mass > 0 && b.mass > 0 ? a.mass + b.mass : 0;
    // For a drop of mass 1, ends of mass 2 each and a distance of 0.5, the drop moves 0.4 and the
    // edge 0.1.
    const float dropShare = both > 0 ? edge.distance * both / (drop + both) : edge.distance + kGap;
    const float edgeShare = both > 0 ? edge.distance * drop / (drop + both) : 0;
    fluid.position(particle) += n * dropShare;
    // The end nearer to the contact moves further: at t = 0.25, a takes three quarters and b one
    // quarter.
    a.position -= n * (edgeShare * (1 - edge.t));
    b.position -= n * (edgeShare * edge.t);

    const float apart = dot(motion, n);
    // They are already parting, so moving them apart was enough, and a bounce would only add
    // speed.
    if (apart > 1e-4f)
        return false;
    // An edge that can't move adds nothing, as if it were infinitely heavy. With masses 1 and 4
    // the weight is 1.25; an approach of 0.1 at elasticity 0.5 then gives a bounce of 1.5 * 0.1 /
    // 1.25 = 0.12.
    const float weight = 1 / drop + (both > 0 ? 1 / both : 0);
    const float bounce = -(1 + mFluidSurface.elasticity) * apart / weight;
    const Vector2 push = n * bounce - along * (mFluidSurface.friction * dot(motion, along) / weight);
    // Shifting the previous positions changes the speeds but moves nothing now. The opposite signs
    // drive drop and edge apart.
    fluid.previous(particle) -= push;
    if (both > 0) {
        a.previous += push;
        b.previous += push;
    }
    return false;
}

void SoftBody::draw(Tessaro::SpriteBatch& batch, int layer) {
    if (layer == 0)
        drawMesh(batch, 0, 0);
    InteractiveObject::drawLayer(batch, layer);
}

void SoftBody::drawMesh(Tessaro::SpriteBatch& batch, int sprite, int layer) const {
    const Sprite* picture = mSprites[sprite];
    const Tessaro::SpriteAnimation* animation = picture ? picture->getCurrentAnimation() : nullptr;
    const Tessaro::SpriteFrame* frame = animation ? animation->getCurrentFrame() : nullptr;
    if (!frame)
        return;
    Vector2 centre;
    for (Vector2 corner : mTextureCorners)
        centre += corner / float(mTextureCorners.size());
    // The picture is turned by its texture coordinates, because the masses fix the places of the
    // vertices. At a quarter turn, the offset (0.5, 0) becomes (0, -0.5).
    const float s = Tessaro::sine(pictureTurn()), c = Tessaro::cosine(pictureTurn());
    const auto turned = [&](Vector2 corner) {   // a picture's y points down
        const Vector2 p = corner - centre;
        return centre + Vector2(p.x * c + p.y * s, p.y * c - p.x * s);
    };
    std::vector<Tessaro::SpriteBatch::Vertex> vertices;
    vertices.reserve(mStrip.size());
    for (std::size_t i = 0; i < mStrip.size(); ++i) {
        const auto corner = std::size_t(mStrip[i]);
        // The strip comes from the definition and may name corners without a mass or a texture
        // corner. These fall back to the object's position and the middle of the picture. A
        // negative index becomes huge in the conversion and ends up here too.
        const Vector2 place = corner < mMasses.size() ? mMasses[corner].position : getWorldPosition2D();
        vertices.push_back(
            {place, corner < mTextureCorners.size() ? turned(mTextureCorners[corner]) : centre, {}});
    }
    batch.drawStrip(frame->texture, vertices.data(), int(vertices.size()), layer);
}

}
