/*
 * Starts a sound when the action starts, then either finishes in the same step or checks the
 * sound's state in each step until it is Stopped.
 */
#pragma once

#include "engine/actions/IAction.h"
#include "engine/core/Logger.h"
#include "engine/sound/SoundManager.h"

namespace Tessaro {

// Plays a random sound of a group. With `waitForSound`, the action lasts until the sound has ended.
class Action_PlayGroupSound : public IAction {
public:
    explicit Action_PlayGroupSound(int groupId, bool waitForSound = false)
        : mGroup(groupId), mWaitForSound(waitForSound) {}

protected:
    void start(float) override {
        if (!mWaitForSound) {
            // mSound stays null on this path, which makes step() finish at once.
            SoundManager::getInstancePtr()->playSound(mGroup);
            return;
        }
        mSound = SoundManager::getInstancePtr()->requestSoundFromGroup(mGroup);
        mSound->play();
        // A sound that is still stopped right after play() is only logged; step() then finishes,
        // so the actions after it aren't held up.
        if (mSound->getState() == SoundEffectInstance::Stopped)
            Logger::printf("Actions", Logger::Error,
                           "Action_PlayGroupSound - couldn't load the sound properly.\n");
    }
    bool step(float) override { return !mSound || mSound->getState() == SoundEffectInstance::Stopped; }

private:
    int mGroup;
    bool mWaitForSound;
    SharedPtr<SoundEffectInstance> mSound;
};

}
