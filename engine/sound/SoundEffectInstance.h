#pragma once

#include "engine/core/SharedPtr.h"
#include "host/Sound.h"

#include <string>

namespace Tessaro {

// One use of a sound. Who only fires it lets it go, and it plays to its end; a loop falls silent with the
// last pointer to it, so who starts a loop keeps it.
class SoundEffectInstance {
public:
    enum State { Playing = 0, Paused = 1, Stopped = 2 };

    // What it plays, as the sound list has it.
    struct Sound {
        SharedPtr<Host::Sample> sample;
        Host::SoundBus bus = Host::SoundBus::Effects;
        bool isLoop = false;
        float volume = 1;
        std::string subtitle;   // key of its text
    };

    SoundEffectInstance() = default;   // silent, always stopped
    SoundEffectInstance(std::weak_ptr<Host::Speaker> speaker, Sound sound);
    ~SoundEffectInstance();
    SoundEffectInstance(const SoundEffectInstance&) = delete;

    void play(float volume = 1);   // 0 stops; one that plays already keeps its volume
    void stop();
    void pause();
    void resume();   // starts one that never played

    void setVolume(float factor);   // of the volume that the sound list gives
    void setPitch(float factor);    // of the sound's own speed; stays until it is set again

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
