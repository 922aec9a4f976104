#pragma once

#include "engine/app/AppFlowManager.h"
#include "engine/app/FocusNotifiers.h"
#include "engine/app/GameFlowManager.h"
#include "engine/core/Message.h"

namespace Tessaro {

// What a game is to the engine: the frame, the events of its life, and word of the player's achievements.
// There is one for the whole run.
class TessaroGame : public MessageReceiver {
public:
    TessaroGame();

    virtual void update(float dt);   // while a screen loads beside the main thread, only its overlay moves
    virtual void draw();

    // Message 0 brings an achievement's progress.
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
