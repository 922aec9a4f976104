#pragma once

#include "engine/actions/ActionContainer.h"
#include "engine/actions/ActionTimeline.h"
#include "engine/core/Lifetime.h"
#include "engine/core/PropertyList.h"

namespace Tessaro {

class PopupControl;
class WidgetManager;

// One screen or popup on the stack. Only the screen manager creates and deletes screens.
class GameScreen {
public:
    explicit GameScreen(int screenId);
    virtual ~GameScreen() = default;
    GameScreen(const GameScreen&) = delete;
    GameScreen& operator=(const GameScreen&) = delete;

    int getScreenId() const { return mScreenId; }
    const Lifetime& getLifetime() const { return mLifetime; }   // for LivePtr

    // Called in this order. Another screen may cover and uncover this one any number of times.
    virtual void loadPropertyList(const PropertyList&) {}
    virtual void enter() = 0;
    virtual void covered() {}
    virtual void uncovered() {}
    virtual void exit() = 0;

    // Called in every frame.
    virtual void update(bool isTop, float dt) = 0;
    virtual void runScreenActions(float dt);   // replaces update while mScreenActions isn't empty
    virtual void draw(int pass) = 0;

    // Input, in pixels. If the system cancels a touch, touchUp is called.
    virtual void touchDown(int, Vector2) {}
    virtual void touchMoved(int, Vector2, Vector2) {}   // finger, new position, previous position
    virtual void touchUp(int, Vector2) {}
    virtual bool adoptsFingers() {
        return false;
    }   // true: a moving finger whose touchDown this screen has missed counts as a new touch
    virtual void accelerometer(float, float, float) {}
    virtual bool blocksInput() { return true; }   // false: the screen below gets the input, too
    virtual void back() {}                        // the back key
    virtual void turnWheel(float notches);        // of a mouse; above 0: away from the player

    virtual void startMusic() {}
    virtual void transitionStateChanged(int) {}   // see ScreenTransition::State
    virtual void reloadGraphics() {}
    virtual bool handlePushCommand(const PropertyList&) {
        return true;
    }   // called when a script wants to close this screen; false: it stays open
    virtual void setUpdateSuspended(bool suspended) { mUpdateSuspended = suspended; }

    // True: loadPropertyList and enter run on the loading thread, which has a graphics context of its own.
    virtual bool wantsAsyncLoad() { return false; }
    virtual void asyncLoadFinished() {}   // told to all screens when one has been loaded in the background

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
    bool mHoldsTransitions = false;   // if on top, transitions stand still until mTransitionsReleased
    bool mTransitionsReleased = false;
    ActionConcurrent mScreenActions;   // the screen isn't updated until they have finished
    ActionTimeline mTimeline{3};       // updated by the screen itself

private:
    const int mScreenId;
    Lifetime mLifetime;
};

}
