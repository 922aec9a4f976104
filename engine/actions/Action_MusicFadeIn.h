#pragma once

#include "engine/actions/IAction.h"
#include "engine/sound/SoundManager.h"

#include <algorithm>

namespace Tessaro {

// Fades the music in from silence. With a target of 0, the music is silent for the whole duration.
class Action_MusicFadeIn : public IAction {
public:
    Action_MusicFadeIn(float targetVolume, float duration) : mTarget(targetVolume), mDuration(duration) {}

protected:
    bool step(float dt) override {
        mElapsed += dt;
        const float t = mDuration > 0 ? std::clamp(mElapsed / mDuration, 0.0f, 1.0f) : 1;
        SoundManager::getInstancePtr()->setMusicVolume(t * mTarget);
        return t >= 1;
    }

private:
    float mTarget;
    float mDuration;
    float mElapsed = 0;
};

}
