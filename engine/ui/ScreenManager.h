#pragma once

#include "engine/core/PropertyList.h"
#include "engine/ui/ScreenChange.h"
#include "engine/ui/ScreenTransition.h"

#include <functional>
#include <memory>
#include <vector>

namespace Tessaro {

class GameScreen;

struct TouchRecord {
    enum Phase { kBegan, kMoved, kEnded };
    Phase phase;
    int fingerId;
    Vector2 position;   // pixels
    Vector2 previous;   // of a moved touch
};

// Sees every frame and every touch beside the screens.
class ScreenObserver {
public:
    virtual ~ScreenObserver() = default;
    virtual void beforeUpdate(float) {}
    virtual void afterUpdate(float) {}
    virtual void beforeDraw() {}
    virtual void afterDraw() {}
    virtual bool interceptTouch(const TouchRecord&) { return false; }   // true: no screen hears of it
};

// The stack of live screens. Nobody builds or deletes a screen: whoever wants another one on top asks for a
// change, which runs in the next update, or as soon as its cover hides the view.
//
//     ScreenManager::change({.closesAll = true, .opens = {{kScreenLocationMap, {{"Location",
//     "location1"}}}}});
class ScreenManager {
public:
    ScreenManager() = delete;

    // A loader names the maker of a screen id, or null. Loaders of lower priority are asked first.
    using ScreenMaker = std::unique_ptr<GameScreen> (*)();
    using ScreenLoader = ScreenMaker (*)(int screenId);
    static void addScreenLoader(ScreenLoader loader, int priority);

    // False, with no cover and no change, when one of the new screens doesn't exist. The top screen, which
    // may have begun to close, then goes on.
    static bool change(ScreenChange change);
    static bool isScreenQueued(int screenId);
    static bool isChanging();   // somebody has asked for a change that hasn't run yet, or isn't seen yet

    // The same in steps. They gather until they are committed, or until a transition hides the view.
    static void pushScreen(int screenId, const PropertyList& properties = {});
    static void popAllScreens();
    static bool commitScreenChanges();

    static void requestBack();   // the back key: told to the top screen in the next update

    static GameScreen* peekTop();                         // null when there is none
    static GameScreen* getScreenAt(int index);            // from the bottom
    static GameScreen* getScreenWithName(int screenId);   // the lowest one, or null
    static int getStackSize();

    static bool startTransition(int type, const PropertyList& parameters,
                                float duration);   // commits under it
    static bool isTransitionActive();
    static bool isWaitingForPictures();   // behind a closed cover

    // Called by the shell. While a screen loads in the background these two run only the loading overlay.
    static void update(float dt);
    static void draw();
    static void setDrawPassCount(int passes);
    static void touchDown(int fingerId, Vector2 position);   // positions from 0 to 1 of the view
    static void touchMoved(int fingerId, Vector2 position, Vector2 previous);
    static void touchUp(int fingerId, Vector2 position);
    static void accelerometer(float x, float y, float z);
    static void turnWheel(float notches);
    static void setObserver(ScreenObserver* observer);
    static void shutDown();   // ends every screen and forgets the loaders

    // `thread` runs `load` beside the main thread, with a graphics context of its own, and then, in any case,
    // `finished`; the overlay screen is shown meanwhile. Without one, every screen loads on the main thread.
    using LoadingThread = void (*)(std::function<void()> load, std::function<void()> finished);
    static void setLoadingThread(LoadingThread thread, int overlayScreenId);
    static bool isLoading();

    // Screens above the stack. The loading overlay counts how often it was asked for.
    static void initLoadingOverlay(int screenId);
    static void destroyLoadingOverlay();
    static void initDebugOverlay(int screenId);
    static void destroyDebugOverlay();

private:
    struct State;
    static State& _state();

    static void _updateScreen(GameScreen& screen, bool isTop, float dt);
    static void _updateStack(float dt);
    static void _updateScreens(float dt);
    static void _startCover(ScreenChange change);
    static void _updateTransitions(float dt);
    static void _changeTransitionState(int state);
    static void _drawTransitions();
    static void _touch(TouchRecord touch);
};

}
