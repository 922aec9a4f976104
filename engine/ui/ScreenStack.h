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

// The live screens, and the changes that run in the next update.
class ScreenStack {
public:
    explicit ScreenStack(ScreenLoading& loading) : mLoading(loading) {}

    bool knowsAll(const std::vector<NewScreen>& screens) const;   // else a line in the log
    void queue(ScreenChange change) { mQueue.push_back(std::move(change)); }
    const std::deque<ScreenChange>& queued() const { return mQueue; }
    bool runChanges();      // false: there were none
    void releaseUnused();   // what only closed screens needed
    void goOnWithTop();     // what it asked for won't come

    const std::vector<std::unique_ptr<GameScreen>>& screens() const { return mScreenStack; }   // bottom first
    GameScreen* top() const { return mScreenStack.empty() ? nullptr : mScreenStack.back().get(); }
    void clear();

    void addLoader(ScreenManager::ScreenLoader loader, int priority) { mLoaders.emplace(priority, loader); }
    bool hasLoader() const { return !mLoaders.empty(); }
    ScreenManager::ScreenMaker makerOf(int screenId) const;   // null: nobody knows the id

private:
    void _close(const ScreenChange& change);
    void _enter(const NewScreen& screen);

    ScreenLoading& mLoading;
    std::multimap<int, ScreenManager::ScreenLoader> mLoaders;
    std::vector<std::unique_ptr<GameScreen>> mScreenStack;
    std::deque<ScreenChange> mQueue;
    bool mHasChanged = false;   // since the last release
};

}
