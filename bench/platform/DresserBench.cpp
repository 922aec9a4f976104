// Measures the dresser, the screen with the player's collectibles: the frames that open it, and each frame
// while the player scrolls through it.

#include "bench/platform/RunningGame.h"
#include "engine/data/DatabaseManager.h"
#include "engine/render/TextureManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/progress/LevelProgress.h"
#include "game/ui/ScreenIds.h"

#include <benchmark/benchmark.h>

namespace {

using Tessaro::ScreenManager;

void openPage(benchmark::State& state, int page) {
    RunningGame game;
    for (auto _ : state) {
        state.PauseTiming();
        game.open(Fluvo::kScreenLoadingOverlay);
        Tessaro::TextureManager::getManager()->releaseUnused(true);
        state.ResumeTiming();
        game.open(page);
    }
}
BENCHMARK_CAPTURE(openPage, itGlidesIn, Fluvo::kScreenScrollGroupTransition)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(openPage, finds, Fluvo::kScreenCollectibles)->Unit(benchmark::kMillisecond);

// The argument is the number of collectibles. The game has six, which are repeated.
void scroll(benchmark::State& state) {
    RunningGame game;
    for (int id = 1; id <= int(state.range(0)); ++id) {
        Tessaro::DatabaseManager::executeQuery(
            Fluvo::kGameDatabase,
            "INSERT OR IGNORE INTO CollectibleInfo (CollectibleID, Name, Type, LevelFile, IconTexture)"
            " SELECT ?, Name, Type, LevelFile, IconTexture FROM CollectibleInfo WHERE CollectibleID = 1 + ? "
            "% 6",
            {id, id - 1});
        Fluvo::GameSettings::unlockCollectible(id);
    }
    game.open(Fluvo::kScreenCollectibles);
    constexpr float kLow = 0.9f, kHigh = 0.2f, kStep = 0.05f;   // fractions of the screen's height
    float finger = kHigh;
    for (auto _ : state) {
        if (finger <= kHigh) {
            ScreenManager::touchUp(0, {0.5f, finger});
            finger = kLow;
            ScreenManager::touchDown(0, {0.5f, finger});
        }
        ScreenManager::touchMoved(0, {0.5f, finger - kStep}, {0.5f, finger});
        finger -= kStep;
        game.frame();
    }
}
BENCHMARK(scroll)->Arg(6)->Arg(200)->Unit(benchmark::kMillisecond);

}
