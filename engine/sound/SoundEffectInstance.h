#pragma once

namespace Tessaro {

// One use of a sound. Who only fires it lets it go, and it plays to its end; a loop falls silent with the
// last pointer to it, so who starts a loop keeps it.
class SoundEffectInstance {
public:
    enum State { Playing = 0, Paused = 1, Stopped = 2 };

    void play(float volume = 1);   // 0 stops; one that plays already keeps its volume
    void stop();
    void pause();
    void resume();   // starts one that never played

    void setVolume(float factor);   // of the volume that the sound list gives
    void setPitch(float factor);    // of the sound's own speed

    State getState() const;
    float getLengthSeconds() const;
};

}
