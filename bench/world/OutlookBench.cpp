// Measures how long the game takes to decide whether a level can still be won, for one second of play.

#include "engine/core/Random.h"
#include "engine/files/FileManager.h"
#include "engine/render/TextureManager.h"
#include "game/world/World.h"
#include "game/world/loading/LevelStart.h"
#include "game/world/winning/Outlook.h"
#include "host/Folders.h"
#include "host/Window.h"

#include <benchmark/benchmark.h>

namespace {

using namespace Fluvo;

struct Scene {
    const char* level;
    Character who;
};
// The benchmark's argument is an index into this table.
constexpr Scene kScenes[] = {
    {"03_between_stones", kGubbo}, {"06_keep_apart", kGubbo}, {"10_fresh_wind", kFerra},
    {"11_big_bang", kGubbo},       {"13_cold_nose", kGubbo},  {"22_fire_drill", kGubbo},
    {"28_crossing", kGrumbo},      {"33_spin_cycle", kGubbo}, {"34_one_red_sock", kGrumbo}};

void outlook(benchmark::State& state) {
    // Static, since the library calls this function again for other scenes and to find its number
    // of iterations. The window is opened once and serves all of them.
    static const std::unique_ptr<Host::Window> sWindow = Host::openOffscreen();
    if (!sWindow)
        return state.SkipWithError("no OpenGL");
    sWindow->makeCurrent(Host::Context::Main);
    Tessaro::FileManager::getInstancePtr()->addFileSystemRoot(Host::folders().bundle + "/Content", 1);
    Tessaro::TextureManager::getManager()->loadTextureSettings("/Fluvo/Data/textureSettings.xml");
    const Scene& scene = kScenes[state.range(0)];
    LevelStart start;
    start.soil = std::string("/Fluvo/Levels/") + scene.level + ".png";
    start.character = scene.who;
    start.hasPresentation = false;
    start.hasCollectibles = false;   // they would need the database
    // Seeded before the world is made, so that each run measures the same course of play.
    Tessaro::Chance::level().seed(1);
    World world(start);
    // Dig a tunnel through the middle, then play for five seconds.
    world.queueTouchDown(0, {20, 30});
    world.queueTouchMoved(0, {0, 0}, {20, 30});
    world.queueTouchUp(0, {0, 0});
    // Not timed: only the loop over `state` is measured. 300 steps for five seconds make 60 steps
    // a second.
    for (int i = 0; i < 300; ++i) {
        world.preUpdate();
        world.update(World::kStep);
        world.postUpdate(World::kStep);
    }
    state.SetLabel(scene.level);
    // One iteration is 60 updates, a second of play. The world itself stands still meanwhile, so
    // the fluid doesn't move on between iterations.
    for (auto _ : state)
        for (int i = 0; i < 60; ++i)
            world.outlook().update(World::kStep);
}
// DenseRange includes its end: nine scenes give 0 to 8. A new row in the table is measured without
// a change here.
BENCHMARK(outlook)
    ->ArgName("level")
    ->DenseRange(0, int(std::size(kScenes)) - 1)
    ->Unit(benchmark::kMicrosecond);

}
