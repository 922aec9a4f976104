#pragma once

#include "engine/actions/ActionContainer.h"
#include "engine/actions/ActionTimeline.h"
#include "engine/core/Lifetime.h"
#include "engine/core/PropertyList.h"

namespace Tessaro {

class PopupControl;
class WidgetManager;

// One screen or popup on the stack. The screen manager makes it, drives it through the operations below and
// deletes it; a screen never does any of that itself.
class GameScreen {
public:
    explicit GameScreen(int screenId);
    virtual ~GameScreen() = default;
    GameScreen(const GameScreen&) = delete;
    GameScreen& operator=(const GameScreen&) = delete;

    int getScreenId() const { return mScreenId; }
    const Lifetime& getLifetime() const { return mLifetime; }   // for LivePtr: two screens can share an id

    // Life: the properties of its push, then onto the stack; covered and uncovered while it lies there.
    virtual void loadPropertyList(const PropertyList&) {}
    virtual void enter() = 0;
    virtual void covered() {}
    virtual void uncovered() {}
    virtual void exit() = 0;

    // Frame.
    virtual void update(bool isTop, float dt) = 0;
    virtual void runScreenActions(float dt);   // in place of update while mScreenActions has any
    virtual void draw(int pass) = 0;

    // Input, in pixels. A cancelled touch ends like any other.
    virtual void touchDown(int, Vector2) {}
    virtual void touchMoved(int, Vector2, Vector2) {}   // the new position, the one before
    virtual void touchUp(int, Vector2) {}
    virtual bool adoptsFingers() { return false; }   // true: one that moves came down when it is first heard
    virtual void accelerometer(float, float, float) {}
    virtual bool blocksInput() { return true; }   // false: the screen below hears it too
    virtual void back() {}                        // the back key
    virtual void turnWheel(float notches);        // of a mouse, above 0 away from the player; for its widgets

    virtual void startMusic() {}
    virtual void transitionStateChanged(int) {}   // see ScreenTransition::State
    virtual void reloadGraphics() {}
    virtual bool handlePushCommand(const PropertyList&) { return true; }   // a script closes it: pop it?
    virtual void setUpdateSuspended(bool suspended) { mUpdateSuspended = suspended; }

    // Such a screen gets its properties and enters on the loading thread, with a graphics context of its own.
    virtual bool wantsAsyncLoad() { return false; }
    virtual void asyncLoadFinished() {}   // to every screen, whichever it was that loaded

    virtual WidgetManager* getWidgetManager() { return nullptr; }
    virtual PopupControl* getPopupControl() { return nullptr; }

protected:
    friend class ScreenManager;
    friend class ScreenStack;

    bool mClosing = false;   // the screen's own guard against closing twice
    bool mCanBePopped = true;
    bool mUpdateScreensBelow = true;
    bool mDrawScreensBelow = true;   // looked at in the top screen alone
    bool mUpdateSuspended = false;
    bool mHoldsTransitions = false;   // a transition waits until it is ready, while it is on top
    bool mTransitionsReleased = false;
    ActionConcurrent mScreenActions;   // stop the screen's update until they have finished
    ActionTimeline mTimeline{3};       // stepped by the screen's own update

private:
    const int mScreenId;
    Lifetime mLifetime;
};

}
