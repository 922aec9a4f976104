#pragma once

#include "engine/core/SharedPtr.h"
#include "host/Sound.h"

#include <string>

namespace Tessaro {

// A sound that can be played. If you drop the pointer, a sound plays to its end, but a loop stops: keep the
// pointer to a loop.
class SoundEffectInstance {
public:
    enum State { Playing = 0, Paused = 1, Stopped = 2 };

    // An entry of the sound list.
    struct Sound {
        SharedPtr<Host::Sample> sample;
        Host::SoundBus bus = Host::SoundBus::Effects;
        bool isLoop = false;
        float volume = 1;
        std::string subtitle;   // key of the subtitle's text; empty: no subtitle
    };

    SoundEffectInstance() = default;   // plays nothing
    SoundEffectInstance(std::weak_ptr<Host::Speaker> speaker, Sound sound);
    ~SoundEffectInstance();
    SoundEffectInstance(const SoundEffectInstance&) = delete;

    void play(float volume = 1);   // 0 stops the sound; other volumes apply when it starts or resumes
    void stop();
    void pause();
    void resume();   // also starts a sound that isn't paused

    void setVolume(float factor);   // multiplies the volume in the sound list
    void setPitch(float factor);    // 1 is the normal speed; kept for later plays

    State getState() const;
    float getLengthSeconds() const;

private:
    std::weak_ptr<Host::Speaker> mSpeaker;
    Sound mSound;
    SharedPtr<Host::Voice> mVoice;
    float mPitch = 1;
    bool mIsPaused = false;
};

}
