#include "engine/ui/ScreenStack.h"

#include "engine/core/Logger.h"
#include "engine/render/TextureManager.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenLoading.h"

#include <algorithm>

namespace Tessaro {

ScreenManager::ScreenMaker ScreenStack::makerOf(int screenId) const {
    for (const auto& [priority, loader] : mLoaders)
        if (ScreenManager::ScreenMaker maker = loader(screenId))
            return maker;
    return nullptr;
}

bool ScreenStack::isQueued(int screenId) const {
    return std::any_of(mQueue.begin(), mQueue.end(), [&](const Command& command) {
        return command.type == Command::kPush && command.screenId == screenId;
    });
}

namespace {

// After the new screens have taken what they share with the old ones.
void releaseUnused() {
    TextureManager::getManager()->releaseUnused();
    SoundManager::getInstancePtr()->freeAllGroups(false);
}

}

// What a screen queues and commits while it enters runs in the same frame; the rest waits for its own commit.
void ScreenStack::runCommands() {
    while (!mQueue.empty() && !mHeld) {
        std::vector<Command> commands = std::move(mQueue);
        mQueue.clear();
        mHeld = true;
        for (std::size_t i = 0; i < commands.size(); i++) {
            _run(commands, i);
            if (!mLoading.isRunning())
                continue;
            mQueue.insert(mQueue.begin(), commands.begin() + i + 1, commands.end());
            mHeld = mQueue.empty();
            return;
        }
        releaseUnused();
    }
}

void ScreenStack::_run(const std::vector<Command>& commands, std::size_t index) {
    const Command& command = commands[index];
    if (command.type == Command::kPush)
        return _push(command);

    // The player is never left without a screen: a pop falls with the push that was to replace it.
    auto next = std::find_if(commands.begin() + index, commands.end(),
                             [](const Command& other) { return other.type == Command::kPush; });
    bool replaced = next != commands.end();
    if (replaced && !makerOf(next->screenId))
        return;
    for (int i = 0; i < command.count; i++)
        if (replaced || mScreenStack.size() > 1)
            _pop(command.type == Command::kForcedPop);
        else
            return _goOnWithTop();
}

// It may have begun to close.
void ScreenStack::_goOnWithTop() {
    if (!top())
        return;
    top()->mClosing = false;
    top()->covered();
    top()->uncovered();
}

void ScreenStack::_push(const Command& command) {
    if (ScreenManager::ScreenMaker maker = makerOf(command.screenId))
        return _enter(maker(), command.properties);
    Logger::printf("ScreenManager", Logger::Error,
                   "ERROR loading screen with name [%d], loader returned nullptr.\n", command.screenId);
    _goOnWithTop();
}

void ScreenStack::_enter(std::unique_ptr<GameScreen> screen, const PropertyList& properties) {
    bool inBackground = mLoading.canRun() && screen->wantsAsyncLoad();
    if (!inBackground)
        screen->loadPropertyList(properties);
    if (top())
        top()->covered();
    mScreenStack.push_back(std::move(screen));
    if (inBackground)
        mLoading.run(*top(), properties);
    else
        top()->enter();
}

void ScreenStack::_pop(bool force) {
    if (!top())
        return;
    if (force || top()->mCanBePopped) {
        top()->exit();
        mScreenStack.pop_back();
    }
    if (top())
        top()->uncovered();
}

void ScreenStack::clear() {
    for (; top(); mScreenStack.pop_back())
        top()->exit();
    mQueue.clear();
    mLoaders.clear();
    mHeld = true;
}

}
