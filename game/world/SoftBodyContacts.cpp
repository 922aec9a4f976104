/*
 * Resolves the contacts of soft bodies by moving their masses. The way from a mass's previous
 * position to its position is its motion, so a contact changes the speed by rewriting the previous
 * position. A first pass takes the bodies out of the soil; a second goes through pairs of objects,
 * testing masses and corners against hard ones, and corners against edges between soft ones. The
 * tests read outlines that follow the masses, so refreshShapes has to come between a move and the
 * next test that should see it.
 */
#include "game/world/SoftBodyContacts.h"

#include "game/ground/Ground.h"
#include "game/objects/Bomb.h"
#include "game/objects/FluidBalloon.h"
#include "game/objects/Switch.h"
#include "game/world/LevelObjects.h"

namespace Fluvo {

namespace {

constexpr float kGap = 0.1f;   // between a body and a wall

// Turns around the part of the speed along the normal and keeps the rest: (3, -2) at the normal
// (0, 1) becomes (3, 2). The normal has to be one unit long.
Vector2 mirrored(Vector2 speed, Vector2 normal) { return speed - normal * (2 * dot(speed, normal)); }

// Returns the speed after a collision: reduced by friction along the wall, and by elasticity away from it.
Vector2 slowed(Vector2 speed, Vector2 normal, const SoftBody::Surface& surface) {
    // Both values are factors: with elasticity 0.5 and friction 0.9, (3, 2) at the normal (0, 1)
    // becomes (2.7, 1). A friction of 1 thus takes nothing away.
    const Vector2 back = normal * dot(speed, normal);
    return back * surface.elasticity + (speed - back) * surface.friction;
}

Vector2 motionOf(const SoftBody::Mass& mass) { return mass.position - mass.previous; }

// Edge i runs from mass i to the next one, and the last edge leads back to mass 0. This needs an
// outline with one corner for each mass, in the same order.
SoftBody::Mass& nextTo(SoftBody& body, int edge) {
    return body.masses()[std::size_t(edge + 1) % body.masses().size()];
}

void press(InteractiveObject& other, Vector2 point) {
    auto* button = dynamic_cast<Switch*>(&other);
    if (!button || !button->isMomentary())
        return;
    button->setOn(true);
    button->pressNearestButton(point);
}

// Null for hard objects, and for soft bodies without a shape.
SoftBody* softBodyIn(InteractiveObject& object) {
    auto* body = dynamic_cast<SoftBody*>(&object);
    return body && !body->masses().empty() ? body : nullptr;
}

}

void SoftBodyContacts::run() {
    const auto& objects = mObjects.all();
    // Soil comes first for the whole list: a body that left sideways gets its removal request
    // here, and the pairs below skip it.
    for (const auto& object : objects)
        if (SoftBody* body = softBodyIn(*object))
            _meetSoil(*body);
    for (std::size_t i = 0; i < objects.size(); ++i) {
        SoftBody* body = softBodyIn(*objects[i]);
        if (!body)
            continue;
        for (std::size_t k = 0; k < objects.size(); ++k) {
            InteractiveObject& other = *objects[k];
            if (k == i || body->isRemovalRequested() || other.isRemovalRequested() ||
                !body->collidesWith(other) || !body->shapes().bounds().intersects(other.shapes().bounds()))
                continue;
            SoftBody* soft = softBodyIn(other);
            if (!soft) {
                _meetObject(*body, other);
            } else if (i > k) {
                // One call tests the corners of its first body only, so both orders are needed.
                // The loops meet a soft pair twice, and i > k lets it through once.
                _meetEdges(*body, *soft);
                _meetEdges(*soft, *body);
            }
        }
    }
}

// Returns true if the body is outside the level. It is removed if it left sideways. Above or below the level,
// it may come back, except in bonus levels.
bool SoftBodyContacts::_leaves(SoftBody& body) const {
    const AABB& world = mGround.field.simulation;
    if (body.shapes().bounds().intersects(world))
        return false;
    const float x = body.getWorldPosition2D().x;
    if (x < world.min.x || x > world.max.x || mGround.rules.bonusLevel)
        body.requestRemoval();
    return true;
}

void SoftBodyContacts::_meetSoil(SoftBody& body) {
    if (_leaves(body))
        return;
    const Soil& soil = mGround.soil;
    bool meetsCoal = false;
    for (SoftBody::Mass& mass : body.masses()) {
        const GridCell cell = soil.grid().getCellAtPosition(mass.position);
        meetsCoal = meetsCoal || soil.at(cell) == kCoal;
        const Soil::Contact contact = soil.contactAt(cell);
        // The clamped cell of a mass beyond the grid is one at the border. The unclamped cell
        // keeps such a mass from being pushed by a wall that it isn't near.
        if (soil.grid().contains(soil.grid().getCellAtPositionUnclamped(mass.position)) &&
            (contact == Soil::Contact::Wall || contact == Soil::Contact::Inside))
            _pushOut(mass, cell);
    }
    body.refreshShapes(false);
    if (auto* balloon = dynamic_cast<FluidBalloon*>(&body); balloon && meetsCoal) {
        balloon->pop(FluidBalloon::Coal);
        return;
    }
    _giveWayToSoil(body);
}

void SoftBodyContacts::_pushOut(SoftBody::Mass& mass, GridCell cell) {
    const Soil& soil = mGround.soil;
    // Deep in the soil, the wall is taken from the cell that the mass came from, or from a wall
    // cell near that one if it was inside too. If the mass came from air or porous soil, or no
    // wall is near, it goes back to its previous place, which also ends its motion.
    if (soil.contactAt(cell) == Soil::Contact::Inside) {
        const GridCell before = soil.grid().getCellAtPosition(mass.previous);
        const Soil::Contact contact = soil.contactAt(before);
        const int near =
            contact == Soil::Contact::Inside ? soil.wallCellNear(before) : soil.grid().indexOf(before);
        const bool isBuried = near < 0;   // no wall is near
        if (isBuried || contact == Soil::Contact::Air || contact == Soil::Contact::Porous) {
            mass.position = mass.previous;
            return;
        }
        cell = soil.grid().cellOf(near);
    }
    const Wall& wall = soil.wallAt(cell);
    const Vector2 normal = wall.normal();
    // Negative behind the wall. At -0.3 the mass is pushed 0.4 along the normal, which leaves it
    // kGap in front.
    const float height = dot(normal, mass.position - wall.start);
    if (height >= kGap)
        return;
    // Read before the position changes, or the push itself would count as motion.
    const Vector2 motion = motionOf(mass);
    mass.position += normal * (kGap - height);
    // A mass that moves into the wall bounces back with half its motion: (0.2, -0.4) at the normal
    // (0, 1) becomes (0.1, 0.2). One that is already leaving keeps its motion.
    mass.previous = mass.position - (dot(motion, normal) <= 0 ? mirrored(motion, normal) * 0.5f : motion);
}

// Moves the body's edges out of spikes of soil and out of moss, which may stick into the body between its
// corners.
void SoftBodyContacts::_giveWayToSoil(SoftBody& body) {
    const Soil& soil = mGround.soil;
    const AABB box = body.shapes().bounds();
    // Rows count downwards, so the first cell is at the top left, where y is largest. The box is a
    // copy: the range of cells stays the same while the probes move the outline.
    const GridCell first = soil.grid().getCellAtPosition({box.min.x, box.max.y});
    const GridCell last = soil.grid().getCellAtPosition({box.max.x, box.min.y});
    const auto probe = [&](Vector2 point) {
        if (!containsPoint(body.shapes().world(0), point))
            return;
        const EdgePoint edge = nearestOnOutline(body.shapes().world(0), point);
        if (edge.edge < 0)
            return;
        // The nearer end gives way more: with a distance of 0.4 and t = 0.25, this mass moves by
        // 0.3 and the next one by 0.1. The previous positions stay, so the shift counts as motion
        // too.
        body.masses()[std::size_t(edge.edge)].position -= edge.normal * (edge.distance * (1 - edge.t));
        nextTo(body, edge.edge).position -= edge.normal * (edge.distance * edge.t);
        body.refreshShapes(false);
    };
    for (int row = first.row; row <= last.row; ++row)
        for (int column = first.column; column <= last.column; ++column) {
            const GridCell cell = {column, row};
            const Soil::Contact contact = soil.contactAt(cell);
            if (contact == Soil::Contact::Wall) {
                probe(soil.wallAt(cell).start);
                probe(soil.wallAt(cell).end());
            } else if (contact == Soil::Contact::Porous) {
                probe(soil.grid().getCellCenter(cell));
            }
        }
}

// A soft body that touches a bomb lights it. Icicles and hot stones pop balloons.
bool SoftBodyContacts::_pricks(SoftBody& body, InteractiveObject& other) {
    if (auto* bomb = dynamic_cast<Bomb*>(&other))
        bomb->explode(false);
    auto* balloon = dynamic_cast<FluidBalloon*>(&body);
    // True tells the caller that the balloon has popped and that it must leave the contact at
    // once. Lighting a bomb doesn't end the contact by itself.
    if (!balloon || !other.letsWindThrough())
        return false;
    balloon->pop(FluidBalloon::Icicle);
    return true;
}

void SoftBodyContacts::_meetObject(SoftBody& body, InteractiveObject& other) {
    // Motion is measured per step, at sixty steps a second: a velocity of 3 becomes 0.05.
    const Vector2 carried = other.getVelocity() / 60;
    for (SoftBody::Mass& mass : body.masses()) {
        const int shape = other.shapes().bounds().contains(mass.position)
                              ? other.shapes().findContaining(mass.position)
                              : -1;
        if (shape < 0)
            continue;
        // The shape of the wind is no obstacle: the mass is handed to the wind and spared the
        // collision below.
        if (shape == other.wind().shape()) {
            other.wind().push(mass.position, mass.previous, mass.force, other.shapes());
            continue;
        }
        if (_pricks(body, other))
            return;
        const EdgePoint edge = nearestOnOutline(other.shapes().world(shape), mass.position);
        const Vector2 motion = mirrored(motionOf(mass) - carried, edge.normal);
        mass.position = edge.point;
        // The mass now sits on the outline. Its previous position is set just so far behind that
        // the mirrored and slowed motion is what remains.
        mass.previous = edge.point - slowed(motion, edge.normal, body.worldSurface());
        press(other, edge.point);
    }
    body.refreshShapes(false);
    _pushCornersOut(body, other);
}

// Finds what the test of the masses misses: a corner of the object that pokes through an edge
// while the masses at both ends are outside.
void SoftBodyContacts::_pushCornersOut(SoftBody& body, InteractiveObject& other) {
    const Vector2 carried = other.getVelocity() / 60;
    for (int shape = 0; shape < other.shapes().count(); ++shape) {
        if (shape == other.wind().shape())
            continue;
        for (const Vector2 corner : Polygon(other.shapes().world(shape))) {
            if (!body.shapes().bounds().contains(corner) || !containsPoint(body.shapes().world(0), corner))
                continue;
            if (_pricks(body, other))
                return;
            const EdgePoint edge = nearestOnOutline(body.shapes().world(0), corner);
            if (edge.edge < 0)
                continue;
            SoftBody::Mass &a = body.masses()[std::size_t(edge.edge)], &b = nextTo(body, edge.edge);
            const Vector2 motion = (motionOf(a) + motionOf(b)) * 0.5f - carried;
            const Vector2 after = slowed(mirrored(motion, edge.normal), edge.normal, body.worldSurface());
            for (SoftBody::Mass* mass : {&a, &b}) {
                // Both ends move by the full distance, so the edge shifts without turning until it
                // touches the corner. They leave with one common motion, made from the mean of
                // their own.
                mass->position -= edge.normal * edge.distance;
                mass->previous = mass->position - after;
            }
            press(other, edge.point);
            body.refreshShapes(false);
        }
    }
}

// The corners of one body push against the edges of the other. Both give way, the lighter one more.
void SoftBodyContacts::_meetEdges(SoftBody& body, SoftBody& other) {
    constexpr float kApart = 0.001f;
    for (SoftBody::Mass& corner : body.masses()) {
        if (!other.shapes().bounds().contains(corner.position) ||
            !containsPoint(other.shapes().world(0), corner.position))
            continue;
        const EdgePoint edge = nearestOnOutline(other.shapes().world(0), corner.position);
        if (edge.edge < 0)
            continue;
        SoftBody::Mass &a = other.masses()[std::size_t(edge.edge)], &b = nextTo(other, edge.edge);
        // A mass of 0 can't be moved, and one such end fixes the whole edge. If both sides are
        // fixed, nothing can give way, and `weight` below would be 0.
        const float mine = corner.mass, theirs = a.mass > 0 && b.mass > 0 ? a.mass + b.mass : 0;
        if (mine == 0 && theirs == 0)
            continue;
        const Vector2 motion = motionOf(corner) - (motionOf(a) + motionOf(b)) * 0.5f;
        const float depth = edge.distance + (mine == 0 || theirs == 0 ? kApart : 0);
        // With mine = 1 and theirs = 2, the corner takes two thirds: of a depth of 0.3 it moves
        // 0.2, and the ends of the edge divide 0.1 between them by t.
        const float myShare = mine == 0 ? 0 : theirs == 0 ? 1 : theirs / (mine + theirs);
        const auto move = [&](SoftBody::Mass& mass, float way) {
            if (mass.mass > 0) {
                mass.position += edge.normal * way;
                // The previous position moves along, so that separating the bodies adds no speed.
                mass.previous += edge.normal * way;
            }
        };
        move(corner, depth * myShare);
        move(a, -depth * (1 - myShare) * (1 - edge.t));
        move(b, -depth * (1 - myShare) * edge.t);

        const float apart = dot(motion, edge.normal);
        if (apart > 0.0001f)
            continue;
        const float weight = (mine > 0 ? 1 / mine : 0) + (theirs > 0 ? 1 / theirs : 0);
        const Vector2 along(-edge.normal.y, edge.normal.x);
        const SoftBody::Surface& surface = body.worldSurface();
        // With mine = 1, theirs = 1, elasticity 0.5 and apart = -0.3, the push along the normal is
        // 1.5 * 0.3 / 2 = 0.225. The corner gains it and the edge loses it, so they part at 0.15.
        const Vector2 push = edge.normal * (-(1 + surface.elasticity) * apart / weight) -
                             along * (surface.friction * dot(motion, along) / weight);
        if (mine > 0)
            corner.previous -= push;
        if (theirs > 0) {
            a.previous += push;
            b.previous += push;
        }
    }
    // Up to here, the corners were tested against the outline as it was before the first of them
    // moved it.
    body.refreshShapes(false);
    other.refreshShapes(false);
}

}
