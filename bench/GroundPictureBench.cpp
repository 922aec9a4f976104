// Measures how long it takes to draw a screen full of soil and water. Without a graphics card, the processor
// does all the work.

#include "engine/files/FileManager.h"
#include "engine/render/GraphicsGL.h"
#include "engine/render/TextureManager.h"
#include "game/ground/Ground.h"
#include "game/ground/SoilImage.h"
#include "host/Folders.h"
#include "host/Window.h"
#include "tests/world/DrawGround.h"

#include <benchmark/benchmark.h>

namespace {

using namespace Fluvo;

void ground_picture(benchmark::State& state) {
    // Opened by the first call and kept for the later ones, since the function runs several times
    // and for two sizes.
    static const std::unique_ptr<Host::Window> sWindow = Host::openOffscreen();
    if (!sWindow)
        return state.SkipWithError("no OpenGL");
    sWindow->makeCurrent(Host::Context::Main);
    Tessaro::FileManager::getInstancePtr()->addFileSystemRoot(Host::folders().bundle + "/Content", 1);
    Tessaro::TextureManager& textures = *Tessaro::TextureManager::getManager();
    textures.loadTextureSettings("/Fluvo/Data/textureSettings.xml");
    // Multiplies before it divides, so that whole numbers suffice: 720 gives 1280 and 360 gives
    // 640.
    const Host::FrameBuffer frame(int(state.range(0)), int(state.range(0)) * 16 / 9);
    frame.bind();
    Tessaro::GraphicsGL::reset();

    const std::uint8_t dirt[] = {112, 91, 49, 255};
    std::vector<std::uint8_t> pixels;
    for (int i = 0; i < 80 * 142; ++i)
        pixels.insert(pixels.end(), dirt, dirt + 4);
    Ground ground(SoilImage(pixels.data(), 80, 142, 80), Playfield(80, 142, 0.8f, 0));
    // Digs six slanting channels, 15 apart. The upright stroke after the loop joins them.
    for (float y = -45; y < 45; y += 15)
        ground.soil.digSegment({-25, y}, {25, y + 5}, only(kDirt), 4);
    ground.soil.digSegment({0, -45}, {0, 45}, only(kDirt), 2);
    ground.refresh();
    // Places two rows of 40 particles at each of five heights, 15 apart like the channels:
    // particles 0 to 39 are at y = -38 and 200 to 239 at y = -37.
    for (int i = 0; i < 400; ++i)
        ground.fluid.addParticle(kWater, {-20 + float(i % 40), float(i / 40 % 5) * 15 - 38 + float(i / 200)});
    for (int i = 0; i < 60; ++i) {
        ground.beginFrame();
        ground.step(1 / 60.0f);
    }

    SoilPainter soil(64.8f);
    soil.setPattern(kDirt, textures.getTexture("/Fluvo/Textures/PFD2_Pattern_Gubbo_Dirt.webp"));
    soil.update(ground.soil);
    FluidPainter fluid;
    const Tessaro::Camera camera({0, 0}, {64, 64 * 16 / 9.0f});
    for (auto _ : state) {
        drawGround(soil, fluid, ground.fluid, camera, frame);
        // Waits until the picture is done. Otherwise the loop could time only the handing over of
        // commands.
        glFinish();
    }
}
// Processor time is counted for the whole process, because a software renderer may work in threads
// of its own, while elapsed time decides how many iterations run.
BENCHMARK(ground_picture)
    ->Arg(720)
    ->Arg(360)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

}
