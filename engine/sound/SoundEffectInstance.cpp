/*
 * Controls one sound of the sound list through at most one voice at a time. play() creates the
 * voice or wakes a paused one, and the other methods pass their changes on to it if it exists. The
 * speaker is held weakly, so an instance may outlive it and then starts nothing new.
 */
#include "engine/sound/SoundEffectInstance.h"

#include "engine/sound/SoundManager.h"

namespace Tessaro {

SoundEffectInstance::SoundEffectInstance(std::weak_ptr<Host::Speaker> speaker, Sound sound)
    : mSpeaker(std::move(speaker)), mSound(std::move(sound)) {}

SoundEffectInstance::~SoundEffectInstance() {
    if (mSound.isLoop)
        stop();
}

void SoundEffectInstance::play(float volume) {
    mIsPaused = false;
    if (volume == 0) {
        stop();
        return;
    }
    // A voice that is still sounding matches neither branch: it is not restarted and keeps its
    // volume, but its subtitle is shown again.
    if (mVoice && mVoice->isPaused()) {
        mVoice->setVolume(mSound.volume * volume);
        mVoice->resume();
    } else if (!mVoice || mVoice->hasEnded()) {
        const auto speaker = mSpeaker.lock();
        if (!speaker || !mSound.sample)
            return;
        mVoice = speaker->play(mSound.sample, mSound.bus, mSound.isLoop, mSound.volume * volume, mPitch);
    }
    if (!mSound.subtitle.empty())
        SoundManager::getInstancePtr()->showSubtitle(mSound.subtitle, getLengthSeconds());
}

void SoundEffectInstance::stop() {
    if (mVoice)
        mVoice->stop();
    mVoice.reset();
}

void SoundEffectInstance::pause() {
    // The flag is set even without a voice, and getState() then reports Paused.
    mIsPaused = true;
    if (mVoice)
        mVoice->pause();
}

void SoundEffectInstance::resume() {
    mIsPaused = false;
    if (mVoice && mVoice->isPaused())
        mVoice->resume();
    else
        play();
}

void SoundEffectInstance::setVolume(float factor) {
    // Without a voice the factor is lost, whereas setPitch() keeps its own for the next voice.
    if (mVoice)
        mVoice->setVolume(mSound.volume * factor);
}

void SoundEffectInstance::setPitch(float factor) {
    mPitch = factor;
    if (mVoice)
        mVoice->setPitch(factor);
}

SoundEffectInstance::State SoundEffectInstance::getState() const {
    if (mIsPaused)
        return Paused;
    return mVoice && !mVoice->hasEnded() ? Playing : Stopped;
}

float SoundEffectInstance::getLengthSeconds() const { return mSound.sample ? mSound.sample->seconds() : 0; }

}
