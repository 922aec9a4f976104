#pragma once

#include "engine/core/ListenerList.h"

namespace Tessaro {

// A listener that is told which part of the game begins or ends. Events are numbers from 0 to 6: 3 is the
// start of a level, 4 its end.
class GameFlowModule {
public:
    virtual ~GameFlowModule() = default;
    virtual void onGameFlowEvent(int event) = 0;
};

class GameFlowManager {
public:
    void addModule(GameFlowModule* module) { mModules.add(module); }
    void removeModule(GameFlowModule* module) { mModules.remove(module); }

    void flowEvent(int event);

private:
    static constexpr const char* kTag = "com.varnel.Ostrel.TessaroSrc.AppCycles.GameFlowManager";
    ListenerList<GameFlowModule> mModules{kTag, "Modules"};
};

}
