#pragma once

#include "engine/ui/ScreenChange.h"
#include "engine/ui/ScreenManager.h"

#include <deque>
#include <map>
#include <memory>
#include <vector>

namespace Tessaro {

class GameScreen;
class ScreenLoading;

// The open screens, and the changes that will happen in the next update.
class ScreenStack {
public:
    explicit ScreenStack(ScreenLoading& loading) : mLoading(loading) {}

    bool knowsAll(const std::vector<NewScreen>& screens) const;   // an unknown screen is logged
    void queue(ScreenChange change) { mQueue.push_back(std::move(change)); }
    const std::deque<ScreenChange>& queued() const { return mQueue; }
    bool runChanges();      // false: there were none
    void releaseUnused();   // frees what only closed screens needed
    void goOnWithTop();     // call this when the change that the top screen requested can't happen

    const std::vector<std::unique_ptr<GameScreen>>& screens() const { return mScreenStack; }   // bottom first
    GameScreen* top() const { return mScreenStack.empty() ? nullptr : mScreenStack.back().get(); }
    void clear();

    void addLoader(ScreenManager::ScreenLoader loader, int priority) { mLoaders.emplace(priority, loader); }
    bool hasLoader() const { return !mLoaders.empty(); }
    ScreenManager::ScreenMaker makerOf(int screenId) const;   // null for an unknown id

private:
    void _close(const ScreenChange& change);
    void _enter(const NewScreen& screen);

    ScreenLoading& mLoading;
    std::multimap<int, ScreenManager::ScreenLoader> mLoaders;
    std::vector<std::unique_ptr<GameScreen>> mScreenStack;
    std::deque<ScreenChange> mQueue;
    bool mHasChanged = false;   // since the last releaseUnused()
};

}
