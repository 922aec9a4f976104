// Measures how long a new player and a returning one wait for the menu, until its first frame with everything
// loaded.

#include "engine/core/Logger.h"
#include "game/flow/StartSteps.h"
#include "host/Folders.h"
#include "platform/OdwinGameAppDelegate.h"

#include <benchmark/benchmark.h>

#include <filesystem>

namespace {

void showMenu(Host::Window& window) {
    Fluvo::OdwinGameAppDelegate program(window);
    program.applicationDidFinishLaunching();
    while (!Fluvo::StartSteps::areDone())
        program.getViewController().drawFrame();
    program.getViewController().drawFrame();
    program.getViewController().getView().getFramebuffer().read();
}

void start(benchmark::State& state, bool isNewPlayer) {
    Tessaro::Logger::setMinimumSeverity(Tessaro::Logger::Error);
    const std::string folder = std::filesystem::temp_directory_path() / "puddlefind-bench";
    Host::folders() = Host::Folders::below(folder);
    const auto window = Host::openOffscreen();
    if (!isNewPlayer)
        showMenu(*window);   // creates the files that a returning player has
    for (auto _ : state) {
        state.PauseTiming();
        if (isNewPlayer)
            std::filesystem::remove_all(folder);
        state.ResumeTiming();
        showMenu(*window);
    }
    std::filesystem::remove_all(folder);
}

BENCHMARK_CAPTURE(start, newPlayer, true)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(start, oldPlayer, false)->Unit(benchmark::kMillisecond);

}
