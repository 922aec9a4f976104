#include "engine/core/Logger.h"
#include "tests/driver/Player.h"
#include "tests/driver/Script.h"

#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iostream>

namespace {

constexpr const char* kUsage = "driver [--player FOLDER] [SCRIPT]\n"
                               "Plays the game from a script, or from the standard input.\n"
                               "FOLDER keeps the player's files; without it a new player begins.\n";

}

int main(int count, char** words) {
    std::string folder, scriptName;
    for (int i = 1; i < count; ++i) {
        if (!std::strcmp(words[i], "--player") && i + 1 < count)
            folder = words[++i];
        else if (words[i][0] != '-' && scriptName.empty())
            scriptName = words[i];
        else
            return std::fputs(kUsage, stderr), 1;
    }
    std::ifstream file(scriptName);
    if (!scriptName.empty() && !file)
        return std::fprintf(stderr, "can't read %s\n", scriptName.c_str()), 1;

    Tessaro::Logger::setMinimumSeverity(Tessaro::Logger::Warn);
    try {
        Player player(folder);
        player.scriptFolder = std::filesystem::path(scriptName).parent_path();
        return playScript(player, scriptName.empty() ? std::cin : file, scriptName.empty() ? "-" : scriptName)
                   ? 0
                   : 1;
    } catch (const std::exception& failure) {
        return std::fprintf(stderr, "%s\n", failure.what()), 1;
    }
}
