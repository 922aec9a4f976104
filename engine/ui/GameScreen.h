#pragma once

#include "engine/actions/ActionContainer.h"
#include "engine/actions/ActionTimeline.h"
#include "engine/core/Lifetime.h"
#include "engine/core/PropertyList.h"

namespace Tessaro {

class PopupControl;
class WidgetManager;

// One screen or popup on the stack. The screen manager creates it, calls the functions below and deletes it;
// a screen never does that itself.
class GameScreen {
public:
    explicit GameScreen(int screenId);
    virtual ~GameScreen() = default;
    GameScreen(const GameScreen&) = delete;
    GameScreen& operator=(const GameScreen&) = delete;

    int getScreenId() const { return mScreenId; }
    const Lifetime& getLifetime() const { return mLifetime; }   // for LivePtr: two screens can share an id

    // In this order, but it may be covered and uncovered any number of times. Covered: by another screen.
    virtual void loadPropertyList(const PropertyList&) {}
    virtual void enter() = 0;
    virtual void covered() {}
    virtual void uncovered() {}
    virtual void exit() = 0;

    // Frame.
    virtual void update(bool isTop, float dt) = 0;
    virtual void runScreenActions(float dt);   // replaces update while mScreenActions isn't empty
    virtual void draw(int pass) = 0;

    // Input, in pixels. A touch that the system cancels ends like any other.
    virtual void touchDown(int, Vector2) {}
    virtual void touchMoved(int, Vector2, Vector2) {}   // the new position, the one before
    virtual void touchUp(int, Vector2) {}
    virtual bool adoptsFingers() {
        return false;
    }   // true: a finger that already moves counts as a new touch
    virtual void accelerometer(float, float, float) {}
    virtual bool blocksInput() { return true; }   // false: the screen below gets it, too
    virtual void back() {}                        // the back key
    virtual void turnWheel(float notches);        // of a mouse; above 0: away from the player

    virtual void startMusic() {}
    virtual void transitionStateChanged(int) {}   // see ScreenTransition::State
    virtual void reloadGraphics() {}
    virtual bool handlePushCommand(const PropertyList&) {
        return true;
    }   // from a script that closes it; returns whether to pop it
    virtual void setUpdateSuspended(bool suspended) { mUpdateSuspended = suspended; }

    // True: loadPropertyList and enter run on the loading thread, which has a graphics context of its own.
    virtual bool wantsAsyncLoad() { return false; }
    virtual void asyncLoadFinished() {}   // any screen has finished loading

    virtual WidgetManager* getWidgetManager() { return nullptr; }
    virtual PopupControl* getPopupControl() { return nullptr; }

protected:
    friend class ScreenManager;
    friend class ScreenStack;

    bool mClosing = false;   // set by the screen, so that it closes only once
    bool mCanBePopped = true;
    bool mUpdateScreensBelow = true;
    bool mDrawScreensBelow = true;   // only the top screen's value counts
    bool mUpdateSuspended = false;
    bool mHoldsTransitions = false;   // while it is on top, transitions wait for mTransitionsReleased
    bool mTransitionsReleased = false;
    ActionConcurrent mScreenActions;   // the screen isn't updated until they have finished
    ActionTimeline mTimeline{3};       // updated by the screen itself

private:
    const int mScreenId;
    Lifetime mLifetime;
};

}
