/*
 * Runs the stack of screens frame by frame. A change without a transition is queued at once; one
 * with a transition rests beside it until the view is covered, and is then queued. update() first
 * runs the queued changes, then updates the screens and last the transitions, so what a transition
 * queues takes effect in the next frame. Touches and other input go from the top screen down until
 * a screen blocks them. While a screen loads in another thread, update() and draw() leave the
 * stack alone, and touches are dropped.
 */
#include "engine/ui/ScreenManager.h"

#include "engine/actions/NamedActionPlayer.h"
#include "engine/core/Assert.h"
#include "engine/core/Logger.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/render/PictureDecoding.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenLoading.h"
#include "engine/ui/ScreenStack.h"
#include "engine/ui/WidgetManager.h"
#include "host/Device.h"

#include <algorithm>
#include <map>

namespace Tessaro {

// The members are built in the order of their declaration, so `loading` has to stand before
// `stack`, which receives it.
struct ScreenManager::State {
    ScreenLoading loading;
    ScreenStack stack{loading};
    std::unique_ptr<GameScreen> debugOverlay;
    // An overlay that removed itself may still be on the call stack.
    std::vector<std::unique_ptr<GameScreen>> removedOverlays;
    struct Cover {
        std::unique_ptr<ScreenTransition> transition;
        ScreenChange underneath = {};
    };
    std::vector<Cover> covers;
    ScreenChange gathered;       // the change that is being built step by step
    bool isTopWaiting = false;   // the top screen asked for a screen that doesn't exist
    // For each finger, the screens that were told when it went down. Only these are told when it moves or is
    // lifted. The pointers may be dangling: only compare them.
    std::map<int, std::vector<const GameScreen*>> fingers;
    int transitionState = ScreenTransition::kFinished;
    ScreenObserver* observer = nullptr;
    int passCount = 1;
    bool backRequested = false;
    bool waitsForPictures = false;
    bool hasMemoryLeft = false;   // screens have closed, so memory can be given back to the system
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
    _state().covers.clear();
    _state().gathered = {};
    _state().isTopWaiting = false;
    _state().loading.removeOverlay();
    // This moves the overlay to removedOverlays, so that list can only be cleared afterwards.
    destroyDebugOverlay();
    _state().removedOverlays.clear();
    stack.clear();
    _state().transitionState = ScreenTransition::kFinished;
    _state().observer = nullptr;
    _state().passCount = 1;
    _state().waitsForPictures = false;
    setLoadingThread(nullptr, 0);
}

// Changes to the stack

bool ScreenManager::change(ScreenChange change) {
    ScreenStack& stack = _state().stack;
    if (!stack.hasLoader())
        return false;
    // All ids are checked before anything is queued, so one unknown id stops the whole change. The
    // next update reads the flag and lets the top screen go on.
    if (!stack.knowsAll(change.opens)) {
        _state().isTopWaiting = true;
        return false;
    }
    // The cover is tested first, because a transition may also run with nothing to hide. An empty
    // change without one counts as a success.
    if (!change.cover.types.empty())
        _startCover(std::move(change));
    else if (!change.isEmpty())
        stack.queue(std::move(change));
    return true;
}

void ScreenManager::pushScreen(int screenId, const PropertyList& properties) {
    if (_state().stack.hasLoader())
        _state().gathered.opens.push_back({screenId, properties});
}

void ScreenManager::popAllScreens() { _state().gathered.closesAll = true; }

// The exchange empties the gathered steps even if change() refuses them, so a failed push doesn't
// spoil the next commit.
bool ScreenManager::commitScreenChanges() { return change(std::exchange(_state().gathered, {})); }

bool ScreenManager::isScreenQueued(int screenId) {
    const auto opens = [screenId](const ScreenChange& change) {
        return std::any_of(change.opens.begin(), change.opens.end(),
                           [screenId](const NewScreen& screen) { return screen.id == screenId; });
    };
    const State& state = _state();
    return opens(state.gathered) ||
           std::any_of(state.stack.queued().begin(), state.stack.queued().end(), opens) ||
           std::any_of(state.covers.begin(), state.covers.end(),
                       [&](const State::Cover& cover) { return opens(cover.underneath); });
}

// Steps that are gathered but not committed don't count.
bool ScreenManager::isChanging() { return !_state().stack.queued().empty() || isTransitionActive(); }

void ScreenManager::requestBack() { _state().backRequested = true; }

// Queries

GameScreen* ScreenManager::peekTop() { return _state().stack.top(); }

int ScreenManager::getStackSize() { return static_cast<int>(_state().stack.screens().size()); }

GameScreen* ScreenManager::getScreenAt(int i) {
    const auto& screens = _state().stack.screens();
    TESSARO_ASSERT(static_cast<std::size_t>(i) < screens.size());
    return screens[i].get();
}

GameScreen* ScreenManager::getScreenWithName(int screenId) {
    for (const auto& screen : _state().stack.screens())
        if (screen->getScreenId() == screenId)
            return screen.get();
    return nullptr;
}

// Transitions

bool ScreenManager::startTransition(int type, const PropertyList& parameters, float duration) {
    _state().gathered.cover = {{type}, parameters, duration};
    return commitScreenChanges();
}

void ScreenManager::_startCover(ScreenChange change) {
    const ScreenCover cover = std::exchange(change.cover, {});
    std::vector<State::Cover> started;
    Host::Device::expectPictures();
    for (int type : cover.types)
        if (auto transition = createTransition(type)) {
            transition->start(cover.parameters, cover.duration);
            started.push_back({std::move(transition)});
        }
    if (started.empty())   // all types are unknown
        return _state().stack.queue(std::move(change));
    // One transition alone carries the change, or each that covers the view would queue it again.
    started.front().underneath = std::move(change);
    // Appended at the end: a transition that already runs stays in front and goes on deciding
    // which state the screens are told.
    std::move(started.begin(), started.end(), std::back_inserter(_state().covers));
    // During a transition, screens aren't told when fingers are lifted.
    if (WidgetManager* widgets = peekTop() ? peekTop()->getWidgetManager() : nullptr)
        widgets->releaseAllFingers();
    _state().fingers.clear();
    _changeTransitionState(ScreenTransition::kStarted);
}

bool ScreenManager::isWaitingForPictures() { return _state().waitsForPictures; }

bool ScreenManager::isTransitionActive() { return !_state().covers.empty(); }

void ScreenManager::_changeTransitionState(int state) {
    _state().transitionState = state;
    const auto& screens = _state().stack.screens();
    // Counts down without the unsigned index being used below 0: three screens give 2, 1, 0, and
    // an empty stack gives no pass.
    for (std::size_t i = screens.size(); i-- > 0;)
        screens[i]->transitionStateChanged(state);
}

void ScreenManager::_updateTransitions(float dt) {
    // Screens are told the state of the first transition. A later one still hides its own change of screens.
    auto& covers = _state().covers;
    std::vector<int> states;
    for (State::Cover& cover : covers) {
        states.push_back(cover.transition->update(dt));
        if (states.back() != ScreenTransition::kCovered)
            continue;
        // A transition can stay covered for many updates. The exchange leaves an empty change
        // behind, so it is queued just once.
        if (!cover.underneath.isEmpty())
            _state().stack.queue(std::exchange(cover.underneath, {}));
        // This can't start a transition and grow `covers` during the loop: startTransition() is
        // the only place that gathers a cover, and it commits it at once.
        commitScreenChanges();   // the steps of pushScreen and popAllScreens wait for any transition
    }
    // There is at least one cover, since update() calls this only during a transition.
    const int state = states.front();
    const bool changed = state != _state().transitionState;
    std::size_t i = 0;
    std::erase_if(covers, [&](const auto&) { return states[i++] == ScreenTransition::kFinished; });

    if (covers.empty() && _state().loading.hasOverlayRequests())
        destroyLoadingOverlay();
    // Told last, when finished covers are gone: if the final transition has just ended,
    // isTransitionActive() is false by then, and a screen may start another one without disturbing
    // a loop over the covers.
    if (changed)
        _changeTransitionState(state);
}

// Frame

void ScreenManager::_updateScreen(GameScreen& screen, bool isTop, float dt) {
    // Running screen actions take the place of the screen's own update.
    if (screen.mScreenActions.getActionUnits() > 0)
        screen.runScreenActions(dt);
    else
        screen.update(isTop, dt);
}

void ScreenManager::_updateStack(float dt) {
    const auto& screens = _state().stack.screens();
    for (std::size_t i = screens.size(); i-- > 0;) {
        GameScreen& screen = *screens[i];
        // Read before the update, which may use up the last action. An acting screen is updated
        // even when suspended, and doesn't keep the screens below from their update.
        bool acting = screen.mScreenActions.getActionUnits() > 0;
        if (screen.mUpdateSuspended && !acting)
            continue;
        _updateScreen(screen, i + 1 == screens.size(), dt);
        if (!screen.mUpdateScreensBelow && !acting)
            return;
    }
}

void ScreenManager::_updateScreens(float dt) {
    State& state = _state();
    // The request is taken whatever the other conditions say. One that meets a transition or a
    // closing screen is thus dropped, not saved up.
    if (std::exchange(state.backRequested, false) && peekTop() && !peekTop()->mClosing &&
        !isTransitionActive()) {
        if (WidgetManager* widgets = peekTop()->getWidgetManager())
            widgets->getActions().play(Trigger::kBackKeyPressed);
        peekTop()->back();
    }
    // The list holds plain pointers. A debug overlay that destroys itself here stays alive in
    // removedOverlays until the next update.
    for (GameScreen* overlay : {state.debugOverlay.get(), state.loading.getOverlay()})
        if (overlay)
            _updateScreen(*overlay, true, dt);
    _updateStack(dt);
}

// Runs the changes of screens that were asked for since the last frame. Returns true if there were any.
bool ScreenManager::_changeScreens() {
    State& state = _state();
    // This tells the screens and marks the overlay for removal; updateOverlayRemoval() below takes
    // back the first request in the same call. If none are added, two requests need this update
    // and the next one.
    if (state.loading.takeEnd())
        destroyLoadingOverlay();
    // runChanges() may delete this screen, and a plain pointer could then equal the address of a
    // new one.
    const LivePtr<GameScreen> top = peekTop();
    const bool hasChanged = state.stack.runChanges();
    if (peekTop() != top.get())   // the new top screen wasn't told of these fingers
        state.fingers.clear();
    if (std::exchange(state.isTopWaiting, false))
        state.stack.goOnWithTop();
    state.loading.updateOverlayRemoval();
    return hasChanged;
}

// Whether the transition waits until all pictures are ready. Until then, the new screens aren't updated.
// After the last pictures, it waits for one more frame, so that a single frame doesn't have to send pictures
// and update the new screens.
bool ScreenManager::_mustWaitForPictures(bool hasChanged, bool hasNewPictures) {
    const State& state = _state();
    const TextureManager& textures = *TextureManager::getManager();
    const bool areComing = textures.isBusy() || (hasChanged && textures.getPixelsComing() > 0) ||
                           (state.waitsForPictures && hasNewPictures);
    return areComing && isTransitionActive() && state.transitionState == ScreenTransition::kCovered &&
           state.covers.front().transition->hidesAll();
}

void ScreenManager::update(float dt) {
    State& state = _state();
    state.removedOverlays.clear();
    PictureDecoding::begin();
    bool hasChanged = false, hasNewPictures = false;
    if (!isLoading()) {
        state.stack.releaseUnused();   // after loading, so that textures of the new screens are kept
        hasNewPictures = TextureManager::getManager()->update(state.waitsForPictures);
        hasChanged = _changeScreens();
    }
    // Asked again, because _changeScreens() may have started a load. From then on, only the
    // overlay is updated.
    if (isLoading()) {
        PictureDecoding::begin();
        if (GameScreen* overlay = state.loading.getOverlay())
            _updateScreen(*overlay, true, dt);
        return;
    }

    state.waitsForPictures = _mustWaitForPictures(hasChanged, hasNewPictures);
    // During a wait, decoding starts with the next update: here it would slow down the frame that has built
    // the screens.
    if (!state.waitsForPictures)
        PictureDecoding::begin();
    state.hasMemoryLeft = state.hasMemoryLeft || hasChanged;
    // The order matters: during a wait, the exchange isn't evaluated and the flag survives. If
    // screens change in frame 1 and the wait ends in frame 4, memory is given back in frame 4.
    if (!state.waitsForPictures && std::exchange(state.hasMemoryLeft, false))
        Host::Device::giveBackMemory();

    if (state.observer)
        state.observer->beforeUpdate(dt);
    if (!state.waitsForPictures)
        _updateScreens(dt);
    if (state.observer)
        state.observer->afterUpdate(dt);

    // During a wait, the transitions get rest() in place of update(), so no new state is read from
    // them. A top screen with mHoldsTransitions stops them until mTransitionsReleased is set.
    const GameScreen* top = peekTop();
    if (state.waitsForPictures)
        for (State::Cover& cover : state.covers)
            cover.transition->rest(dt);
    else if (isTransitionActive() && !(top && top->mHoldsTransitions && !top->mTransitionsReleased))
        _updateTransitions(dt);
}

void ScreenManager::draw() {
    State& state = _state();
    const auto& screens = state.stack.screens();
    // While loading, the overlay is drawn over the transitions; otherwise the transitions are
    // drawn over both overlays.
    if (isLoading()) {
        _drawTransitions();
        for (int pass = 0; pass < state.passCount && state.loading.getOverlay(); pass++)
            state.loading.getOverlay()->draw(pass);
        return;
    }

    if (state.observer)
        state.observer->beforeDraw();
    // During a wait for pictures, no pass runs. Only the transitions are drawn, and the wait
    // required that the first of them hides all.
    for (int pass = 0; pass < state.passCount && !state.waitsForPictures; pass++) {
        // Only the flag of the top screen counts. With three screens, the loop starts at 2 if it
        // stands alone, otherwise at 0.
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
    // Backwards, so that the oldest transition is drawn last and lies on top.
    for (auto cover = _state().covers.rbegin(); cover != _state().covers.rend(); ++cover)
        cover->transition->draw();
}

void ScreenManager::setDrawPassCount(int passes) { _state().passCount = passes; }

void ScreenManager::setObserver(ScreenObserver* observer) { _state().observer = observer; }

// Input

void ScreenManager::_touch(TouchRecord touch) {
    if (isLoading())
        return;
    // Converted first, so that the observer gets pixels too: 0.5 on a width of 1080 becomes 540.
    touch.position = touch.position * screenMetrics().size;
    touch.previous = touch.previous * screenMetrics().size;
    ScreenObserver* observer = _state().observer;
    if ((observer && observer->interceptTouch(touch)) || isTransitionActive())
        return;
    const auto& screens = _state().stack.screens();
    // A touched screen may start a transition, which clears this map. So the finger is looked up again for
    // each screen.
    auto& fingers = _state().fingers;
    // The screens weren't told of this finger, because it went down during a transition or on a screen that
    // has closed. For the top screen, it can count as a new touch.
    if (touch.phase == TouchRecord::kMoved && !fingers.contains(touch.fingerId) && !screens.empty() &&
        screens.back()->adoptsFingers())
        touch.phase = TouchRecord::kBegan;
    // The lift of an earlier touch may have been dropped, for example while loading, and would
    // leave old followers behind.
    if (touch.phase == TouchRecord::kBegan)
        fingers.erase(touch.fingerId);
    for (std::size_t i = screens.size(); i-- > 0;) {
        GameScreen& screen = *screens[i];
        std::vector<const GameScreen*>& followers = fingers[touch.fingerId];
        if (touch.phase == TouchRecord::kBegan) {
            // Entered before the call: touchDown() may clear the map, and `followers` would then
            // refer to a deleted list.
            followers.push_back(&screen);
            screen.touchDown(touch.fingerId, touch.position);
        } else if (std::ranges::find(followers, &screen) != followers.end()) {
            if (touch.phase == TouchRecord::kMoved)
                screen.touchMoved(touch.fingerId, touch.position, touch.previous);
            else
                screen.touchUp(touch.fingerId, touch.position);
        }
        if (screen.blocksInput())
            break;
    }
    if (touch.phase == TouchRecord::kEnded)
        fingers.erase(touch.fingerId);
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
    // Unlike touches and the wheel, this also reaches the screens during a transition.
    if (isLoading())
        return;
    const auto& screens = _state().stack.screens();
    for (std::size_t i = screens.size(); i-- > 0;) {
        screens[i]->accelerometer(x, y, z);
        if (screens[i]->blocksInput())
            return;
    }
}

void ScreenManager::turnWheel(float notches) {
    if (isLoading() || isTransitionActive())
        return;
    const auto& screens = _state().stack.screens();
    for (std::size_t i = screens.size(); i-- > 0;) {
        screens[i]->turnWheel(notches);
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
    // The screens are told at once, but the overlay stays until updateOverlayRemoval() has taken
    // back its requests.
    for (const auto& screen : _state().stack.screens())
        screen->asyncLoadFinished();
    _state().loading.beginOverlayRemoval();
}

void ScreenManager::initDebugOverlay(int screenId) {
    // Unlike the loading overlay, this one isn't counted: a second call does nothing, and one
    // destroyDebugOverlay() removes it.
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
    // Moved out of the state first, so a nested call from exit() finds nothing to destroy.
    if (std::unique_ptr<GameScreen> overlay = std::move(_state().debugOverlay)) {
        overlay->exit();
        _state().removedOverlays.push_back(std::move(overlay));
    }
}

}
