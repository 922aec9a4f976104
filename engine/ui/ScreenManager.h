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
    Vector2 previous;   // only for kMoved
};

// An observer is called for every frame and every touch, in addition to the screens.
class ScreenObserver {
public:
    virtual ~ScreenObserver() = default;
    virtual void beforeUpdate(float) {}
    virtual void afterUpdate(float) {}
    virtual void beforeDraw() {}
    virtual void afterDraw() {}
    virtual bool interceptTouch(const TouchRecord&) { return false; }   // true: the screens aren't told
};

// The stack of open screens. Only the manager creates and deletes screens. To open or close screens, call
// `change`. This takes effect in the next update, or as soon as the transition hides the view.
//
//     ScreenManager::change(
//         {.closesAll = true, .opens = {{kScreenLocationMap, {{"Location", "location1"}}}}});
class ScreenManager {
public:
    ScreenManager() = delete;

    // A loader returns the function that creates a screen, or null for an unknown id. Loaders of lower
    // priority are asked first.
    using ScreenMaker = std::unique_ptr<GameScreen> (*)();
    using ScreenLoader = ScreenMaker (*)(int screenId);
    static void addScreenLoader(ScreenLoader loader, int priority);

    // False if one of the new screens doesn't exist. Then nothing changes, and the top screen stays open even
    // if it had begun to close.
    static bool change(ScreenChange change);
    static bool isScreenQueued(int screenId);
    static bool isChanging();   // a change is waiting, or a transition is running

    // These build a change step by step. It takes effect after commitScreenChanges(), or when any transition
    // hides the view.
    static void pushScreen(int screenId, const PropertyList& properties = {});
    static void popAllScreens();
    static bool commitScreenChanges();

    static void requestBack();   // the back key; the top screen is told in the next update

    static GameScreen* peekTop();                         // null if there is none
    static GameScreen* getScreenAt(int index);            // 0 is the lowest
    static GameScreen* getScreenWithName(int screenId);   // the lowest one, or null
    static int getStackSize();

    // Commits the change that was built step by step, and hides it with this transition.
    static bool startTransition(int type, const PropertyList& parameters, float duration);
    static bool isTransitionActive();
    static bool isWaitingForPictures();   // a transition hides the view until all pictures are loaded

    // Called by the code in platform/. While a screen loads in another thread, update() and draw() only run
    // the loading overlay.
    static void update(float dt);
    static void draw();
    static void setDrawPassCount(int passes);
    static void touchDown(int fingerId, Vector2 position);   // positions are fractions of the view
    static void touchMoved(int fingerId, Vector2 position, Vector2 previous);
    static void touchUp(int fingerId, Vector2 position);
    static void accelerometer(float x, float y, float z);
    static void turnWheel(float notches);
    static void setObserver(ScreenObserver* observer);
    static void shutDown();   // closes all screens and removes the loaders

    // `thread` runs `load` in another thread with its own graphics context, and then `finished`, even if
    // `load` fails. Meanwhile, the overlay screen is shown. Without a thread, all screens load on the main
    // thread.
    using LoadingThread = void (*)(std::function<void()> load, std::function<void()> finished);
    static void setLoadingThread(LoadingThread thread, int overlayScreenId);
    static bool isLoading();

    // Overlays are screens that are drawn above the stack. ScreenLoading.h explains when the loading overlay
    // disappears.
    static void initLoadingOverlay(int screenId);
    static void destroyLoadingOverlay();
    static void initDebugOverlay(int screenId);
    static void destroyDebugOverlay();

private:
    struct State;
    static State& _state();

    static bool _changeScreens();
    static bool _mustWaitForPictures(bool hasChanged, bool hasNewPictures);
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
