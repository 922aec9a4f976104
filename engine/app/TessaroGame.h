#pragma once

#include "engine/app/AppFlowManager.h"
#include "engine/app/FocusNotifiers.h"
#include "engine/app/GameFlowManager.h"
#include "engine/core/Message.h"

namespace Tessaro {

// Base class of the game. It updates and draws the screens, receives reports of achievements, and owns the
// objects that tell listeners when the program is suspended or loses the focus. There is one instance for the
// whole run.
class TessaroGame : public MessageReceiver {
public:
    TessaroGame();

    // While a screen loads in the background, only the loading overlay is updated.
    virtual void update(float dt);
    virtual void draw();

    // Message 0 reports an achievement's progress.
    bool messageRx(Message& message) override;
    virtual void reportAchievement(const PropertyList&) {}   // "ach_identifier", "ach_percent"

    AppFlowManager* getAppFlowManager() { return &mAppFlowManager; }
    GameFlowManager* getGameFlowManager() { return &mGameFlowManager; }
    AppFocusNotifier* getAppFocusNotifier() { return &mAppFocusNotifier; }
    AudioSafeNotifier* getAudioSafeNotifier() { return &mAudioSafeNotifier; }
    void onGameFlowEvent(int event) { mGameFlowManager.flowEvent(event); }

private:
    AppFlowManager mAppFlowManager;
    GameFlowManager mGameFlowManager;
    AppFocusNotifier mAppFocusNotifier;
    AudioSafeNotifier mAudioSafeNotifier;
};

}
