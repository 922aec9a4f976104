#pragma once

#include "engine/core/PropertyList.h"
#include "engine/ui/ScreenManager.h"

#include <map>
#include <memory>
#include <vector>

namespace Tessaro {

class GameScreen;
class ScreenLoading;

// The live screens and the queue of changes to them.
class ScreenStack {
public:
    explicit ScreenStack(ScreenLoading& loading) : mLoading(loading) {}

    struct Command {
        enum Type { kPush, kPop, kForcedPop };
        Type type;
        int count;
        int screenId = 0;
        PropertyList properties = {};
    };
    void queue(Command command) { mQueue.push_back(std::move(command)); }
    void commit() { mHeld = false; }
    bool isQueued(int screenId) const;
    void runCommands();

    const std::vector<std::unique_ptr<GameScreen>>& screens() const { return mScreenStack; }   // bottom first
    GameScreen* top() const { return mScreenStack.empty() ? nullptr : mScreenStack.back().get(); }
    void clear();

    void addLoader(ScreenManager::ScreenLoader loader, int priority) { mLoaders.emplace(priority, loader); }
    bool hasLoader() const { return !mLoaders.empty(); }
    ScreenManager::ScreenMaker makerOf(int screenId) const;   // null: nobody knows the id

private:
    void _run(const std::vector<Command>& commands, std::size_t index);
    void _push(const Command& command);
    void _enter(std::unique_ptr<GameScreen> screen, const PropertyList& properties);
    void _pop(bool force);
    void _goOnWithTop();

    ScreenLoading& mLoading;
    std::multimap<int, ScreenManager::ScreenLoader> mLoaders;
    std::vector<std::unique_ptr<GameScreen>> mScreenStack;
    std::vector<Command> mQueue;
    bool mHeld = true;   // the queue waits for a commit
};

}
