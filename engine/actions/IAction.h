#pragma once

#include "engine/core/SharedPtr.h"

namespace Tessaro {

// Something that takes time: it is stepped once a frame until it reports that it has finished.
class IAction {
public:
    virtual ~IAction() = default;

    bool execute(float dt);   // one frame; true: finished
    void beginOnce(float dt);
    virtual void restart() { mStarted = false; }   // the next frame starts it again from its beginning

    // Called after each frame's step, once everything else of the tree has been stepped.
    virtual void afterStep(float) {}

    virtual int getActionUnits() const { return 1; }       // how many actions are still to run
    virtual bool isNonBlocking() const { return false; }   // a sequence goes on to the next one meanwhile
    virtual bool shouldDetach() const { return false; }    // repeats without end, so nobody waits for it
    virtual void notify([[maybe_unused]] bool waitForLoop) {}   // asks an endless action to stop

protected:
    virtual void begin(float) {}       // once in its life
    virtual void start(float) {}       // after that, and again after each restart
    virtual bool step(float dt) = 0;   // true: finished

private:
    bool mBegan = false;
    bool mStarted = false;
};

}
