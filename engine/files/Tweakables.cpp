/*
 * Keeps a table of named values as text and pushes them, converted to floats, into variables that
 * other code has registered. readTable() hands its usable rows to setValue(), which creates or
 * changes an entry and then updates the variables attached to it. mapFloat() attaches a variable
 * only to an entry that exists, so the table has to be read first. The entries hold raw pointers
 * until removeMappingsOfOwner() erases them.
 */
#include "engine/files/Tweakables.h"

#include "engine/core/Logger.h"
#include "engine/core/Property.h"
#include "engine/core/StringHelper.h"
#include "engine/files/FileManager.h"

#include <map>

namespace Tessaro::Tweakables {

namespace {

struct Tweakable {
    Type type;
    std::string value;
    std::map<const void*, float*> variables;   // by owner

    // Converting to a float is enough here, because mapFloat() attaches variables to entries of
    // type kFloat only.
    void push() {
        for (auto& [owner, variable] : variables)
            *variable = Property(value).asFloat();
    }
};

std::map<std::string, Tweakable> sTweakables;
std::string sFile;   // the file that was read last, for log messages

Type typeNamed(const std::string& name) {
    static const std::map<std::string, Type> sTypes = {
        {"int", kInt}, {"float", kFloat}, {"vector2", kVector2}, {"rect", kRect}, {"color", kColor}};
    auto found = sTypes.find(StringHelper::toLowerCase(name));
    return found == sTypes.end() ? kString : found->second;
}

}

bool loadFromFile(const std::string& path) {
    FileReadResult file = FileManager::getInstancePtr()->readFile(path);
    sFile = path;
    if (file)
        readTable(file.bytes);
    return bool(file);
}

void readTable(std::string_view table) {
    std::vector<std::string> lines = StringHelper::split(table, '\n');
    for (std::size_t i = 1; i < lines.size(); ++i) {
        std::vector<std::string> fields = StringHelper::split(lines[i], ';');
        if (fields.size() != 3)
            continue;
        Logger::printf("Tessaro", Logger::Verbose, "got elements! name[%s]  datatype[%s]  value[%s]\n",
                       fields[0].c_str(), fields[1].c_str(), fields[2].c_str());
        setValue(fields[0], fields[2], typeNamed(fields[1]));
    }
}

void setValue(const std::string& name, const std::string& value, Type type) {
    // try_emplace() leaves an existing entry as it is, so the first type given to a name stays. A
    // later value of another type is ignored.
    Tweakable& tweakable = sTweakables.try_emplace(name, Tweakable{type, value, {}}).first->second;
    if (tweakable.type != type)
        return;
    tweakable.value = value;
    tweakable.push();
}

void mapFloat(const std::string& name, float* variable, const void* owner) {
    // For an unknown name the variable keeps its value and isn't remembered, so an entry created
    // later won't reach it.
    auto found = sTweakables.find(name);
    if (found == sTweakables.end())
        return;
    if (found->second.type != kFloat) {
        Logger::printf("Tessaro", Logger::Error,
                       "%s: Error!  trying to map a float to a tweakable (%s) with mismatched type: %d\n",
                       sFile.c_str(), name.c_str(), found->second.type);
        return;
    }
    // A second mapping by the same owner replaces its first one.
    found->second.variables[owner] = variable;
    found->second.push();
}

void removeMappingsOfOwner(const void* owner) {
    for (auto& [name, tweakable] : sTweakables)
        tweakable.variables.erase(owner);
}

}
