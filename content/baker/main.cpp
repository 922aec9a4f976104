// baker CONTENT BUNDLE: turns the sources in content/ into the folder that the game reads. content/README.md
// explains how to write sources.

#include "content/baker/Bundle.h"
#include "content/baker/MissingContent.h"
#include "content/baker/Rules.h"
#include "content/baker/Xml.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <set>
#include <sstream>
#include <stdexcept>

namespace Baker {

namespace fs = std::filesystem;

// The task runs when findTasks() has long moved on to other sources, so it captures `source` by
// value.
void copy(const Source& source, std::vector<Task>& tasks) {
    tasks.push_back({source.path, source.bytes, [source] {
                         return std::vector<File>{{source.path, source.bytes}};
                     }});
}

void copyXml(const Source& source, std::vector<Task>& tasks) {
    tasks.push_back({source.path, source.bytes, [source] {
                         // The parsed result is dropped and the bytes go out unchanged: the call
                         // matters only for the exception with which it can stop the task.
                         parseXml(source.bytes);
                         return std::vector<File>{{source.path, source.bytes}};
                     }});
}

void bakeWithOthers(const Source&, std::vector<Task>&) {}
void leaveOut(const Source&, std::vector<Task>&) {}

namespace {

// A source is baked by the first rule whose ending matches its path.
constexpr struct {
    // Order matters, because endings overlap: "a.friend.svg" also ends with ".svg", so the longer
    // ending must stand above the shorter. The last row has an empty ending, which matches every
    // path, so the search in findTasks() finds a row for each source. A row below it would have no
    // effect.
    const char* ending;
    Rule rule;
    // The baker's files and folders that this rule uses. If they change, its sources are baked again.
    const char* code;
} kRules[] = {
    {".friend.svg", bakeFriend, "friends/ Neighbours.cpp Svg.cpp Image.cpp"},
    {".moves", bakeWithOthers, ""},
    {".film.svg", bakeWithOthers, ""},
    {".film", bakeFilm, "film/ friends/ sound/ Neighbours.cpp Svg.cpp Image.cpp"},
    {".svg", bakeDrawing, "Drawing.cpp Neighbours.cpp Svg.cpp Image.cpp"},
    {".font", bakeFont, "Font.cpp Image.cpp"},
    {".packages", bakeLicences, "Licences.cpp"},
    {".hs", bakeDefinition, "Definition.cpp Xml.cpp"},
    {".soil", bakeSoilMap, "SoilMap.cpp Image.cpp"},
    {".plan", leaveOut, ""},
    {".hint", leaveOut, ""},
    {".wrong", leaveOut, ""},
    {".recipes", bakePackedSounds, "sound/ PackedSounds.cpp"},
    {".score", bakeMusic, "sound/"},
    {".db.sql", bakeDatabase, "Database.cpp"},
    {".xml", copyXml, "Xml.cpp"},
    {".sprite", copyXml, "Xml.cpp"},
    {".emitter", copyXml, "Xml.cpp"},
    {"", copy, ""},
};

// Names are separated by spaces. One that ends with "/" stands for the entries directly in that
// folder, not for those in folders below it. An empty string of names gives an empty text.
std::string readCode(const std::string& root, const std::string& names) {
    std::string all;
    std::istringstream words(names);
    for (std::string name; words >> name;) {
        // A set sorts the paths. A directory may list its files in any order, and the joined text
        // could then differ between runs though no file had changed.
        std::set<fs::path> files = {root + "/baker/" + name};
        if (name.ends_with("/") && fs::exists(root + "/baker/" + name))
            files = {fs::directory_iterator(root + "/baker/" + name), fs::directory_iterator()};
        for (const fs::path& file : files)
            all += readFile(file);
    }
    return all;
}

std::vector<Task> findTasks(const std::string& root) {
    std::vector<Task> tasks;
    for (const auto& entry : fs::recursive_directory_iterator(root)) {
        const std::string path = entry.path().lexically_relative(root);
        // Files at the top are documents about the content, and the baker isn't content.
        if (!entry.is_regular_file() || path.starts_with("baker/") || path.find('/') == std::string::npos)
            continue;
        const Source source{root, path, readFile(entry.path())};
        const auto rule = std::find_if(std::begin(kRules), std::end(kRules),
                                       [&](const auto& row) { return path.ends_with(row.ending); });
        // Marks where the tasks of this source begin. The loop at the end then adds the rule's
        // code to these tasks only, also to the one that stands for an error.
        const std::size_t first = tasks.size();
        try {
            rule->rule(source, tasks);
        } catch (const std::exception& error) {   // bake() reports the error with all others
            // The message is copied, because `error` is gone when the task runs. Tasks that the
            // rule added before it threw stay in the list.
            tasks.push_back({path, source.bytes, [reason = std::string(error.what())]() -> std::vector<File> {
                                 throw std::runtime_error(reason);
                             }});
        }
        for (std::size_t i = first; i < tasks.size(); ++i)
            tasks[i].ingredients += readCode(root, rule->code);
    }
    return tasks;
}

// Prints the list only if it has changed since the last run.
void tellMissing(const std::set<std::string>& missing, const std::string& file) {
    // The set keeps the names sorted, so the text can be compared with that of the last run. It
    // also differs when the last missing name has gone, and the count printed is then 0.
    std::string list;
    for (const std::string& name : missing)
        list += name + "\n";
    if (list == readFile(file))
        return;
    std::ofstream(file) << list;
    std::printf("The game asks for %zu files and sounds that don't exist (%s)\n%s", missing.size(),
                file.c_str(), list.c_str());
}

}

}

int main(int count, char** arguments) {
    if (count != 3) {
        std::fprintf(stderr, "baker CONTENT BUNDLE\n");
        return 2;
    }
    const std::string root = std::filesystem::absolute(arguments[1]).lexically_normal();
    const std::string folder = arguments[2];
    Baker::Bundle bundle(folder);
    // Baking comes first, because findMissing() is given the files of the bundle. Missing files
    // are only reported: the exit code depends on the result of bake().
    const bool isBaked = bundle.bake(Baker::findTasks(root));
    Baker::tellMissing(Baker::findMissing(root + "/..", folder + "/Content", bundle.files()),
                       folder + "/missing.txt");
    return isBaked ? 0 : 1;
}
