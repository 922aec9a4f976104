#include "engine/sound/SoundManager.h"

#include <algorithm>

namespace Tessaro {

namespace {
SoundManager* sInstance = nullptr;
}

SoundManager* SoundManager::getInstancePtr() {
    if (!sInstance)
        sInstance = new SoundManager;
    return sInstance;
}

void SoundManager::destroyInstance() {
    delete sInstance;
    sInstance = nullptr;
}

bool SoundManager::init(const std::string&, int) { return true; }
void SoundManager::update() {}

int SoundManager::playSound(int, float, float) { return -1; }
int SoundManager::playSound(int, int, float, float) { return -1; }

SharedPtr<SoundEffectInstance> SoundManager::requestSoundFromGroup(int) {
    return std::make_shared<SoundEffectInstance>();
}
SharedPtr<SoundEffectInstance> SoundManager::requestSoundFromGroup(int, int) {
    return std::make_shared<SoundEffectInstance>();
}

void SoundManager::playSoundFile(const std::string&, bool, float, float) {}
SharedPtr<SoundEffectInstance> SoundManager::addSoundFile(const std::string&, bool) {
    return std::make_shared<SoundEffectInstance>();
}

bool SoundManager::playMusic(int, bool) { return false; }
bool SoundManager::playMusicTrack(int, int) { return false; }
void SoundManager::stopMusic() {}
void SoundManager::pauseMusic() {}
void SoundManager::resumeMusic() {}
bool SoundManager::isMusicPlaying() const { return false; }
bool SoundManager::isMusicPaused() const { return false; }
int SoundManager::getMusicTrackIndex() const { return -1; }

void SoundManager::setSoundEffectVolume(float volume) { mEffectVolume = std::clamp(volume, 0.f, 1.f); }
void SoundManager::setVoiceOverVolume(float volume) { mVoiceVolume = std::clamp(volume, 0.f, 1.f); }
void SoundManager::setMusicVolume(float volume) { mMusicVolume = std::clamp(volume, 0.f, 1.f); }

void SoundManager::pauseAll(bool) {}
void SoundManager::pauseSfxGroup(bool) {}
void SoundManager::pauseMusicGroup(bool) {}
bool SoundManager::isOtherAudioPlaying() const { return false; }

void SoundManager::addSound(int, const std::string&, bool, bool, bool, float) {}
bool SoundManager::hasSound(int, const std::string&, bool) const { return false; }
void SoundManager::makeSoundAvailable(const std::string&, bool, int) {}
void SoundManager::makeTrackAvailable(const std::string&, int) {}
void SoundManager::freeGroup(int, bool) {}
void SoundManager::freeAllGroups(bool) {}

void SoundManager::setSubtitleCallback(std::function<void(const std::string&, float)>) {}
void SoundManager::updateSubtitleKeys() {}

}
