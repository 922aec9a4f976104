/*
 * Keeps the open screens in a stack and carries out the changes queued for it. Ids should pass
 * knowsAll() before a change is queued. runChanges() then takes the changes in order: for each, it
 * closes screens first and opens the new ones after that. A screen that loads in the background
 * ends the run, and the opens that are left return to the front of the queue for a later call.
 */
#include "engine/ui/ScreenStack.h"

#include "engine/core/Logger.h"
#include "engine/files/MissingFolders.h"
#include "engine/render/TextureManager.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenLoading.h"

#include <algorithm>

namespace Tessaro {

// The map is sorted by priority, so the loader with the lowest number is asked first and the first
// maker found wins. Loaders of equal priority are asked in the order they were added.
ScreenManager::ScreenMaker ScreenStack::makerOf(int screenId) const {
    for (const auto& [priority, loader] : mLoaders)
        if (ScreenManager::ScreenMaker maker = loader(screenId))
            return maker;
    return nullptr;
}

bool ScreenStack::knowsAll(const std::vector<NewScreen>& screens) const {
    for (const NewScreen& screen : screens)
        if (!makerOf(screen.id)) {
            Logger::printf("ScreenManager", Logger::Error,
                           "ERROR loading screen with name [%d], loader returned nullptr.\n", screen.id);
            return false;
        }
    return true;
}

void ScreenStack::releaseUnused() {
    // The queue is tested first: while changes wait, the flag stays set for a later call.
    if (!mQueue.empty() || !std::exchange(mHasChanged, false))
        return;
    TextureManager::getManager()->releaseUnused();
    SoundManager::getInstancePtr()->freeAllGroups(false);
}

// If a screen requests another change in enter(), this happens in the same frame.
bool ScreenStack::runChanges() {
    const bool hasAny = !mQueue.empty();
    const MissingFolders missing;
    while (!mQueue.empty()) {
        ScreenChange change = std::move(mQueue.front());
        mQueue.pop_front();
        mHasChanged = true;
        _close(change);
        for (std::size_t i = 0; i < change.opens.size(); i++) {
            _enter(change.opens[i]);
            if (!mLoading.isRunning())
                continue;
            // Drops the screens opened so far, including the one that loads now. With {A, B, C}
            // and A loading, {B, C} goes in front of the changes already queued.
            change.opens.erase(change.opens.begin(), change.opens.begin() + i + 1);
            if (!change.opens.empty())
                mQueue.push_front({.opens = std::move(change.opens)});
            return true;
        }
    }
    return hasAny;
}

// If the change closes the top screen, uncovered() is called once for the screen that is then on top, unless
// the change opens another one above it.
void ScreenStack::_close(const ScreenChange& change) {
    const auto isNamed = [&](const GameScreen& screen) {
        return std::any_of(change.closes.begin(), change.closes.end(),
                           [&](const LivePtr<GameScreen>& closed) { return closed.get() == &screen; });
    };
    bool isTopAsked = false;
    // Goes from the top down, so erasing a screen doesn't shift those still to be visited.
    for (std::size_t i = mScreenStack.size(); i-- > 0;) {
        const bool wasTop = i + 1 == mScreenStack.size();
        if (!change.closesAll && !isNamed(*mScreenStack[i]))
            continue;
        isTopAsked = isTopAsked || wasTop;
        if (!change.closesAll && !mScreenStack[i]->mCanBePopped)
            continue;
        if (change.opens.empty() && mScreenStack.size() == 1)   // the player is never left without a screen
            return goOnWithTop();
        mScreenStack[i]->exit();
        // Destroyed at the end of this pass, when the stack no longer contains it.
        const std::unique_ptr<GameScreen> closed = std::move(mScreenStack[i]);
        mScreenStack.erase(mScreenStack.begin() + i);
    }
    if (isTopAsked && top() && change.opens.empty())
        top()->uncovered();
}

// Keeps the top screen open, even if it had begun to close.
void ScreenStack::goOnWithTop() {
    if (!top())
        return;
    top()->mClosing = false;
    top()->covered();
    top()->uncovered();
}

// Needs an id that makerOf() knows, as the maker is called at once. The new screen is on the stack
// before enter(), so top() already returns it there.
void ScreenStack::_enter(const NewScreen& newScreen) {
    std::unique_ptr<GameScreen> screen = makerOf(newScreen.id)();
    const bool inBackground = mLoading.canRun() && screen->wantsAsyncLoad();
    if (!inBackground)
        screen->loadPropertyList(newScreen.properties);
    if (top())
        top()->covered();
    mScreenStack.push_back(std::move(screen));
    if (inBackground)
        mLoading.run(*top(), newScreen.properties);
    else
        top()->enter();
}

void ScreenStack::clear() {
    for (; top(); mScreenStack.pop_back())
        top()->exit();
    // Comes after the exits, so changes queued by exit() are dropped, too.
    mQueue.clear();
    mLoaders.clear();
}

}
