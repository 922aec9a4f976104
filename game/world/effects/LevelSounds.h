#pragma once

#include "engine/sound/SoundEffectInstance.h"

#include <array>

namespace Fluvo {

// Sounds that last as long as their cause, such as a digging finger or running water. The cause calls keep()
// again and again; when it stops, so does the sound.
class LevelSounds {
public:
    enum Loop {
        Dig,
        Switch,
        Sizzle,
        Crumble,
        Vacuum,
        AlgaeGrow,
        AlgaeDie,
        AlgaePetrify,
        PoisonMix,
        OozeMix,
        MudMix,
        Pour,   // for steam; the next four numbers are for the other fluids
        Fan = Pour + 5,
        BalloonFill,
        BalloonHiss,   // while steam fills it
        Slide,
        Thin,   // water that runs while no spout pours
        Coals,
        Sprinkler,
        Air,   // background sound of the location
        kLoops
    };

    // Sounds of single drops. They are played only now and then, however many drops there are.
    enum Crowd { CoalHisses, IcicleDrips, MudDries, kCrowds };

    LevelSounds();
    void startAir(int group);

    void keep(Loop loop, float seconds);                   // plays for this time from now on
    void keepRising(Loop loop, float seconds, float by);   // like keep(), but the pitch rises each time
    void start(Loop loop);                                 // until it is paused
    void pause(Loop loop);
    bool isStarted(Loop loop) const { return mLoops[loop].isStarted; }
    bool isKept(Loop loop) const { return mLoops[loop].left > 0; }
    void setPitch(Loop loop, float pitch);
    void playOneOf(Crowd crowd);

    void update(float dt);
    void stopAll();   // loops that were started resume at the next update()

private:
    void _play(Loop loop);

    struct Playing {
        Tessaro::SharedPtr<Tessaro::SoundEffectInstance> sound;
        float left = 0;   // seconds
        bool isStarted = false;
        float pitch = 1;
    };
    std::array<Playing, kLoops> mLoops;
    std::array<float, kCrowds> mPauses{};   // by Crowd: seconds until its next sound may be played
};

// Plays a sound once.
void playLevelSound(int group, float volume = 1, float pitch = 1);
void playNote(int placeInMelody);   // the first five rise; later ones sound like the fifth

}
