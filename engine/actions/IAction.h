#pragma once

#include "engine/core/SharedPtr.h"

namespace Tessaro {

// Something that takes time. It is stepped once a frame until it reports that it has finished.
class IAction {
public:
    virtual ~IAction() = default;

    bool execute(float dt);   // steps it once; true: finished
    void beginOnce(float dt);
    virtual void restart() { mStarted = false; }   // the next execute() starts from the beginning

    // Called in each frame, after all actions of the tree have been stepped.
    virtual void afterStep(float) {}

    virtual int getActionUnits() const { return 1; }   // how many actions are still to run
    // True: a sequence starts its next action at the same time.
    virtual bool isNonBlocking() const { return false; }
    // True: the action repeats endlessly, so nothing waits for its end.
    virtual bool shouldDetach() const { return false; }
    virtual void notify([[maybe_unused]] bool waitForLoop) {}   // asks an endless action to stop

protected:
    virtual void begin(float) {}       // called only once, even if the action restarts
    virtual void start(float) {}       // called after begin(), and again after each restart
    virtual bool step(float dt) = 0;   // true: finished

private:
    bool mBegan = false;
    bool mStarted = false;
};

}
