// Measures a frame of a full level: thirty things, and water, steam and mud that flow past them.

#include "bench/Allocations.h"
#include "engine/core/Logger.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/files/FileHelper.h"
#include "engine/files/FileManager.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/flow/LevelLaunch.h"
#include "game/flow/StartSteps.h"
#include "game/play/TestReport.h"
#include "game/ui/ScreenIds.h"
#include "host/Folders.h"
#include "host/Picture.h"
#include "platform/OdwinGameAppDelegate.h"

#include <benchmark/benchmark.h>

#include <cstring>
#include <filesystem>

namespace {

using namespace Fluvo;

// The picture has one pixel for each cell of the soil.
constexpr int kColumns = 80, kRows = 120;

// Dirt with three caves: one full of water, one of mud and one of steam.
void writeGround(const std::string& path) {
    struct Block {
        int column, row, width, height;
        std::uint8_t colour[3];
    };
    // The order matters, because later blocks paint over earlier ones: first dirt everywhere, then
    // the white caves, then the fluids. Each fluid leaves a gap to the walls of its cave, two
    // cells at the sides: the first cave spans columns 4 to 75 and its water 6 to 73.
    const Block blocks[] = {{0, 0, kColumns, kRows, {112, 91, 49}},
                            {4, 4, 72, 24, {255, 255, 255}},
                            {4, 44, 72, 24, {255, 255, 255}},
                            {4, 86, 72, 28, {255, 255, 255}},
                            {6, 6, 68, 20, {43, 33, 254}},
                            {6, 46, 68, 20, {63, 50, 27}},
                            {6, 90, 68, 20, {0, 3, 143}}};
    // Starts with 255 in every byte. The blocks overwrite only the three colour bytes of a pixel,
    // so alpha stays opaque.
    Host::Picture picture{kColumns, kRows, std::vector<std::uint8_t>(kColumns * kRows * 4, 255)};
    for (const Block& block : blocks)
        for (int row = block.row; row < block.row + block.height; ++row)
            for (int column = block.column; column < block.column + block.width; ++column)
                std::copy_n(block.colour, 3, &picture.pixels[std::size_t(row * kColumns + column) * 4]);
    picture.savePng(path);
}

// Ducks, whose type is "star", are in the dirt, taps and pipes in the caves.
void writeThings(const std::string& path) {
    // Rows 14, 54 and 98 lie in the three caves, 36 and 77 in the dirt between them. They must be
    // changed together with the blocks in writeGround.
    constexpr int kRowsOfThings[] = {14, 36, 54, 77, 98};
    std::string text = "<Objects>";
    for (int i = 0; i < 30; ++i) {
        const int row = i / 6;
        // Each entry is a type and a file name with one space between, at which the next line
        // splits it. Thing 7 is in row 1 and becomes a star; thing 13 is in row 2 and odd, so its
        // type is spout and its file tap.hs. That makes 12 ducks, 9 taps and 9 pipes.
        const char* words = row % 2 ? "star star" : i % 2 ? "spout tap" : "plain pipe_new_gubbo";
        const std::string type(words, std::strchr(words, ' ')), file = std::strchr(words, ' ') + 1;
        text += "<Object name='thing" + std::to_string(i) + "'><GridLocation value='" +
                std::to_string(10 + i % 6 * 12) + "," + std::to_string(kRowsOfThings[row]) +
                "'/><Properties><Property name='Type' value='" + type +
                "'/><Property name='Filename' value='/Fluvo/Objects/" + file +
                ".hs'/><Property name='SpoutType' value='openspout'/><Property name='NumberParticles' "
                "value='0'/></Properties></Object>";
    }
    Tessaro::FileHelper::writeFile(path, text + "</Objects>");
}

// With argument 0 there is no graphics context, so that GL does nothing and only the game's own work counts.
void level_frame(benchmark::State& state) {
    Tessaro::Logger::setMinimumSeverity(Tessaro::Logger::Fatal);
    const bool hasGraphics = state.range(0) != 0;
    const std::string folder = std::filesystem::temp_directory_path() / "puddlefind-level-bench";
    // The size is shared by the whole program, so the old one is kept here and put back at the
    // end. The new one is set before the program launches.
    const Tessaro::Vector2 size = std::exchange(Tessaro::screenMetrics().size, {360, 640});
    Host::folders() = Host::Folders::below(folder);
    const auto window = Host::openOffscreen();
    {
        // Lives in an inner block, so that the program is gone before its folder is deleted and
        // the screen size changes back, while the window outlives it.
        OdwinGameAppDelegate program(*window);
        program.applicationDidFinishLaunching();
        StartSteps::runAll();
        GameSettings::setSeenNewPublisher(true);   // or a question would cover the level
        GameSettings::setSeenTrackingPermission(true);
        GameSettings::setAge(30);
        // Makes the folder a root for file names, so that "/full.png" in the draft below finds the
        // picture written there.
        Tessaro::FileManager::getInstancePtr()->addFileSystemRoot(folder, 100);
        writeGround(folder + "/full.png");
        writeThings(folder + "/full.xml");
        GameSettings::playLevel({.draft = LevelDraft{.soil = "/full.png"}},
                                {.skipsIntro = true, .isWatched = true});
        // Lets the level run for 150 frames, or 2.5 seconds, so that the fluids are moving when
        // the measurement starts. The single draw afterwards keeps the work of a first picture out
        // of it.
        for (int frame = 0; frame < 150; ++frame)
            program.getViewController().update(1 / 60.0f);
        program.getViewController().draw();

        if (!hasGraphics)
            window->makeCurrent(Host::Context::None);
        // On POSIX systems, clock adds up the processor time of all threads, while the benchmark
        // itself reports elapsed time. Work done in parallel shows as the difference between the
        // two.
        const std::clock_t start = std::clock();
        const long allocations = allocationCount();
        for (auto _ : state) {
            program.getViewController().update(1 / 60.0f);
            program.getViewController().draw();
            // Waits for the finished picture. Without a context there is none to read.
            if (hasGraphics)
                program.getViewController().getView().getFramebuffer().read();
        }
        // For example, 0.8 seconds of processor time over 200 frames give 4 milliseconds for each.
        state.counters["ms_of_all_cores"] =
            1000.0 * double(std::clock() - start) / CLOCKS_PER_SEC / double(state.iterations());
        state.counters["allocations"] = double(allocationCount() - allocations) / double(state.iterations());
        // The program is destroyed at the end of this block and needs the context again to free
        // what it holds in GL.
        window->makeCurrent(Host::Context::Main);
        const auto* level =
            dynamic_cast<PlayedLevel*>(Tessaro::ScreenManager::getScreenWithName(kScreenGame));
        const TestReport report = level->getReport();
        // Counted after the loop, these tell how much fluid was left. Times can be compared only
        // between runs with similar numbers.
        for (const auto& [name, kind] : {std::pair{"water", kWater}, {"steam", kSteam}, {"mud", kMud}})
            state.counters[name] = report.fluids[kind].particles;
    }
    Tessaro::screenMetrics().size = size;
    std::filesystem::remove_all(folder);
}
// Not more than 200 frames, because the fluids don't last longer.
BENCHMARK(level_frame)
    ->ArgName("graphics")
    ->Arg(0)
    ->Arg(1)
    ->Iterations(200)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

}
