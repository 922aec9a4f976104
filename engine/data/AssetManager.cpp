/*
 * Maps the hash of a path back to the path. addAsset enters a path at once, while addAssets only
 * remembers the text of a list. The first call that needs the paths, getPathForId or countAssets,
 * expands all waiting lists: readList splits them into places and names, and addName combines the
 * two.
 */
#include "engine/data/AssetManager.h"

#include "engine/core/StringHelper.h"

#include <algorithm>
#include <cstdlib>
#include <unordered_map>
#include <utility>
#include <vector>

namespace Tessaro::AssetManager {

namespace {

std::unordered_map<std::uint32_t, std::string> sPaths;
std::vector<std::string_view> sUnreadLists;

// Lists the alternatives between two braces. "a,01..12" gives "a" and "01" to "12"; all numbers of a range
// have as many digits as the first.
std::vector<std::string> alternatives(std::string_view text) {
    std::vector<std::string> all;
    for (const std::string& word : StringHelper::split(text, ',')) {
        std::size_t dots = word.find("..");
        if (dots == word.npos) {
            all.push_back(word);
            continue;
        }
        // `dots` is also the number of digits of the first number, so it serves as the width
        // below. "08..10" gives "08", "09" and "10". A range that runs backwards, such as "5..3",
        // gives nothing.
        int last = std::atoi(word.c_str() + dots + 2);
        for (int i = std::atoi(word.c_str()); i <= last; ++i) {
            std::string number = std::to_string(i);
            all.push_back(std::string(dots - std::min(dots, number.size()), '0') + number);
        }
    }
    return all;
}

void addName(const std::vector<std::string>& places, const std::string& name) {
    std::size_t open = name.find('{'), close = name.find('}', open);
    if (close != name.npos) {
        // Only the first pair of braces is replaced here; the recursive call handles the next one.
        // "a{1,2}_{x,y}" gives a1_x, a1_y, a2_x and a2_y.
        for (const std::string& word :
             alternatives(std::string_view(name).substr(open + 1, close - open - 1)))
            addName(places, name.substr(0, open) + word + name.substr(close + 1));
        return;
    }
    for (const std::string& place : places) {
        std::size_t star = std::min(place.find('*'), place.size());
        addAsset(place.substr(0, star) + name + place.substr(std::min(star + 1, place.size())));
    }
}

void readList(std::string_view list) {
    std::vector<std::string> places;
    for (const std::string& line : StringHelper::split(list, '\n')) {
        std::vector<std::string> words = StringHelper::split(line, ' ');
        // An empty word, as indentation can leave, would otherwise be added as a name to every
        // place.
        std::erase(words, "");
        if (line.starts_with('/'))
            places = words;
        else
            for (const std::string& name : words)
                addName(places, name);
    }
}

void readLists() {
    // The exchange empties the waiting lists, so each is read once and its text isn't needed
    // afterwards.
    for (std::string_view list : std::exchange(sUnreadLists, {}))
        readList(list);
}

}

// If two paths have the same hash, the later one replaces the earlier one.
void addAsset(const std::string& path) { sPaths[idOf(path)] = path; }
void addAssets(std::string_view list) { sUnreadLists.push_back(list); }

int countAssets() {
    readLists();
    return int(sPaths.size());
}

const std::string& getPathForId(std::uint32_t id) {
    static const std::string sNothing;
    readLists();
    auto found = sPaths.find(id);
    return found == sPaths.end() ? sNothing : found->second;
}

}
