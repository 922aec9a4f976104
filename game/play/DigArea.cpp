/*
 * Turns touches into queued touch events for the level's world, at once or after a delay. While
 * the view moves or input is locked, update() records fingers in mEarly; afterwards the first
 * _dig() of a finger moves it to mFingers and replays its record. Fingers lifted too early leave
 * their lines in mLifted, which digLifted() digs as soon as the view stands still. A finger is in
 * mFingers or in mEarly, not in both.
 */
#include "game/play/DigArea.h"

#include "game/play/Stage.h"
#include "game/world/fingers/LevelFingers.h"

#include <algorithm>
#include <utility>

namespace Fluvo {

using Tessaro::Vector2;

std::vector<DigArea::Finger>::iterator DigArea::_find(int id) {
    return std::find_if(mFingers.begin(), mFingers.end(), [id](const Finger& f) { return f.id == id; });
}

void DigArea::update(const Tessaro::Widget_FingerCatcher& area) {
    const bool isShowing = mStage.isInputLocked || mStage.camera.isMoving();
    const bool isDecided = mStage.attempt.isDecided();
    if (isShowing && !area.getFingers().empty() && !mStage.isInputLocked)
        mStage.camera.hurry();
    if (isDecided && !isShowing)
        for (Finger& finger : mFingers)   // nothing may be dug after a win or a loss
            _take(finger);
    for (const Touch& touch : area.getFingers())
        isShowing || isDecided ? _wait(touch) : _dig(touch);
    for (const Touch& touch : area.getReleased()) {
        if (mEarly.count(touch.id)) {
            // Records the last position before the record is taken, as the finger may have moved
            // since the previous frame.
            _wait(touch);
            mLifted.push_back({touch, _takeEarly(touch.id)});
        }
        if (const auto known = _find(touch.id); known != mFingers.end()) {
            // A finger that is done was either taken already or never put down in the level, so it
            // must not send a touch-up.
            if (!known->isDone)
                mStage.world->queueTouchUp(touch.id, mStage.camera.camera().screenToWorld(touch.position));
            mFingers.erase(known);
        }
    }
}

void DigArea::levelBuilt() {
    mLifted.clear();
    // A finger that only rested has a single point, which _wait() renews in the new level, so it
    // may still dig there.
    for (auto& [id, early] : mEarly)
        early.isOver = early.isOver || early.way.size() > 1;
}

void DigArea::_wait(const Touch& touch) {
    if (_find(touch.id) != mFingers.end())
        return;
    const Tessaro::Camera view = mStage.camera.getNextView();
    Early& early = mEarly.try_emplace(touch.id, Early{touch.start}).first->second;
    if (early.isOver)
        return;
    const Vector2 below = view.screenToWorld(early.position);
    // While the finger rests, its only point is replaced each time, so it follows the view, and
    // restSeconds keeps up with the touch. Both stay fixed from the first movement on.
    if (early.way.size() < 2) {
        early.way = {below};
        early.restSeconds = touch.seconds;
    } else if (distance(below, early.way.back()) > LevelFingers::kFinger) {   // the view moves away
        // The copy is stored before isOver is set, because _begin() refuses lines that are over.
        mLifted.push_back({touch, early});
        early.isOver = true;
    }
    if (touch.position != early.position) {
        early.position = touch.position;
        early.way.push_back(view.screenToWorld(touch.position));
    }
}

DigArea::Early DigArea::_takeEarly(int id) {
    // An unknown ID yields an empty record here, which tells _begin() that the finger is new.
    Early early = std::move(mEarly[id]);
    mEarly.erase(id);
    return early;
}

bool DigArea::digLifted(float dt) {
    if (mStage.isInputLocked || mStage.camera.isMoving()) {
        // Waiting lines grow older, so that _begin() can refuse them. A line begun after 1 s of
        // rest is too old once its touch has reached 3 s.
        for (Line& line : mLifted)
            line.touch.seconds += dt;
        return false;
    }
    bool hasDug = false;
    for (const Line& line : std::exchange(mLifted, {}))
        if (!mStage.attempt.isDecided() && _isLine(line.early))
            if (const Finger finger = _begin(line.touch, line.early); !finger.isDone) {
                mStage.world->queueTouchUp(finger.id, finger.position);
                hasDug = true;
            }
    return hasDug;
}

// Returns false for taps, such as a tap that hurries the presentation.
bool DigArea::_isLine(const Early& early) {
    return std::any_of(early.way.begin(), early.way.end(), [&](Vector2 place) {
        return distance(early.way.front(), place) > LevelFingers::kFinger;
    });
}

DigArea::Finger DigArea::_begin(const Touch& touch, Early early) {
    constexpr float kHaste = 2;   // seconds
    // Without a record, a finger in its first moment begins where it was put down. An older one,
    // such as a finger still held after letGo(), begins where it is now.
    if (early.way.empty())
        early.way.push_back(
            mStage.camera.camera().screenToWorld(touch.seconds == 0 ? touch.start : touch.position));
    Finger finger = {touch.id, early.way.front()};
    const bool isHasty = early.way.size() < 2 || touch.seconds - early.restSeconds < kHaste;
    finger.isDone = early.isOver || !isHasty;
    if (finger.isDone)
        return finger;
    // Only fingers that aren't done get this far, so each touch-down is matched by a later
    // touch-up or touch-taken.
    mStage.world->queueTouchDown(touch.id, finger.position);
    for (std::size_t i = 1; i < early.way.size(); ++i)
        mStage.world->queueTouchMoved(touch.id, early.way[i], std::exchange(finger.position, early.way[i]));
    return finger;
}

void DigArea::_dig(const Touch& touch) {
    auto known = _find(touch.id);
    if (known == mFingers.end())
        known = mFingers.insert(known, _begin(touch, _takeEarly(touch.id)));
    const Vector2 place = mStage.camera.camera().screenToWorld(touch.position);
    if (!known->isDone && place != known->position)
        mStage.world->queueTouchMoved(touch.id, place, std::exchange(known->position, place));
}

void DigArea::_take(Finger& finger) {
    if (!std::exchange(finger.isDone, true) && mStage.world)
        mStage.world->queueTouchTaken(finger.id, finger.position);
}

void DigArea::letGo() {
    for (Finger& finger : mFingers)
        _take(finger);
    mFingers.clear();
    mEarly.clear();
    mLifted.clear();
}

}
