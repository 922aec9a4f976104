#pragma once

#include "engine/sound/SoundEffectInstance.h"

#include <map>
#include <string>
#include <vector>

namespace Tessaro {

// All sounds except music: the files of each group, and which of them are in memory.
class SoundLibrary {
public:
    struct Entry : SoundEffectInstance::Sound {
        std::string path;
        double lastStart = -1;   // time of Host::Clock; -1: never
    };
    struct Group {
        std::vector<Entry> found, missing;   // missing files may be downloaded later
        bool staysInMemory = false;
    };

    Group& group(int id) { return mGroups[id]; }
    const Group* find(int id) const;
    Entry* find(int id, int index);   // null if there is none
    bool has(int id, const std::string& path) const;
    void add(int id, const Entry& entry);
    // Call it after a file was added or changed. `id` -1: in all groups.
    void makeAvailable(const std::string& path, int id);
    Entry& single(const std::string& path, bool isVoice);   // a sound that needs no group

    // Reads the file, if possible the version in the player's language.
    bool load(Entry& entry, Host::Speaker& speaker);
    void loadKept(Host::Speaker& speaker);   // loads all groups that stay in memory
    void loadFile(const std::string& path, int id, Host::Speaker& speaker);   // -1: in all groups
    void free(int id, bool force);
    void freeAll(bool force);

    void setLanguageFolder(int language, const std::string& folder) { mFolders[language] = folder; }
    void findSubtitles();

private:
    std::map<int, Group> mGroups;
    std::map<std::string, Entry> mSingles;
    std::map<int, std::string> mFolders;
};

}
