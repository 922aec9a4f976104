#include "game/world/fingers/LevelFingers.h"

#include "game/objects/Collectible.h"
#include "game/world/LevelObjects.h"
#include "game/world/fingers/SoilCutter.h"
#include "game/world/winning/LevelChallenges.h"

#include <algorithm>
#include <utility>

namespace Fluvo {

void LevelFingers::work(const Skill& skill) {
    mSkill = skill;
    for (const FingerReport& touch : mQueue)
        switch (touch.kind) {
        case FingerReport::Down:
            _down(touch);
            break;
        case FingerReport::Moved:
            _move(touch);
            break;
        case FingerReport::Up:
            _up(touch);
            break;
        case FingerReport::Taken:
            _take(touch);
            break;
        }
    mQueue.clear();
}

void LevelFingers::_tell(const FingerReport& touch, bool hit) {
    const bool works = hit || mSkill.hasTool;
    mWorkCount += works;
    if (mListener)
        mListener->fingerWorked({touch.finger, touch.kind, touch.previous, touch.position, works});
}

bool LevelFingers::_dig(Finger& finger, const FingerReport& touch) {
    constexpr float kTremble = 2;
    constexpr float kChannel = 3 * kFinger;   // a shorter line may be a tap that slipped
    Vector2 from = touch.previous;
    if (mSkill.drawsLines && !finger.hasLeftStart) {
        if (distance(finger.start, touch.position) < kTremble)
            return false;
        finger.hasLeftStart = true;
        from = finger.start;
    }
    const float radius = mSkill.radius;
    MaterialSet dug = mCutter.dig(from, touch.position, mSkill.diggable, radius, {kSides, kRoof});
    if (_passesSurface(finger, from, touch.position)) {
        const Vector2 top(finger.shaft, mCutter.getSurface());
        dug |= mCutter.dig(top, top - Vector2(0, radius), mSkill.diggable, radius, {kSides, 0});
    }
    const bool hasDug = has(dug, kDirt);
    mStrokeCount += hasDug && !finger.hasDug;
    mHasDugChannel |= hasDug && distance(finger.start, touch.position) > kChannel;
    finger.hasDug = finger.hasDug || hasDug;
    if (hasDug)
        _count(finger);
    return hasDug;
}

// Whether the finger has come out of the ground, or gone into it. Along the surface, it does neither.
bool LevelFingers::_passesSurface(Finger& finger, Vector2 from, Vector2 to) const {
    const float surface = mCutter.getSurface();
    if ((from.y > surface) != (to.y > surface))
        finger.shaft = lerp(from, to, (surface - from.y) / (to.y - from.y)).x;
    const bool isOutside = to.y > surface + (finger.isOutside ? 0 : mSkill.radius);
    return std::exchange(finger.isOutside, isOutside) != isOutside;
}

// Counts a finger as a touch when it begins to dig. If it continues a stroke that was interrupted, it isn't
// counted again.
void LevelFingers::_count(Finger& finger) {
    constexpr float kNear = 3 * kFinger;
    if (std::exchange(finger.isCounted, true))
        return;
    if (mTaken && distance(*mTaken, finger.start) < kNear)
        mTaken.reset();
    else
        mChallenges.onTouch();
}

bool LevelFingers::isDrawing() const {
    return mTaken || std::any_of(mFingers.begin(), mFingers.end(),
                                 [](const auto& finger) { return finger.second.isCounted; });
}

void LevelFingers::_take(const FingerReport& touch) {
    if (const auto found = mFingers.find(touch.finger); found != mFingers.end() && found->second.isCounted)
        mTaken = touch.position;
    _up(touch);
}

void LevelFingers::_down(const FingerReport& touch) {
    if (mFingers.count(touch.finger))   // the end of the last touch got lost
        _up(touch);
    Finger& finger = mFingers[touch.finger];
    finger.start = touch.position;
    finger.isOutside = touch.position.y > mCutter.getSurface();
    bool hit = false;
    if (InteractiveObject* object = findAt(touch.position)) {
        if (!_pop(object)) {
            finger.holds = finger.presses = true;
            finger.object = object;
            object->touchDown(touch.position);
            hit = true;
        }
    } else if (mSkill.hasTool) {
        mTools[touch.finger] = touch.position;
        ++mStrokeCount;
        _count(finger);
    } else {
        hit = _dig(finger, touch);
    }
    _tell(touch, hit);
}

// Returns where a finger begins to dig after it has let go of an object. A balloon can be held from a
// distance, so the finger begins at the balloon's edge. Otherwise soil would stay between the balloon and the
// dug channel, and hold the balloon back.
Vector2 LevelFingers::_digStart(const InteractiveObject& held, Vector2 finger) {
    return held.getType() == ObjectType::Balloon ? held.shapes().nearestEdge(finger).point : finger;
}

// Returns the object that the finger touches now. Only the one on which it went down reacts to it, so nobody
// opens a tap or pops a balloon in passing, or takes a board out of another finger's hand.
InteractiveObject* LevelFingers::_slide(Finger& finger, InteractiveObject& held, const FingerReport& touch) {
    if (finger.presses) {
        if (_findLeader(held) == &finger)
            held.touchMoved(touch.position, touch.previous);
        if (held.keepsFinger(touch.position))
            return &held;
    }
    InteractiveObject* next = findAt(touch.position);
    if (next != &held && std::exchange(finger.presses, false)) {
        held.touchLeft(touch.position);
        _keepPressed(held);
    }
    return next;
}

// Several fingers can press an object, but it follows only one of them. Returns null if there is none.
const LevelFingers::Finger* LevelFingers::_findLeader(const InteractiveObject& object) const {
    for (const auto& [id, finger] : mFingers)
        if (finger.presses && finger.object.get() == &object)
            return &finger;
    return nullptr;
}

// One finger has let go of a tap or a board, but another one may still hold it.
void LevelFingers::_keepPressed(InteractiveObject& object) {
    if (const Finger* other = _findLeader(object); other && object.keepsFinger(other->start))
        object.touchDown(other->start);
}

void LevelFingers::_move(const FingerReport& touch) {
    const auto found = mFingers.find(touch.finger);
    if (found == mFingers.end())
        return;
    Finger& finger = found->second;
    FingerReport from = touch;
    if (InteractiveObject* held = finger.object.get(); held && finger.holds) {
        InteractiveObject* next = _slide(finger, *held, touch);
        if (next && !_pop(next)) {
            finger.object = next;
            finger.start = touch.position;
            _tell(touch, true);
            return;
        }
        finger.start = _digStart(*held, touch.previous);
        from.previous = finger.start;
    }
    finger.holds = false;
    bool hit = false;
    if (mSkill.removesDecorations)
        _pop(findAt(touch.position));
    if (!mSkill.hasTool)
        hit = _dig(finger, from);
    else if (const auto tool = mTools.find(touch.finger); tool != mTools.end())
        tool->second = touch.position;
    _tell(touch, hit);
}

void LevelFingers::_up(const FingerReport& touch) {
    mTools.erase(touch.finger);
    const auto found = mFingers.find(touch.finger);
    if (found == mFingers.end())
        return;
    const Finger finger = found->second;
    mFingers.erase(found);
    InteractiveObject* held = finger.holds ? finger.object.get() : nullptr;
    if (held && finger.presses) {
        held->touchUp(touch.position);
        _keepPressed(*held);
    }
    _tell({touch.finger, FingerReport::Up, touch.previous, touch.position, false}, held != nullptr);
}

// Removes a decoration, if fingers can do this.
bool LevelFingers::_pop(InteractiveObject* object) {
    if (!object || !mSkill.removesDecorations || object->getType() != ObjectType::Details)
        return false;
    mObjects.remove(*object);
    return true;
}

// A lost thing can't be touched through the soil above it: the finger digs.
bool LevelFingers::_isBuried(const InteractiveObject& object) {
    return object.getType() == ObjectType::Collectible &&
           static_cast<const Collectible&>(object).getState() != Collectible::Free;
}

// Returns the newest object under the finger, or else the nearest one within reach.
InteractiveObject* LevelFingers::findAt(Vector2 point) const {
    constexpr float kToolReach = 0.5f;   // units from an object at which a tool still touches it
    InteractiveObject* nearest = nullptr;
    float distance = 9999.9f;
    const auto& objects = mObjects.all();
    for (auto it = objects.rbegin(); it != objects.rend(); ++it) {
        InteractiveObject& object = **it;
        const bool isDetail = mSkill.removesDecorations && object.getType() == ObjectType::Details;
        if ((!object.isInteractive() && !isDetail) || _isBuried(object))
            continue;
        const AABB& box = object.shapes().bounds();
        const float margin = mSkill.hasTool ? kToolReach : object.getTouchRadius();
        const Vector2 around(margin, margin);
        if (!AABB(box.min - around, box.max + around).contains(point))
            continue;
        if (isDetail || object.shapes().findContaining(point) >= 0)
            return &object;
        const float away = object.shapes().nearestEdge(point).distance;
        if (away >= distance || away > margin)
            continue;
        nearest = &object;
        distance = away;
    }
    return nearest;
}

}
