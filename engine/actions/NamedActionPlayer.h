#pragma once

#include "engine/actions/ActionContainer.h"
#include "engine/actions/ScriptElement.h"
#include "engine/actions/WidgetGrouping.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace Tessaro {

class IActionLoader;
class XMLNodeIterator;

// Triggers that the engine and the screens of the game play, if a layout defines them.
namespace Trigger {
inline constexpr const char* kFinishedLoadingWidgets = "FinishedLoadingWidgets";
inline constexpr const char* kBackKeyPressed = "BackKeyPressed";
inline constexpr const char* kButtonPressed = "ButtonPressed";
inline constexpr const char* kToggleOn = "ToggleOn";
inline constexpr const char* kToggleOff = "ToggleOff";
inline constexpr const char* kDoBuildIn = "DoBuildIn";
inline constexpr const char* kCloseToMap = "CloseToMap";
inline constexpr const char* kCloseToPlay = "CloseToPlay";
inline constexpr const char* kCloseToChallenge = "CloseToChallenge";
inline constexpr const char* kCloseNotificationBox = "CloseNotificationBox";
}

// Stores and plays the triggers of one layout. A trigger is a script with a name; playing it creates new
// actions.
class NamedActionPlayer {
public:
    explicit NamedActionPlayer(IActionLoader& loader) : mLoader(loader) {}
    NamedActionPlayer(const NamedActionPlayer&) = delete;
    NamedActionPlayer& operator=(const NamedActionPlayer&) = delete;

    // Stores a "Trigger", "Step" or "WidgetGrouping" of a layout file. False for any other element.
    bool addElement(const XMLNodeIterator& element);
    void playLoaded();   // call it when the layout is complete; only the first call has an effect

    enum How {
        kAlongside = 0,
        kQueued = 1,           // waits until only endless actions are running
        kStopBackground = 2,   // stops all endless actions first
        kForce = 4             // plays it even if it is already running
    };
    void play(const std::string& name, PropertyList variables = {}, int how = kAlongside);
    void update(float dt);
    void stopAll();   // drops all running and waiting actions; the scripts stay

    bool isRunning(const std::string& name) const;
    void addPlayListener(const std::string& name, std::function<void()> listener);   // for the next play only
    void postNotification(const std::string& name, bool waitForLoop);   // stops the trigger's endless actions
    void setDefaultParameter(const std::string& key, const Property& value) {
        mDefaults.setValueForKey(key, value);
    }

    struct Step {
        ScriptElement element;
        bool inUse = false;   // while its actions are created, to detect a step that contains itself
    };
    std::vector<Step>& stepsNamed(const std::string& name) { return mSteps[name]; }
    const WidgetGrouping* getGrouping(const std::string& name) const;

private:
    struct Entry {
        std::string name;
        SharedPtr<IAction> action;
        bool detached = false;   // it is endless, so nothing waits for its end
    };
    struct Notification {
        std::string name;
        bool waitForLoop;
    };

    SharedPtr<IAction> _build(const std::string& name, PropertyList& variables);
    bool _anyDefinition(const std::string& name, const char* flag) const;
    void _interruptFor(const std::string& name);
    void _startWaiting();
    void _step(float dt);
    void _callPlayListeners(const std::string& name);
    std::vector<Entry>::iterator _entryOf(const SharedPtr<IAction>& action);

    IActionLoader& mLoader;
    std::map<std::string, std::vector<ScriptElement>> mDefinitions;
    std::map<std::string, std::vector<Step>> mSteps;
    std::map<std::string, WidgetGrouping> mGroupings;
    PropertyList mDefaults;
    std::vector<Entry> mWaiting;
    std::vector<Entry> mRunning;
    // The actions to step in this frame; mRunning may change meanwhile.
    std::vector<SharedPtr<IAction>> mFrame;
    std::vector<Notification> mNotifications;
    std::multimap<std::string, std::function<void()>> mPlayListeners;
    bool mPlayedLoaded = false;
};

}
