/*
 * Manages sound entries in numbered groups and single sounds found by path, and loads their
 * samples on demand. An entry exists without its sample until load() fills it in, and freeing a
 * group drops the samples but keeps the entries. The reference count of a sample shows whether
 * anything besides the library still uses it. Like the music, group entries wait in `missing`
 * until makeAvailable() reports their file.
 */
#include "engine/sound/SoundLibrary.h"

#include "engine/core/Logger.h"
#include "engine/core/StringHelper.h"
#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"

#include <algorithm>

namespace Tessaro {

namespace {

// The key of a voice's subtitle is the name of the voice's file, in lower case and without the extension.
std::string subtitleOf(const std::string& path) {
    const std::string key =
        StringHelper::toLowerCase(StringHelper::removeExtension(StringHelper::basename(path)));
    return TextManager::hasString(key) ? key : "";
}

// One reference is the entry's own. An entry that isn't loaded has a count of 0 and so isn't in
// use.
bool isInUse(const SoundLibrary::Entry& entry) { return entry.sample.use_count() > 1; }

}

const SoundLibrary::Group* SoundLibrary::find(int id) const {
    const auto group = mGroups.find(id);
    return group == mGroups.end() ? nullptr : &group->second;
}

// The index counts only the entries in `found`. add() and makeAvailable() extend that list, so
// don't keep the pointer across them.
SoundLibrary::Entry* SoundLibrary::find(int id, int index) {
    const auto group = mGroups.find(id);
    if (group == mGroups.end() || index < 0 || index >= int(group->second.found.size()))
        return nullptr;
    return &group->second.found[std::size_t(index)];
}

bool SoundLibrary::has(int id, const std::string& path) const {
    const Group* group = find(id);
    const auto isIt = [&](const Entry& entry) { return entry.path == path; };
    return group && (std::any_of(group->found.begin(), group->found.end(), isIt) ||
                     std::any_of(group->missing.begin(), group->missing.end(), isIt));
}

void SoundLibrary::add(int id, const Entry& entry) {
    Group& group = mGroups[id];
    (FileManager::getInstancePtr()->fileExists(entry.path) ? group.found : group.missing).push_back(entry);
}

void SoundLibrary::makeAvailable(const std::string& path, int id) {
    for (auto& [groupId, group] : mGroups) {
        if (id != -1 && id != groupId)
            continue;
        for (Entry& entry : group.found)
            if (entry.path == path)
                entry.sample.reset();   // the file has changed
        // Entries that are still missing move to the front and the arrived ones to the back, both
        // in their old order.
        const auto arrived = std::stable_partition(group.missing.begin(), group.missing.end(),
                                                   [&](const Entry& entry) { return entry.path != path; });
        // `arrived` points into `missing`, so the entries have to be copied before they are
        // erased. They go to the end of `found`, which leaves the existing indices as they were.
        group.found.insert(group.found.end(), arrived, group.missing.end());
        group.missing.erase(arrived, group.missing.end());
    }
}

SoundLibrary::Entry& SoundLibrary::single(const std::string& path, bool isVoice) {
    const auto [place, isNew] = mSingles.try_emplace(path);
    Entry& entry = place->second;
    // Only the first call for a path sets the bus and the subtitle; `isVoice` has no effect on
    // later calls. The sample is not loaded here.
    if (isNew) {
        entry.path = path;
        entry.bus = isVoice ? Host::SoundBus::Voices : Host::SoundBus::Effects;
        entry.subtitle = isVoice ? subtitleOf(path) : "";
    }
    return entry;
}

bool SoundLibrary::load(Entry& entry, Host::Speaker& speaker) {
    // A loaded sample stays as it is after a change of language; it has to be freed before load()
    // looks into the new language's folder.
    if (entry.sample)
        return true;
    FileManager* files = FileManager::getInstancePtr();
    std::string path = entry.path;
    const auto folder = mFolders.find(TextManager::getCurrentLanguage());
    if (folder != mFolders.end()) {
        const std::size_t name = path.rfind('/') + 1;
        // The language's folder goes in front of the file name: with the folder "de",
        // "voices/gate.ogg" becomes "voices/de/gate.ogg". If that file doesn't exist, the general
        // one is used.
        const std::string localized = path.substr(0, name) + folder->second + "/" + path.substr(name);
        if (files->fileExists(localized))
            path = localized;
    }
    FileReadResult file = files->readFile(path);
    if (file)
        entry.sample = speaker.load(std::move(file.bytes));
    if (!entry.sample)
        Logger::printf("Tessaro-Sound", Logger::Error, "ERROR loading sound {%s} -- [%s]\n", path.c_str(),
                       file ? "not a sound" : "file not found");
    return entry.sample != nullptr;
}

// A sound that fails is logged by load(), and the loop goes on with the next one.
void SoundLibrary::loadKept(Host::Speaker& speaker) {
    for (auto& [id, group] : mGroups)
        for (Entry& entry : group.found)
            if (group.staysInMemory)
                load(entry, speaker);
}

void SoundLibrary::loadFile(const std::string& path, int id, Host::Speaker& speaker) {
    // Several entries can have the same path, and each gets a sample of its own.
    for (auto& [groupId, group] : mGroups)
        for (Entry& entry : group.found)
            if ((id == -1 || id == groupId) && entry.path == path)
                load(entry, speaker);
}

void SoundLibrary::free(int id, bool force) {
    const auto found = mGroups.find(id);
    if (found == mGroups.end())
        return;
    Group& group = found->second;
    // Without `force` a group is freed as a whole or not at all: one sample in use keeps all the
    // others.
    if (!force && (group.staysInMemory || std::any_of(group.found.begin(), group.found.end(), isInUse)))
        return;
    // This only gives up the library's references. Whoever still holds a sample can go on using
    // it.
    for (Entry& entry : group.found)
        entry.sample.reset();
}

void SoundLibrary::freeAll(bool force) {
    for (const auto& [id, group] : mGroups)
        free(id, force);
    // Single sounds in use stay even with `force`. The others lose their whole entry, so
    // references from single() must not be kept across this call.
    std::erase_if(mSingles, [](const auto& single) { return !isInUse(single.second); });
}

// Replaces the subtitles of all found voices, also with an empty one if the text no longer exists.
// Voices that arrive later need another call, while single() looks up its own.
void SoundLibrary::findSubtitles() {
    for (auto& [id, group] : mGroups)
        for (Entry& entry : group.found)
            if (entry.bus == Host::SoundBus::Voices)
                entry.subtitle = subtitleOf(entry.path);
}

}
