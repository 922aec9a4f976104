// Measures how long it takes to save progress at the end of a frame, and to look up texts for a screen.

#include "engine/files/TextManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/progress/ProgressStore.h"
#include "game/data/rewards/EnergySystem.h"

#include <benchmark/benchmark.h>

#include <filesystem>

namespace Fluvo {
namespace {

// winLevel changes the progress in memory and endFrame follows each change, so one pass of the
// loop is one frame with something to save.
void BM_FrameWithWonLevel(benchmark::State& state) {
    const std::string path = std::filesystem::temp_directory_path() / "bench-progress.db";
    // Removes what an earlier run has saved, so that each run begins with the same empty store.
    std::filesystem::remove(path);
    DataTableManager tables;
    ProgressStore store(path);
    int ducks = 0;
    for (auto _ : state) {
        // The result changes from frame to frame: ducks go 1, 2, 3, 1 and seconds 1 to 7, so the
        // same pair comes back only after 21 frames.
        GameSettings::winLevel("level", {.ducks = 1 + ducks % 3, .seconds = 1 + ducks % 7});
        ++ducks;
        store.endFrame();
    }
}
BENCHMARK(BM_FrameWithWonLevel)->Unit(benchmark::kMicrosecond);

void BM_FrameWithoutChange(benchmark::State& state) {
    DataTableManager tables;
    // Opens the same path as BM_FrameWithWonLevel but doesn't remove the file, so progress saved
    // there is still in it.
    ProgressStore store(std::filesystem::temp_directory_path() / "bench-progress.db");
    for (auto _ : state)
        store.endFrame();
}
BENCHMARK(BM_FrameWithoutChange);

void BM_EnergyMeter(benchmark::State& state) {
    DataTableManager tables;
    for (auto _ : state)
        benchmark::DoNotOptimize(GameSettings::energySystem().getTimeRemainingText());
}
BENCHMARK(BM_EnergyMeter);

void BM_GetString(benchmark::State& state) {
    // Reads the table once before the loop, so that only the lookup is timed.
    Tessaro::TextManager::readScript("TEXT_ID\tenglish\t\nLEVEL_NEW_BEGINNINGS\tNew Beginnings\t\n");
    for (auto _ : state)
        benchmark::DoNotOptimize(Tessaro::TextManager::getString("LEVEL_NEW_BEGINNINGS"));
}
BENCHMARK(BM_GetString);

}
}
