/*
 * Turns the XML sound list into entries of a SoundLibrary and tracks of a MusicPlayer. The file is
 * read and parsed first; then sound groups, music groups and folder mappings are walked in turn.
 * Loading is left to the caller, which can start it once all groups and language folders are
 * known.
 */
#include "engine/sound/SoundList.h"

#include "engine/core/Logger.h"
#include "engine/core/StringHelper.h"
#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "engine/files/Xml.h"
#include "engine/sound/MusicPlayer.h"
#include "engine/sound/SoundLibrary.h"

namespace Tessaro {

namespace {

// A missing attribute means full volume, not silence.
float volumeOf(const XMLNodeIterator& node) {
    return node.hasAttribute("volume") ? node.getAttribute("volume").asFloat() : 1;
}

void readGroup(const XMLNodeIterator& node, SoundLibrary& library) {
    const int id = node.getAttribute("id").asInt();
    const bool isLoop = StringHelper::isYes(node.getAttribute("loop").asString());
    // The presence of the attribute counts, not its value. Because of |=, a second Group element
    // with the same id can't take the flag away again.
    library.group(id).staysInMemory |= node.hasAttribute("alwaysInMemory");
    for (auto sound = node.getChildNamedIterator("Sound"); sound; ++sound) {
        SoundLibrary::Entry entry;
        entry.path = sound.getAttribute("filename").asString();
        entry.volume = volumeOf(sound);
        entry.isLoop = isLoop;
        // isMusic wins if a group has both attributes. Such a group still goes into the library
        // and only uses the music bus; the tracks of the MusicPlayer come from the Music elements.
        entry.bus = node.hasAttribute("isMusic") ? Host::SoundBus::Music
                    : node.hasAttribute("isVO")  ? Host::SoundBus::Voices
                                                 : Host::SoundBus::Effects;
        library.add(id, entry);
    }
}

}

// Both failures return before the library or the player is touched, so false leaves them as they
// were.
bool readSoundList(const std::string& path, SoundLibrary& library, MusicPlayer& music) {
    Logger::printf("Tessaro-Sound", Logger::Debug, "SoundManager::init - filename:%s\n", path.c_str());
    const FileReadResult file = FileManager::getInstancePtr()->readFile(path);
    if (!file)
        return false;
    const XMLDocument document(file, "SoundList");
    if (!document)
        return false;
    const XMLNodeIterator root = document.getRootIterator();
    for (auto group = root.getChildNamedIterator("Group"); group; ++group)
        readGroup(group, library);
    for (auto container = root.getChildNamedIterator("Music"); container; ++container)
        for (auto group = container.getChildNamedIterator("Group"); group; ++group)
            for (auto track = group.getChildNamedIterator("Track"); track; ++track)
                music.addTrack(group.getAttribute("id").asInt(), track.getAttribute("filename").asString(),
                               volumeOf(track));
    for (auto mappings = root.getChildNamedIterator("FolderMappings"); mappings; ++mappings)
        for (auto mapping = mappings.getChildNamedIterator("Mapping"); mapping; ++mapping) {
            const std::string name = mapping.getAttribute("language").asString();
            const std::string folder = mapping.getAttribute("folder").asString();
            int language = 0;
            // An unknown language name skips just this mapping, and the list still counts as read.
            // If a language is mapped twice, the later folder replaces the earlier one.
            if (!TextManager::getLanguageFromName(name, language))
                continue;
            library.setLanguageFolder(language, folder);
            Logger::printf("Tessaro-Sound", Logger::Debug,
                           "SoundManager::init - found mapping for language '%s' is folder '%s'\n",
                           name.c_str(), folder.c_str());
        }
    return true;
}

}
