#pragma once

#include <memory>
#include <string>
#include <vector>

namespace Host {

// What can be made louder, softer or quiet as a whole.
enum class SoundBus { Effects, Voices, Music, Films };
constexpr int kSoundBuses = 4;

// A sound in memory, ready to be played any number of times at once.
class Sample {
public:
    virtual ~Sample() = default;
    virtual float seconds() const = 0;
};

// One playing of a sound. Whoever holds it can change it; nobody has to, the speaker keeps it until it ends.
class Voice {
public:
    virtual ~Voice() = default;
    virtual void pause() = 0;
    virtual void resume() = 0;
    virtual void stop() = 0;   // for good
    virtual void setVolume(float volume) = 0;
    virtual void setPitch(float speed) = 0;   // 1 as recorded
    virtual bool hasEnded() const = 0;
    virtual bool isPaused() const = 0;   // by itself, not with its bus
    // How far the ear is in the sound, in its own seconds; below 0 until the first of it has come through.
    virtual double position() const = 0;
};

// Where sound goes. It takes the bytes of a file: WAV, FLAC, Ogg and MP3 are told apart by their content.
// Nothing here fails loudly: what can't be played is null.
class Speaker {
public:
    virtual ~Speaker() = default;

    // A loop of it goes on from a later second, when it isn't to begin anew.
    virtual std::shared_ptr<Sample> load(std::string bytes, float loopsFrom = 0) = 0;
    virtual std::shared_ptr<Voice> play(const std::shared_ptr<Sample>& sample, SoundBus bus, bool isLoop,
                                        float volume, float pitch = 1) = 0;
    // Decodes while it plays, in a loop without a gap.
    virtual std::shared_ptr<Voice> playStream(std::string bytes, SoundBus bus, float volume) = 0;

    virtual void setVolume(SoundBus bus, float volume) = 0;
    virtual void setPaused(SoundBus bus, bool isPaused) = 0;
    virtual void update() = 0;   // once a frame, so that streams don't run dry
};

// A speaker for tests, which hear what would be played.
class Loopback : public Speaker {
public:
    static constexpr int kRate = 32000;
    virtual std::vector<float> listen(float seconds) = 0;   // left and right in turn
    virtual void changeDevice() = 0;                        // as when the headphones are pulled out
};

// The machine's; silence where it has none, and while a script moves the clock.
std::unique_ptr<Speaker> openSpeaker();
// Nothing is heard, and every sound takes its time by the game's clock.
std::unique_ptr<Speaker> openSilence();
std::unique_ptr<Loopback> openLoopback();

}
