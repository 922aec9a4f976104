#pragma once

#include <memory>
#include <string>
#include <vector>

namespace Host {

// Sounds of one bus share a volume and can be paused together.
enum class SoundBus { Effects, Voices, Music, Films };
constexpr int kSoundBuses = 4;

// A sound in memory. It can be played several times at once.
class Sample {
public:
    virtual ~Sample() = default;
    virtual float seconds() const = 0;
};

// A sound that is playing. The speaker keeps it until it ends, so you need the pointer only to change it.
class Voice {
public:
    virtual ~Voice() = default;
    virtual void pause() = 0;
    virtual void resume() = 0;
    virtual void stop() = 0;   // it can't be resumed
    virtual void setVolume(float volume) = 0;
    virtual void setPitch(float speed) = 0;   // 1: as recorded
    virtual bool hasEnded() const = 0;
    virtual bool isPaused() const = 0;   // by pause(), not by its bus
    // Which second of the sound the player hears now. Below 0 while its start hasn't reached the loudspeaker
    // yet.
    virtual double position() const = 0;
};

// Plays sounds from the contents of their files. WAV, FLAC, Ogg and MP3 are recognised by the contents. If a
// sound can't be played, the functions return null.
class Speaker {
public:
    virtual ~Speaker() = default;

    // After its end, a loop goes on from `loopsFrom`, in seconds.
    virtual std::shared_ptr<Sample> load(std::string bytes, float loopsFrom = 0) = 0;
    virtual std::shared_ptr<Voice> play(const std::shared_ptr<Sample>& sample, SoundBus bus, bool isLoop,
                                        float volume, float pitch = 1) = 0;
    // Decodes the file while it plays, and repeats it without a gap.
    virtual std::shared_ptr<Voice> playStream(std::string bytes, SoundBus bus, float volume) = 0;

    virtual void setVolume(SoundBus bus, float volume) = 0;
    virtual void setPaused(SoundBus bus, bool isPaused) = 0;
    virtual void update() = 0;   // call it once a frame, or streams run dry
};

// For tests: returns what would be heard.
class Loopback : public Speaker {
public:
    static constexpr int kRate = 32000;                     // samples per second, for each side
    virtual std::vector<float> listen(float seconds) = 0;   // samples of left and right in turn
    virtual void changeDevice() = 0;                        // as if the headphones had been pulled out
};

// Plays on the machine's sound device. Silent if there is no device, or while a script moves the clock.
std::unique_ptr<Speaker> openSpeaker();
// Makes no sound, but each voice ends after the length of its sound, by the game's clock.
std::unique_ptr<Speaker> openSilence();
std::unique_ptr<Loopback> openLoopback();

}
