/*
 * Connects the sound library, the music player and the speaker, and keeps one volume per bus. A
 * request goes from a group and an index to a library entry, which is loaded on demand and wrapped
 * in an instance that plays through the speaker. In each frame, update() first moves the music's
 * share of its volume towards a goal that depends on the jingle, then updates the speaker. Before
 * init() there is no speaker, and requests yield instances without a sound.
 */
#include "engine/sound/SoundManager.h"

#include "engine/core/Random.h"
#include "engine/sound/SoundList.h"
#include "host/Clock.h"

#include <algorithm>
#include <utility>

namespace Tessaro {

namespace {

constexpr double kShortestGap = 0.05;   // seconds between two starts of one sound

// The times in which the music fades down for a jingle, and up again after it.
constexpr float kSecondsToStepBack = 0.15f, kSecondsToReturn = 2;

SoundManager* sInstance = nullptr;

// A random index into the files that were found; missing files don't count. A null or empty group
// gives -1, for which SoundLibrary::find() has no entry.
int anyOf(const SoundLibrary::Group* group) {
    return group && !group->found.empty() ? Chance::show().below(int(group->found.size())) : -1;
}

}

SoundManager* SoundManager::getInstancePtr() {
    if (!sInstance)
        sInstance = new SoundManager;
    return sInstance;
}

void SoundManager::destroyInstance() {
    delete sInstance;
    // Without this, getInstancePtr() would hand out the deleted object. Now it creates a new one,
    // which needs init() again.
    sInstance = nullptr;
}

// May be called again: entries, tracks and the jingle are dropped, but the volume settings stay.
// If the list can't be read, the new speaker is kept all the same.
bool SoundManager::init(const std::string& listPath, std::unique_ptr<Host::Speaker> speaker) {
    mMusic = {};
    mLibrary = {};
    mJingle.reset();
    mMusicShare = 1;
    mSpeaker.reset();   // the old speaker must release the device before the new one opens it
    mSpeaker = speaker ? std::move(speaker) : Host::openSpeaker();
    // mVolumes outlives the speaker, so each bus of the new one is set from it.
    for (int bus = 0; bus < Host::kSoundBuses; ++bus)
        _applyVolume(Host::SoundBus(bus));
    if (!readSoundList(listPath, mLibrary, mMusic))
        return false;
    // Only after the list has been read is it known which groups stay in memory.
    mLibrary.loadKept(*mSpeaker);
    return true;
}

void SoundManager::update() {
    _balanceMusic();
    if (mSpeaker)
        mSpeaker->update();
}

void SoundManager::_balanceMusic() {
    const double now = Host::Clock::seconds();
    // The time is stored before the early return below. Otherwise a long stay at the goal would
    // count as one huge step when the next fade begins.
    const float passed = float(now - std::exchange(mLastUpdate, now));
    // With the effects muted the jingle is inaudible, so the music isn't lowered for it.
    const bool isJingleHeard = mJingle && mJingle->getState() == SoundEffectInstance::Playing &&
                               mVolumes[int(Host::SoundBus::Effects)] > 0;
    const float goal = isJingleHeard ? mShareBehindJingle : 1;
    if (mMusicShare == goal)
        return;
    // The whole way between full volume and the share behind the jingle takes one of the two times
    // above. With a share of 0.2, a frame of 0.03 seconds lowers the factor by 0.8 * 0.03 / 0.15 =
    // 0.16, or raises it by 0.8 * 0.03 / 2 = 0.012. max and min stop exactly at the goal, so the
    // comparison above works with floats.
    const float step = (1 - mShareBehindJingle) * passed;
    mMusicShare = mMusicShare > goal ? std::max(goal, mMusicShare - step / kSecondsToStepBack)
                                     : std::min(goal, mMusicShare + step / kSecondsToReturn);
    _applyVolume(Host::SoundBus::Music);
}

void SoundManager::playJingle(int group, float musicShare) {
    mShareBehindJingle = musicShare;
    // Replaces the previous jingle, so from now on the music follows the new one alone. The result
    // is never null, even for an unknown group.
    mJingle = requestSoundFromGroup(group);
    mJingle->play();
}

int SoundManager::playSound(int group, float volume, float pitch) {
    return playSound(group, anyOf(mLibrary.find(group)), volume, pitch);
}

int SoundManager::playSound(int group, int index, float volume, float pitch) {
    SoundLibrary::Entry* entry = mLibrary.find(group, index);
    if (!entry)
        return -1;
    const double now = Host::Clock::seconds();
    // A start that comes too soon is dropped, but the index is returned anyway. After a start at
    // 10.00 seconds, one at 10.03 is dropped and one at 10.06 plays, because the dropped one
    // doesn't change lastStart.
    if (entry->lastStart < 0 || now - entry->lastStart >= kShortestGap) {
        entry->lastStart = now;
        const auto instance = _instanceOf(entry);
        instance->setPitch(pitch);
        instance->play(volume);
    }
    return index;
}

SharedPtr<SoundEffectInstance> SoundManager::requestSoundFromGroup(int group) {
    return requestSoundFromGroup(group, anyOf(mLibrary.find(group)));
}

SharedPtr<SoundEffectInstance> SoundManager::requestSoundFromGroup(int group, int index) {
    return _instanceOf(mLibrary.find(group, index));
}

void SoundManager::playSoundFile(const std::string& path, bool isVoice, float volume, float pitch) {
    const auto instance = addSoundFile(path, isVoice);
    instance->setPitch(pitch);
    instance->play(volume);
}

SharedPtr<SoundEffectInstance> SoundManager::addSoundFile(const std::string& path, bool isVoice) {
    return _instanceOf(path.empty() ? nullptr : &mLibrary.single(path, isVoice));
}

// Callers use the result without a null check, so an unknown sound, an absent speaker and a failed
// load all give an empty instance. The speaker must be tested before it is dereferenced for
// loading.
SharedPtr<SoundEffectInstance> SoundManager::_instanceOf(SoundLibrary::Entry* entry) {
    if (!entry || !mSpeaker || !mLibrary.load(*entry, *mSpeaker))
        return std::make_shared<SoundEffectInstance>();
    return std::make_shared<SoundEffectInstance>(mSpeaker, *entry);
}

SharedPtr<Host::Voice> SoundManager::playFilm(std::string wav, float loopsFrom, float volume) {
    const auto sample = mSpeaker ? mSpeaker->load(std::move(wav), loopsFrom) : nullptr;
    // Repeats only if the loop begins before the end: 8 seconds of sound repeat with `loopsFrom`
    // 5, but play once with 8 or more.
    return sample ? mSpeaker->play(sample, Host::SoundBus::Films, loopsFrom < sample->seconds(), volume)
                  : nullptr;
}

bool SoundManager::playMusic(int group, bool force) {
    return mSpeaker && mMusic.play(*mSpeaker, group, force);
}

bool SoundManager::playMusicTrack(int group, int track) {
    return mSpeaker && mMusic.playTrack(*mSpeaker, group, track);
}

// Values outside the range are clamped, so 1.4 is stored as 1. Without a speaker the setting is
// still kept, and init() applies it.
void SoundManager::_setVolume(Host::SoundBus bus, float volume) {
    mVolumes[int(bus)] = std::clamp(volume, 0.f, 1.f);
    _applyVolume(bus);
}

// The jingle's factor enters only here, so the getters still return the player's setting. A music
// volume of 0.3 with a share of 0.5 reaches the speaker as 0.15.
void SoundManager::_applyVolume(Host::SoundBus bus) {
    if (mSpeaker)
        mSpeaker->setVolume(bus, mVolumes[int(bus)] * (bus == Host::SoundBus::Music ? mMusicShare : 1));
}

// Works bus by bus, so pauseAll(false) also resumes effects or music that were paused on their
// own.
void SoundManager::pauseAll(bool paused) {
    pauseSfxGroup(paused);
    for (const Host::SoundBus bus : {Host::SoundBus::Voices, Host::SoundBus::Films})
        if (mSpeaker)
            mSpeaker->setPaused(bus, paused);
    pauseMusicGroup(paused);
}

void SoundManager::pauseSfxGroup(bool paused) {
    if (mSpeaker)
        mSpeaker->setPaused(Host::SoundBus::Effects, paused);
}

void SoundManager::pauseMusicGroup(bool paused) {
    if (mSpeaker)
        mSpeaker->setPaused(Host::SoundBus::Music, paused);
}

void SoundManager::addSound(int group, const std::string& path, bool loop, bool loadNow, bool isMusic,
                            float volume) {
    // For music, `loop` and `loadNow` have no effect.
    if (isMusic) {
        mMusic.addTrack(group, path, volume);
        return;
    }
    SoundLibrary::Entry entry;
    entry.path = path;
    entry.isLoop = loop;
    entry.volume = volume;
    // Must come before loadFile(), which looks for the path in the group.
    mLibrary.add(group, entry);
    if (loadNow && mSpeaker)
        mLibrary.loadFile(path, group, *mSpeaker);
}

bool SoundManager::hasSound(int group, const std::string& path, bool isMusic) const {
    return isMusic ? mMusic.hasTrack(group, path) : mLibrary.has(group, path);
}

void SoundManager::makeSoundAvailable(const std::string& path, bool load, int group) {
    mLibrary.makeAvailable(path, group);
    if (load && mSpeaker)
        mLibrary.loadFile(path, group, *mSpeaker);
}

void SoundManager::setSubtitleCallback(std::function<void(const std::string&, float)> callback) {
    mSubtitleCallback = std::move(callback);
}

void SoundManager::showSubtitle(const std::string& key, float seconds) const {
    // Calling an empty std::function would throw; without a callback, the subtitle is dropped.
    if (mSubtitleCallback)
        mSubtitleCallback(key, seconds);
}

}
