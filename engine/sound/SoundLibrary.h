#pragma once

#include "engine/sound/SoundEffectInstance.h"

#include <map>
#include <string>
#include <vector>

namespace Tessaro {

// All sounds but the music: which file belongs to which group, and what of it is in memory.
class SoundLibrary {
public:
    struct Entry : SoundEffectInstance::Sound {
        std::string path;
        double lastStart = -1;   // on the clock
    };
    struct Group {
        std::vector<Entry> found, missing;   // what isn't there yet may come with a download
        bool staysInMemory = false;
    };

    Group& group(int id) { return mGroups[id]; }
    const Group* find(int id) const;
    Entry* find(int id, int index);   // null for none
    bool has(int id, const std::string& path) const;
    void add(int id, const Entry& entry);
    void makeAvailable(const std::string& path, int id);    // a file that came later; -1: in all groups
    Entry& single(const std::string& path, bool isVoice);   // outside the groups

    // Reads the file, from the folder of the player's language where there is one.
    bool load(Entry& entry, Host::Speaker& speaker);
    void loadKept(Host::Speaker& speaker);                                    // what stays in memory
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
