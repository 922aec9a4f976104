/*
 * Runs an action's hooks in order: begin() once in its life, start() on the first execute() and
 * after each restart(), then step().
 */
#include "engine/actions/IAction.h"

namespace Tessaro {

void IAction::beginOnce(float dt) {
    if (mBegan)
        return;
    mBegan = true;
    begin(dt);
}

bool IAction::execute(float dt) {
    beginOnce(dt);
    if (!mStarted) {
        mStarted = true;
        start(dt);
    }
    return step(dt);
}

}
