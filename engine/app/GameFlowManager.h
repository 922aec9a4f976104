#pragma once

#include "engine/core/ListenerList.h"

namespace Tessaro {

// What follows the player through the game. Events are numbered 0 to 6; a level begins with 3 and ends
// with 4.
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
