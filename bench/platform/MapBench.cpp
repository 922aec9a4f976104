// What the map costs: the frame that opens it, again, when nothing is there yet, and after the menu has read
// its pictures; and each frame after that.

#include "engine/core/Logger.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/ScreenManager.h"
#include "game/flow/StartSteps.h"
#include "game/screens/map/LocationPictures.h"
#include "game/ui/ScreenIds.h"
#include "host/Folders.h"
#include "platform/OdwinGameAppDelegate.h"

#include <benchmark/benchmark.h>

#include <filesystem>

namespace {

using Tessaro::ScreenManager;

class Map {
public:
    Map() {
        Tessaro::Logger::setMinimumSeverity(Tessaro::Logger::Error);
        Host::folders() = Host::Folders::below(mFolder);
        mProgram.applicationDidFinishLaunching();
        Fluvo::StartSteps::runAll();
    }
    ~Map() { std::filesystem::remove_all(mFolder); }

    void open() {
        ScreenManager::popAllScreens();
        ScreenManager::pushScreen(Fluvo::kScreenLocationMap, {{"Location", "location1"}});
        ScreenManager::commitScreenChanges();
        frame();
    }
    void frame() {
        mProgram.getViewController().drawFrame();
        mProgram.getViewController().getView().getFramebuffer().read();
    }

private:
    const std::string mFolder = std::filesystem::temp_directory_path() / "puddlefind-map-bench";
    const std::unique_ptr<Host::Window> mWindow = Host::openOffscreen();
    Fluvo::OdwinGameAppDelegate mProgram{*mWindow};
};

enum Before { kMap, kNothing, kMenu };

void openMap(benchmark::State& state, Before before) {
    Map map;
    map.open();
    for (auto _ : state) {
        state.PauseTiming();
        Fluvo::LocationPictures pictures;
        if (before != kMap) {
            ScreenManager::popAllScreens();
            ScreenManager::pushScreen(Fluvo::kScreenLoadingOverlay);
            ScreenManager::commitScreenChanges();
            map.frame();
            Tessaro::TextureManager::getManager()->releaseUnused(true);
        }
        if (before == kMenu) {
            pictures.start("location1");
            for (int second = 0; second < 20; ++second)
                pictures.update(1);
        }
        state.ResumeTiming();
        map.open();
    }
}
BENCHMARK_CAPTURE(openMap, again, kMap)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(openMap, fresh, kNothing)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(openMap, afterMenu, kMenu)->Unit(benchmark::kMillisecond);

void mapFrame(benchmark::State& state) {
    Map map;
    map.open();
    for (auto _ : state)
        map.frame();
}
BENCHMARK(mapFrame)->Unit(benchmark::kMillisecond);

}
