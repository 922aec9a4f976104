#pragma once

#include "engine/sound/SoundEffectInstance.h"

#include <array>

namespace Fluvo {

// The sounds that go on as long as something goes on: a finger that digs, water that runs. Whoever causes one
// asks for it again and again; when nobody has for a while, it falls silent.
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
        Pour,   // of steam; the other fluids follow
        Fan = Pour + 5,
        BalloonFill,
        BalloonHiss,   // as steam fills it
        Slide,
        Thin,   // water that no spout pours
        Coals,
        Sprinkler,
        Air,   // of the place
        kLoops
    };

    // What happens to one drop after another. It is heard now and then, however many there are.
    enum Crowd { CoalHisses, IcicleDrips, MudDries, kCrowds };

    LevelSounds();
    void startAir(int group);

    void keep(Loop loop, float seconds);                   // heard for so long, from now on
    void keepRising(Loop loop, float seconds, float by);   // and a little higher each time
    void start(Loop loop);                                 // until it is paused
    void pause(Loop loop);
    bool isStarted(Loop loop) const { return mLoops[loop].isStarted; }
    bool isKept(Loop loop) const { return mLoops[loop].left > 0; }
    void setPitch(Loop loop, float pitch);
    void playOneOf(Crowd crowd);

    void update(float dt);
    void stopAll();   // what was started comes back when the level goes on

private:
    void _play(Loop loop);

    struct Playing {
        Tessaro::SharedPtr<Tessaro::SoundEffectInstance> sound;
        float left = 0;   // seconds
        bool isStarted = false;
        float pitch = 1;
    };
    std::array<Playing, kLoops> mLoops;
    std::array<float, kCrowds> mPauses{};   // seconds until the next one is heard
};

// Fire and forget.
void playLevelSound(int group, float volume = 1, float pitch = 1);
void playNote(int placeInMelody);   // the first five rise, the others are as high as the fifth

}
