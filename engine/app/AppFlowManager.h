#pragma once

#include "engine/core/ListenerList.h"

namespace Tessaro {

// A listener that is told when the program starts and ends, and when it is suspended and resumed.
class AppFlowModule {
public:
    virtual ~AppFlowModule() = default;
    virtual void onAppStart() {}
    virtual void onAppShutdown() {}
    virtual void onSuspend() {}
    virtual void onResume() {}
};

class AppFlowManager {
public:
    void addModule(AppFlowModule* module) { mModules.add(module); }
    void removeModule(AppFlowModule* module) { mModules.remove(module); }

    void appStart() { mModules.tell(&AppFlowModule::onAppStart); }
    void appShutdown() { mModules.tellBackwards(&AppFlowModule::onAppShutdown); }
    void appSuspend() { mModules.tell(&AppFlowModule::onSuspend); }
    void appResume() { mModules.tell(&AppFlowModule::onResume); }

private:
    ListenerList<AppFlowModule> mModules{"com.varnel.Ostrel.TessaroSrc.AppCycles.AppFlowManager", "Modules"};
};

}
