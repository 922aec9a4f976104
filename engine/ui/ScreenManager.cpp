#include "engine/ui/ScreenManager.h"

#include "engine/actions/NamedActionPlayer.h"
#include "engine/core/Assert.h"
#include "engine/core/Logger.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenLoading.h"
#include "engine/ui/ScreenStack.h"
#include "engine/ui/WidgetManager.h"

#include <algorithm>

namespace Tessaro {

struct ScreenManager::State {
    ScreenLoading loading;
    ScreenStack stack{loading};
    std::unique_ptr<GameScreen> debugOverlay;
    std::vector<std::unique_ptr<ScreenTransition>> transitions;
    int transitionState = ScreenTransition::kFinished;
    ScreenObserver* observer = nullptr;
    int passCount = 1;
    bool backRequested = false;
};

ScreenManager::State& ScreenManager::_state() {
    static State sState;
    return sState;
}

void ScreenManager::addScreenLoader(ScreenLoader loader, int priority) {
    _state().stack.addLoader(loader, priority);
}

void ScreenManager::shutDown() {
    ScreenStack& stack = _state().stack;
    _state().transitions.clear();
    _state().loading.removeOverlay();
    destroyDebugOverlay();
    stack.clear();
    _state().transitionState = ScreenTransition::kFinished;
    _state().observer = nullptr;
    _state().passCount = 1;
    setLoadingThread(nullptr, 0);
}

// Changes to the stack

void ScreenManager::pushScreen(int screenId, const PropertyList& properties) {
    if (_state().stack.hasLoader())
        _state().stack.queue({ScreenStack::Command::kPush, 1, screenId, properties});
}

void ScreenManager::popScreen(bool force) {
    _state().stack.queue({force ? ScreenStack::Command::kForcedPop : ScreenStack::Command::kPop, 1});
}

void ScreenManager::popAllScreens() {
    _state().stack.queue({ScreenStack::Command::kForcedPop, getStackSize()});
}

void ScreenManager::commitScreenChanges() { _state().stack.commit(); }

bool ScreenManager::isScreenQueued(int screenId) { return _state().stack.isQueued(screenId); }

void ScreenManager::requestBack() { _state().backRequested = true; }

// Questions

GameScreen* ScreenManager::peekTop() { return _state().stack.top(); }

int ScreenManager::getStackSize() { return static_cast<int>(_state().stack.screens().size()); }

GameScreen* ScreenManager::getScreenAt(int i) {
    const auto& mScreenStack = _state().stack.screens();
    TESSARO_ASSERT(static_cast<std::size_t>(i) < mScreenStack.size());
    return mScreenStack[i].get();
}

GameScreen* ScreenManager::getScreenWithName(int screenId) {
    for (const auto& screen : _state().stack.screens())
        if (screen->getScreenId() == screenId)
            return screen.get();
    return nullptr;
}

// Transitions

void ScreenManager::startTransition(int type, const PropertyList& parameters, float duration) {
    startTransitions({type}, parameters, duration);
}

void ScreenManager::startTransitions(const std::vector<int>& types, const PropertyList& parameters,
                                     float duration) {
    for (int type : types)
        if (auto transition = createTransition(type)) {
            transition->start(parameters, duration);
            _state().transitions.push_back(std::move(transition));
        }
    // Nobody will hear when the fingers are lifted.
    if (WidgetManager* widgets = peekTop() ? peekTop()->getWidgetManager() : nullptr)
        widgets->releaseAllFingers();
    _changeTransitionState(ScreenTransition::kStarted);
}

bool ScreenManager::isTransitionActive() { return !_state().transitions.empty(); }

void ScreenManager::_changeTransitionState(int state) {
    _state().transitionState = state;
    const auto& screens = _state().stack.screens();
    for (std::size_t i = screens.size(); i-- > 0;)
        screens[i]->transitionStateChanged(state);
}

void ScreenManager::_updateTransitions(float dt) {
    // The first tells the screens how far it is. One that began later still covers its own change of screens.
    auto& transitions = _state().transitions;
    std::vector<int> states;
    for (const auto& transition : transitions)
        states.push_back(transition->update(dt));
    const int state = states.front();
    const bool changed = state != _state().transitionState;
    std::size_t i = 0;
    std::erase_if(transitions, [&](const auto&) { return states[i++] == ScreenTransition::kFinished; });

    if (transitions.empty() && _state().loading.hasOverlayRequests())
        destroyLoadingOverlay();
    if (std::count(states.begin(), states.end(), ScreenTransition::kCovered) > 0)
        commitScreenChanges();
    if (changed)
        _changeTransitionState(state);
}

// Frame

void ScreenManager::_updateScreen(GameScreen& screen, bool isTop, float dt) {
    if (screen.mScreenActions.getActionUnits() > 0)
        screen.runScreenActions(dt);
    else
        screen.update(isTop, dt);
}

void ScreenManager::_updateStack(float dt) {
    const auto& screens = _state().stack.screens();
    for (std::size_t i = screens.size(); i-- > 0;) {
        GameScreen& screen = *screens[i];
        bool acting = screen.mScreenActions.getActionUnits() > 0;
        if (screen.mUpdateSuspended && !acting)
            continue;
        _updateScreen(screen, i + 1 == screens.size(), dt);
        if (!screen.mUpdateScreensBelow && !acting)
            return;
    }
}

void ScreenManager::update(float dt) {
    State& state = _state();
    if (!isLoading()) {
        if (state.loading.takeEnd())
            destroyLoadingOverlay();
        state.stack.runCommands();
        state.loading.updateOverlayRemoval();
    }
    if (isLoading()) {
        if (GameScreen* overlay = state.loading.getOverlay())
            _updateScreen(*overlay, true, dt);
        return;
    }

    if (state.observer)
        state.observer->beforeUpdate(dt);
    if (std::exchange(state.backRequested, false) && peekTop() && !isTransitionActive()) {
        if (WidgetManager* widgets = peekTop()->getWidgetManager())
            widgets->getActions().play(Trigger::kBackKeyPressed);
        peekTop()->back();
    }
    for (GameScreen* overlay : {state.debugOverlay.get(), state.loading.getOverlay()})
        if (overlay)
            _updateScreen(*overlay, true, dt);
    _updateStack(dt);
    if (state.observer)
        state.observer->afterUpdate(dt);

    const GameScreen* top = peekTop();
    if (isTransitionActive() && !(top && top->mHoldsTransitions && !top->mTransitionsReleased))
        _updateTransitions(dt);
}

void ScreenManager::draw() {
    State& state = _state();
    const auto& screens = state.stack.screens();
    if (isLoading()) {
        _drawTransitions();
        for (int pass = 0; pass < state.passCount && state.loading.getOverlay(); pass++)
            state.loading.getOverlay()->draw(pass);
        return;
    }

    if (state.observer)
        state.observer->beforeDraw();
    for (int pass = 0; pass < state.passCount; pass++) {
        bool topAlone = !screens.empty() && !screens.back()->mDrawScreensBelow;
        for (std::size_t i = topAlone ? screens.size() - 1 : 0; i < screens.size(); i++)
            screens[i]->draw(pass);
        for (GameScreen* overlay : {state.debugOverlay.get(), state.loading.getOverlay()})
            if (overlay)
                overlay->draw(pass);
    }
    _drawTransitions();
    if (state.observer)
        state.observer->afterDraw();
}

void ScreenManager::_drawTransitions() {
    for (auto transition = _state().transitions.rbegin(); transition != _state().transitions.rend();
         ++transition)
        (*transition)->draw();
}

void ScreenManager::setDrawPassCount(int passes) { _state().passCount = passes; }

void ScreenManager::setObserver(ScreenObserver* observer) { _state().observer = observer; }

// Input

void ScreenManager::_touch(TouchRecord touch) {
    if (isLoading())
        return;
    touch.position = touch.position * screenMetrics().size;
    touch.previous = touch.previous * screenMetrics().size;
    ScreenObserver* observer = _state().observer;
    if ((observer && observer->interceptTouch(touch)) || isTransitionActive())
        return;
    const auto& screens = _state().stack.screens();
    for (std::size_t i = screens.size(); i-- > 0;) {
        if (touch.phase == TouchRecord::kBegan)
            screens[i]->touchDown(touch.fingerId, touch.position);
        else if (touch.phase == TouchRecord::kMoved)
            screens[i]->touchMoved(touch.fingerId, touch.position, touch.previous);
        else
            screens[i]->touchUp(touch.fingerId, touch.position);
        if (screens[i]->blocksInput())
            return;
    }
}

void ScreenManager::touchDown(int fingerId, Vector2 position) {
    _touch({TouchRecord::kBegan, fingerId, position, {}});
}

void ScreenManager::touchMoved(int fingerId, Vector2 position, Vector2 previous) {
    _touch({TouchRecord::kMoved, fingerId, position, previous});
}

void ScreenManager::touchUp(int fingerId, Vector2 position) {
    _touch({TouchRecord::kEnded, fingerId, position, {}});
}

void ScreenManager::accelerometer(float x, float y, float z) {
    if (isLoading())
        return;
    const auto& screens = _state().stack.screens();
    for (std::size_t i = screens.size(); i-- > 0;) {
        screens[i]->accelerometer(x, y, z);
        if (screens[i]->blocksInput())
            return;
    }
}

// Screens that load in the background, and the overlays

void ScreenManager::setLoadingThread(LoadingThread thread, int overlayScreenId) {
    _state().loading.setThread(thread, overlayScreenId);
}

bool ScreenManager::isLoading() { return _state().loading.isRunning(); }

void ScreenManager::initLoadingOverlay(int screenId) {
    _state().loading.requestOverlay(_state().stack.makerOf(screenId));
}

void ScreenManager::destroyLoadingOverlay() {
    for (const auto& screen : _state().stack.screens())
        screen->asyncLoadFinished();
    _state().loading.beginOverlayRemoval();
}

void ScreenManager::initDebugOverlay(int screenId) {
    if (_state().debugOverlay)
        return;
    ScreenMaker maker = _state().stack.makerOf(screenId);
    if (!maker)
        return Logger::printf("ScreenManager", Logger::Fatal,
                              "ERROR loading debug info overlay, loader returned nullptr.\n");
    _state().debugOverlay = maker();
    _state().debugOverlay->enter();
}

void ScreenManager::destroyDebugOverlay() {
    if (_state().debugOverlay)
        _state().debugOverlay->exit();
    _state().debugOverlay.reset();
}

}
