// Measures the frame that opens the map in three cases: the map was open just before, its pictures aren't
// loaded, or the menu has loaded them. Also measures a frame of an open map.

#include "bench/platform/RunningGame.h"
#include "engine/render/TextureManager.h"
#include "game/screens/map/LocationPictures.h"
#include "game/ui/ScreenIds.h"

#include <benchmark/benchmark.h>

namespace {

void open(RunningGame& game) { game.open(Fluvo::kScreenLocationMap, {{"Location", "location1"}}); }

enum Before { kMap, kNothing, kMenu };

void openMap(benchmark::State& state, Before before) {
    RunningGame game;
    open(game);
    for (auto _ : state) {
        state.PauseTiming();
        Fluvo::LocationPictures pictures;
        if (before != kMap) {
            game.open(Fluvo::kScreenLoadingOverlay);
            Tessaro::TextureManager::getManager()->releaseUnused(true);
        }
        if (before == kMenu) {
            pictures.start("location1");
            for (int second = 0; second < 20; ++second)
                pictures.update(1);
        }
        state.ResumeTiming();
        open(game);
    }
}
BENCHMARK_CAPTURE(openMap, again, kMap)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(openMap, fresh, kNothing)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(openMap, afterMenu, kMenu)->Unit(benchmark::kMillisecond);

void mapFrame(benchmark::State& state, const char* location) {
    RunningGame game;
    game.open(Fluvo::kScreenLocationMap, {{"Location", location}});
    for (auto _ : state)
        game.frame();
}
BENCHMARK_CAPTURE(mapFrame, garden, "location1")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(mapFrame, baths, "location2")->Unit(benchmark::kMillisecond);   // it snows there

}
