/*
 * Runs the game without a person at it, following a script from a file or the standard input. The
 * settings for drawing, logging and data errors are made before the Player is created, and
 * playScript() then does the work. The exit code is 0 if the script succeeds, and 1 for wrong
 * arguments, an unreadable file, a failed line or an exception.
 */
#include "engine/core/Logger.h"
#include "engine/data/DataTable.h"
#include "engine/render/TextureManager.h"
#include "host/Device.h"
#include "tests/driver/Player.h"
#include "tests/driver/Script.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <stdexcept>

namespace {

constexpr const char* kUsage =
    "driver [--player FOLDER] [--seeds COUNT] [SCRIPT]\n"
    "Plays the game from a script, or from the standard input.\n"
    "--seeds plays the file COUNT times, each time with other random numbers.\n"
    "--player uses the player's files in FOLDER. Without it, a new player begins.\n";

}

int main(int count, char** words) {
    Host::Device::keepFreedMemory();
    // The last 0 keeps a value that the environment already has.
    setenv("LP_NUM_THREADS", "0", 0);   // OpenGL draws on one core, because many scripts run at once
    std::string folder, scriptName;
    int seeds = 0;
    for (int i = 1; i < count; ++i) {
        if (!std::strcmp(words[i], "--player") && i + 1 < count)
            folder = words[++i];
        else if (!std::strcmp(words[i], "--seeds") && i + 1 < count)
            seeds = std::atoi(words[++i]);
        else if (words[i][0] != '-' && scriptName.empty())
            scriptName = words[i];
        else
            return std::fputs(kUsage, stderr), 1;
    }
    std::ifstream file(scriptName);
    if (!scriptName.empty() && !file)
        return std::fprintf(stderr, "can't read %s\n", scriptName.c_str()), 1;

    Tessaro::Logger::setMinimumSeverity(Tessaro::Logger::Warn);
    Tessaro::TextureManager::getManager()->setAhead(false);   // decodes only what is drawn
    // Turns an unknown column into an exception, which ends the run with a message if nothing
    // catches it earlier.
    Tessaro::setUnknownColumnHandler([](const std::string& table, const std::string& column) {
        throw std::runtime_error(table + " has no column " + column);
    });
    try {
        Player player(folder);
        player.scriptFolder = std::filesystem::path(scriptName).parent_path();
        // One Player serves all rounds, so what seed 1 leaves behind is there for seed 2. The file
        // is opened anew because the last round read it to its end.
        for (int seed = 1; seed <= seeds; ++seed) {
            player.seed(std::uint64_t(seed));
            std::ifstream script(scriptName);
            if (!playScript(player, script, scriptName + " with seed " + std::to_string(seed)))
                return 1;
        }
        if (seeds > 0)
            return 0;
        // Without a file name, messages call the script "-".
        return playScript(player, scriptName.empty() ? std::cin : file, scriptName.empty() ? "-" : scriptName)
                   ? 0
                   : 1;
    } catch (const std::exception& failure) {
        return std::fprintf(stderr, "%s\n", failure.what()), 1;
    }
}
