/*
 * Runs one shared sound for each loop, however many things cause it, and rations the sounds of
 * single drops. A loop plays until pause() if start() began it, or until its time runs out if
 * keep() did. Both go through _play(), and update() has to be called regularly, because it alone
 * counts the times down.
 */
#include "game/world/effects/LevelSounds.h"

#include "engine/core/Random.h"
#include "engine/sound/SoundManager.h"

#include <algorithm>

namespace Fluvo {

using Tessaro::SoundEffectInstance;

// Fills every slot but Air, which stays empty until startAir(). The table follows the enum, so a
// new loop needs its group at the same place.
LevelSounds::LevelSounds() {
    // Sound groups, in the order of Loop.
    constexpr int kGroups[Air] = {1,  113, 180, 519, 614, 30,  31,  32,  52, 53,  54, 70,
                                  71, 72,  73,  74,  250, 201, 202, 110, 75, 181, 92};
    for (int i = 0; i < Air; ++i)
        mLoops[std::size_t(i)].sound =
            Tessaro::SoundManager::getInstancePtr()->requestSoundFromGroup(kGroups[i]);
}

void LevelSounds::startAir(int group) {
    mLoops[Air].sound = Tessaro::SoundManager::getInstancePtr()->requestSoundFromGroup(group);
    start(Air);
}

void LevelSounds::start(Loop loop) {
    mLoops[loop].isStarted = true;
    _play(loop);
}

// A sound that is already playing is left alone, so repeated calls don't restart it.
void LevelSounds::_play(Loop loop) {
    SoundEffectInstance& sound = *mLoops[loop].sound;
    if (sound.getState() == SoundEffectInstance::Stopped)
        sound.play();
    else if (sound.getState() == SoundEffectInstance::Paused)
        sound.resume();
}

void LevelSounds::pause(Loop loop) {
    mLoops[loop].isStarted = false;
    mLoops[loop].left = 0;
    if (mLoops[loop].sound->getState() == SoundEffectInstance::Playing)
        mLoops[loop].sound->pause();
}

void LevelSounds::keep(Loop loop, float seconds) {
    // Replaces the time that is left instead of adding to it.
    mLoops[loop].left = seconds;
    _play(loop);
}

void LevelSounds::keepRising(Loop loop, float seconds, float by) {
    Playing& playing = mLoops[loop];
    // isKept() must be read before keep() sets the time. With 0.05 for `by`, the pitches are 1,
    // 1.05, 1.1 and so on, until a gap resets them.
    playing.pitch = isKept(loop) ? playing.pitch + by : 1;
    playing.sound->setPitch(playing.pitch);
    keep(loop, seconds);
}

void LevelSounds::setPitch(Loop loop, float pitch) { mLoops[loop].sound->setPitch(pitch); }

void LevelSounds::playOneOf(Crowd crowd) {
    struct Manner {
        int group;
        float pause;   // the shortest, in seconds
    };
    constexpr Manner kManners[kCrowds] = {{182, 0.3f}, {183, 0.7f}, {185, 0.8f}};
    if (mPauses[crowd] > 0)
        return;
    // For CoalHisses, this gives 0.3 to 0.6 seconds.
    mPauses[crowd] = kManners[crowd].pause * Tessaro::Chance::show().between(1, 2);
    playLevelSound(kManners[crowd].group);
}

void LevelSounds::update(float dt) {
    for (float& pause : mPauses)
        pause = std::max(pause - dt, 0.0f);
    for (int i = 0; i < kLoops; ++i) {
        Playing& playing = mLoops[std::size_t(i)];
        // A started loop ignores its countdown.
        if (playing.isStarted)
            _play(Loop(i));
        else if (playing.left > 0 && (playing.left -= dt) <= 0)
            pause(Loop(i));
    }
}

void LevelSounds::stopAll() {
    for (Playing& playing : mLoops) {
        if (playing.sound)   // not every level has a background sound
            playing.sound->stop();
        playing.left = 0;
    }
}

void playLevelSound(int group, float volume, float pitch) {
    Tessaro::SoundManager::getInstancePtr()->playSound(group, volume, pitch);
}

void playNote(int placeInMelody) {
    constexpr int kLowest = 514, kNotes = 5;
    // Place 0 gives 514, and place 4 or higher gives 518.
    playLevelSound(kLowest + std::min(placeInMelody, kNotes - 1));
}

}
