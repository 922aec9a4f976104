/*
 * Searches code and data as plain text for paths, sound numbers and pictures, and reports those
 * that the bundle lacks. The ids of the sound groups are collected first. Then every source file
 * is checked for paths and sounds, and the data files also for pictures. All findings go into one
 * sorted set, so something that a file mentions twice is listed once.
 */
#include "content/baker/MissingContent.h"

#include "content/baker/Task.h"

#include <filesystem>
#include <sstream>
#include <vector>

namespace Baker {

namespace fs = std::filesystem;

namespace {

// Returns what follows each `marker` in the text, up to one of the characters in `ends`.
std::vector<std::string> piecesAfter(const std::string& text, const std::string& marker, const char* ends) {
    std::vector<std::string> pieces;
    // The search goes on directly behind the marker, so a marker within a piece is found too. If
    // no end follows, the piece is the rest of the text.
    for (std::size_t place = 0; (place = text.find(marker, place)) != std::string::npos;) {
        place += marker.size();
        pieces.push_back(text.substr(place, text.find_first_of(ends, place) - place));
    }
    return pieces;
}

// `path` may be a whole path, a format ("/Fluvo/a_%d.png"), or only the beginning of a path.
bool isThere(const std::string& path, const std::set<std::string>& files) {
    // Paths in the game start with a slash, but those in `files` don't.
    const std::string wanted = path.substr(1);
    const std::size_t hole = wanted.find('%');
    const std::string start = wanted.substr(0, hole);
    // In a sorted set, the first entry that isn't less than `start` begins with it if any entry
    // does. "/Fluvo/a_%d.png" is there if some file begins with "Fluvo/a_".
    const auto first = files.lower_bound(start);
    if (first == files.end() || !first->starts_with(start))
        return false;
    // A path without a hole is whole if its last part has a dot. Then the entry must be equal, and
    // an equal entry would come first among those that begin with it.
    const bool isWhole =
        hole == std::string::npos && wanted.find('.', wanted.rfind('/') + 1) != std::string::npos;
    return !isWhole || *first == wanted;
}

// Finds what a file asks for and the bundle lacks, and lists it with the name of that file.
class Wishes {
public:
    Wishes(const std::set<std::string>& files, const std::set<std::string>& groups,
           std::set<std::string>& missing)
        : mFiles(files), mGroups(groups), mMissing(missing) {}

    void readCode(const std::string& text, const std::string& asker);
    void readPictures(const std::string& text, const std::string& asker);

private:
    // All three belong to findMissing and must outlive this object.
    const std::set<std::string>&mFiles, &mGroups;
    std::set<std::string>& mMissing;
};

void Wishes::readCode(const std::string& text, const std::string& asker) {
    for (const char* top : {"/Fluvo/", "/Odwin/"})
        for (const std::string& rest : piecesAfter(text, std::string("\"") + top, "\"\\"))
            if (!isThere(top + rest, mFiles))
                mMissing.insert(asker + ": " + top + rest);
    for (const char* call : {"playSound(", "requestSoundFromGroup("})
        for (std::string id : piecesAfter(text, call, ",) +")) {
            // With " kDrop = 12;" in the same text, playSound(kDrop) is checked as sound 12. If
            // there are several such definitions, the last one counts.
            if (id.starts_with("k"))   // a constant of the same file
                for (const std::string& value : piecesAfter(text, " " + id + " = ", ",;"))
                    id = value;
            // Only plain numbers can be checked. Variables, calls and constants from elsewhere are
            // passed over.
            if (!id.empty() && id.find_first_not_of("0123456789") == std::string::npos && !mGroups.count(id))
                mMissing.insert(asker + ": sound " + id);
        }
}

// Layouts and sprites name pictures relative to a folder that they set. Levels and maps name them relative to
// the folder of all pictures.
void Wishes::readPictures(const std::string& text, const std::string& asker) {
    std::string folder = asker.ends_with(".xml") ? "/Fluvo/Textures/" : "";
    // A folder that the text sets replaces the default for the whole text, wherever it stands. If
    // both keys occur, textureBasePath wins.
    for (const char* key : {"texturePath=\"", "textureBasePath=\""})
        for (const std::string& path : piecesAfter(text, key, "\""))
            folder = path.ends_with("/") ? path : path + "/";
    // Looks at every attribute, whatever its name, and a value may list several pictures with
    // spaces between them.
    for (const std::string& value : piecesAfter(text, "=\"", "\"")) {
        std::istringstream names(value);
        for (std::string path; names >> path;) {
            if (!path.ends_with(".png") && !path.ends_with(".webp"))
                continue;
            if (path[0] != '/')
                path = folder + path;
            // A name that still has no leading slash had no folder to start from, and is reported
            // as missing.
            if (path[0] != '/' || !mFiles.count(path.substr(1)))
                mMissing.insert(asker + ": " + path);
        }
    }
}

}

std::set<std::string> findMissing(const std::string& sources, const std::string& content,
                                  const std::set<std::string>& files) {
    std::set<std::string> groups, missing;
    const std::string sounds = readFile(content + "/Fluvo/Audio/sounds.xml");
    for (const std::string& id : piecesAfter(sounds, "<Group id=\"", "\""))
        groups.insert(id);

    Wishes wishes(files, groups, missing);
    for (const char* folder : {"engine", "game", "platform"})
        if (fs::exists(sources + "/" + folder))
            for (const auto& entry : fs::recursive_directory_iterator(sources + "/" + folder))
                if (entry.path().extension() != ".md" && entry.is_regular_file())
                    wishes.readCode(readFile(entry.path()), entry.path().lexically_relative(sources));
    for (const std::string& file : files)
        for (const char* kind : {".xml", ".hs", ".sprite", ".emitter"})
            if (file.ends_with(kind)) {
                const std::string text = readFile(content + "/" + file);
                wishes.readCode(text, file);
                wishes.readPictures(text, file);
            }
    return missing;
}

}
