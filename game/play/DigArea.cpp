#include "game/play/DigArea.h"

#include "engine/ui/widgets/Widget_FingerCatcher.h"
#include "game/play/Stage.h"

#include <algorithm>
#include <utility>

namespace Fluvo {

void DigArea::update(const Tessaro::Widget_FingerCatcher& area) {
    const Tessaro::Camera& camera = mStage.camera.camera();
    const auto find = [this](int id) {
        return std::find_if(mFingers.begin(), mFingers.end(), [id](const Finger& f) { return f.id == id; });
    };
    if (mStage.isInputLocked || mStage.camera.isMoving()) {
        if (!area.getFingers().empty() && !mStage.isInputLocked)
            mStage.camera.hurry();
    } else if (mStage.attempt.isDecided()) {
        for (Finger& finger : mFingers)   // what is shown from now on stays whole
            _take(finger);
    } else {
        for (const auto& touch : area.getFingers()) {
            auto known = find(touch.id);
            if (known == mFingers.end()) {
                const Vector2 start = camera.screenToWorld(touch.seconds == 0 ? touch.start : touch.position);
                mStage.world->queueTouchDown(touch.id, start);
                known = mFingers.insert(known, {touch.id, start});
            }
            if (known->isDone)
                continue;
            const Vector2 place = camera.screenToWorld(touch.position);
            if (place == known->position)
                continue;
            mStage.world->queueTouchMoved(touch.id, place, known->position);
            known->position = place;
        }
    }
    for (const auto& touch : area.getReleased())
        if (const auto known = find(touch.id); known != mFingers.end()) {
            if (!known->isDone)
                mStage.world->queueTouchUp(touch.id, camera.screenToWorld(touch.position));
            mFingers.erase(known);
        }
}

void DigArea::_take(Finger& finger) {
    if (!std::exchange(finger.isDone, true) && mStage.world)
        mStage.world->queueTouchTaken(finger.id, finger.position);
}

void DigArea::letGo() {
    for (Finger& finger : mFingers)
        _take(finger);
    mFingers.clear();
}

}
