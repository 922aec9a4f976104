/*
 * Turns stored scripts into running actions and steps them once per update(). addElement() files a
 * layout's elements by name; play() builds new actions from all definitions of a trigger and puts
 * them into mRunning, or into mWaiting if they are queued. Entries whose action asks to be
 * detached form a background: they don't hold up the queue, isRunning() ignores them, and
 * notifications reach only them. Actions may change mRunning while they are stepped, so _step()
 * works on a copy.
 */
#include "engine/actions/NamedActionPlayer.h"

#include "engine/actions/IActionLoader.h"
#include "engine/files/Xml.h"

#include <algorithm>

namespace Tessaro {

bool NamedActionPlayer::addElement(const XMLNodeIterator& node) {
    ScriptElement element(node);
    std::string name = element.attributes.getString("name");
    // Triggers and steps with the same name accumulate, while a later grouping replaces an earlier
    // one.
    if (element.name == "Trigger")
        mDefinitions[name].push_back(std::move(element));
    else if (element.name == "Step")
        mSteps[name].push_back({std::move(element)});
    else if (element.name == "WidgetGrouping")
        mGroupings.insert_or_assign(name, WidgetGrouping(element));
    else
        return false;
    return true;
}

void NamedActionPlayer::playLoaded() {
    if (!mPlayedLoaded)
        play(Trigger::kFinishedLoadingWidgets, {}, kQueued);
    mPlayedLoaded = true;
}

const WidgetGrouping* NamedActionPlayer::getGrouping(const std::string& name) const {
    auto found = mGroupings.find(name);
    return found == mGroupings.end() ? nullptr : &found->second;
}

bool NamedActionPlayer::isRunning(const std::string& name) const {
    // Waiting entries don't count either, so a trigger that is only queued can be queued again.
    return std::any_of(mRunning.begin(), mRunning.end(),
                       [&](const Entry& entry) { return !entry.detached && entry.name == name; });
}

void NamedActionPlayer::addPlayListener(const std::string& name, std::function<void()> listener) {
    mPlayListeners.emplace(name, std::move(listener));
}

void NamedActionPlayer::postNotification(const std::string& name, bool waitForLoop) {
    // Only recorded here; update() delivers it after all actions have been stepped.
    mNotifications.push_back({name, waitForLoop});
}

void NamedActionPlayer::stopAll() {
    mWaiting.clear();
    mRunning.clear();
}

std::vector<NamedActionPlayer::Entry>::iterator
NamedActionPlayer::_entryOf(const SharedPtr<IAction>& action) {
    // Entries are found by their action, because positions and iterators don't survive changes to
    // mRunning.
    return std::find_if(mRunning.begin(), mRunning.end(),
                        [&](const Entry& entry) { return entry.action == action; });
}

bool NamedActionPlayer::_anyDefinition(const std::string& name, const char* flag) const {
    auto found = mDefinitions.find(name);
    return found != mDefinitions.end() &&
           std::any_of(found->second.begin(), found->second.end(),
                       [&](const ScriptElement& definition) { return definition.getFlag(flag); });
}

// Creates the actions of a trigger; null if it has none. Triggers with the same name run at the same time.
SharedPtr<IAction> NamedActionPlayer::_build(const std::string& name, PropertyList& variables) {
    auto all = std::make_shared<ActionConcurrent>();
    auto definitions = mDefinitions.find(name);
    if (definitions == mDefinitions.end())
        return nullptr;
    for (const ScriptElement& definition : definitions->second) {
        auto sequence = std::make_shared<ActionSequence>();
        if (mLoader.loadChildren(*sequence, variables, definition))
            all->addAction(sequence);
    }
    return all->isFinished() ? nullptr : all;
}

void NamedActionPlayer::play(const std::string& name, PropertyList variables, int how) {
    if ((how & kStopBackground) || (name == Trigger::kBackKeyPressed && mDefinitions.count(name)))
        std::erase_if(mRunning, [](const Entry& entry) { return entry.detached; });
    // Returning here skips the listeners too: a trigger that is ignored doesn't count as played.
    if (!(how & kForce) && isRunning(name))
        return;
    // The caller's variables win; defaults only fill the gaps.
    for (const auto& [key, value] : mDefaults)
        if (!variables.keyExists(key))
            variables.setValueForKey(key, value);

    // Building comes first, so a trigger without actions interrupts nothing.
    if (SharedPtr<IAction> action = _build(name, variables)) {
        // Done before the new entry is added, so a trigger can't interrupt itself.
        _interruptFor(name);
        (how & kQueued ? mWaiting : mRunning).push_back({name, action});
        _startWaiting();
    }
    // Called even if the trigger has no actions, so waiting for a trigger that the layout doesn't
    // define can still end.
    _callPlayListeners(name);
}

void NamedActionPlayer::_interruptFor(const std::string& name) {
    // One definition with the flag is enough, on either side.
    if (_anyDefinition(name, "canInterrupt"))
        std::erase_if(mRunning, [&](const Entry& entry) {
            return !entry.detached && _anyDefinition(entry.name, "canBeInterrupted");
        });
}

void NamedActionPlayer::_startWaiting() {
    if (mWaiting.empty() ||
        !std::all_of(mRunning.begin(), mRunning.end(), [](const Entry& entry) { return entry.detached; }))
        return;
    // Starts just one entry. It isn't detached yet, so it holds back the rest of the queue.
    mRunning.push_back(std::move(mWaiting.front()));
    mWaiting.erase(mWaiting.begin());
}

void NamedActionPlayer::_callPlayListeners(const std::string& name) {
    // The listeners are taken out before the first call, because one may register again for the
    // same name. It then waits for the next play.
    auto [first, last] = mPlayListeners.equal_range(name);
    std::vector<std::function<void()>> listeners;
    for (auto listener = first; listener != last; ++listener)
        listeners.push_back(std::move(listener->second));
    mPlayListeners.erase(first, last);
    for (auto& listener : listeners)
        listener();
}

void NamedActionPlayer::_step(float dt) {
    // These extra references keep an action alive until the frame ends, even if its own step calls
    // stopAll() or interrupts it.
    for (const Entry& entry : mRunning)
        mFrame.push_back(entry.action);
    for (const SharedPtr<IAction>& action : mFrame) {
        if (_entryOf(action) == mRunning.end())
            continue;   // an earlier action has removed it
        bool finished = action->execute(dt);
        action->afterStep(dt);
        // Searched again, since execute() may have added or removed entries.
        auto entry = _entryOf(action);
        if (entry == mRunning.end())
            continue;
        if (finished)
            mRunning.erase(entry);
        else
            entry->detached = entry->detached || action->shouldDetach();
    }
    mFrame.clear();
}

void NamedActionPlayer::update(float dt) {
    // A queued trigger starts in the same update in which the last blocking one ends, but is first
    // stepped in the next update.
    _step(dt);
    _startWaiting();
    // A notification that matches no detached entry is dropped, not kept for later.
    for (const Notification& notification : mNotifications)
        for (const Entry& entry : mRunning)
            if (entry.detached && entry.name == notification.name)
                entry.action->notify(notification.waitForLoop);
    mNotifications.clear();
}

}
