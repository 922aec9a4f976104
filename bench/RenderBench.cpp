/*
 * Times the sprite batch with many small quads, with text, and with a few quads that fill the
 * screen. The benchmarks share one offscreen window, and each draws into the frame of its own
 * Scene. They draw once before the loop, so that work done only the first time isn't measured. The
 * quads and the text can then be timed without a graphics context, which leaves the engine's own
 * share.
 */
#include "bench/Allocations.h"
#include "engine/core/Random.h"
#include "engine/files/FileManager.h"
#include "engine/render/BitmapFont.h"
#include "engine/render/ProgrammaticTexture2D.h"
#include "engine/render/Projection.h"
#include "engine/render/SpriteBatch.h"
#include "host/Folders.h"
#include "host/FrameBuffer.h"
#include "host/Window.h"

#include <algorithm>
#include <benchmark/benchmark.h>
#include <chrono>
#include <string>
#include <vector>

namespace {

using namespace Tessaro;

// The window opens on first use and stays until the program ends, so that the benchmarks here work
// in the same context.
Host::Window& window() {
    static const std::unique_ptr<Host::Window> sWindow = Host::openOffscreen();
    return *sWindow;
}

struct Scene {
    // Members are made before the constructor's body runs, so the caller must have made the
    // window's context current before it creates a Scene.
    Host::FrameBuffer frame{720, 1280};
    SharedPtr<Texture> atlases[2] = {ProgrammaticTexture2D::create("a", 256, 256, {255, 0, 0}),
                                     ProgrammaticTexture2D::create("b", 256, 256, {0, 255, 0})};
    SpriteBatch batch;

    Scene() {
        GraphicsGL::reset();   // other benchmarks have contexts of their own
        frame.bind();
        useScreenProjection();
    }
};

// 10,000 small quads from two atlases on five layers, in the worst possible order.
void queueQuads(Scene& scene) {
    // Neighbours never share an atlas or a layer: quads 0, 1 and 2 use atlas 0 on layer 0, atlas 1
    // on layer 1 and atlas 0 on layer 2. The ten combinations get 1000 quads each.
    for (int i = 0; i < 10000; ++i)
        scene.batch.drawQuad(scene.atlases[i & 1], {.centre = {float(i % 720), float(i % 1280)},
                                                    .size = {4, 4},
                                                    .color = {255, 255, std::uint8_t(i)},
                                                    .layer = i % 5});
}

// With argument 0 there is no graphics context, so that GL does nothing and only the engine's own work
// counts.
void draw_quads(benchmark::State& state) {
    window().makeCurrent(Host::Context::Main);
    Scene scene;
    const auto drawFrame = [&] {
        scene.batch.start();
        queueQuads(scene);
        scene.batch.flush();
    };
    // The first frame runs with a context in either case, so that what it sets up is there before
    // the context goes and the allocations are counted.
    drawFrame();
    if (state.range(0) == 0)
        window().makeCurrent(Host::Context::None);
    const long allocations = allocationCount();
    for (auto _ : state)
        drawFrame();
    // This is the total of the whole run, not an average, so a single allocation among thousands
    // of frames still shows.
    state.counters["allocations"] = double(allocationCount() - allocations);
    state.counters["calls"] = scene.batch.getCallCount();
    // Inverted, the rate becomes time per quad: a frame of 2 milliseconds divided by 10,000 quads
    // gives 200 nanoseconds.
    state.counters["per quad"] = benchmark::Counter(10000, benchmark::Counter::kIsIterationInvariantRate |
                                                               benchmark::Counter::kInvert);
    // The scene is destroyed when the function returns, and its frame and textures need the
    // context for that.
    window().makeCurrent(Host::Context::Main);
}
BENCHMARK(draw_quads)->ArgName("graphics")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// Forty labels of thirty letters, as on a screen full of text.
void draw_text(benchmark::State& state) {
    window().makeCurrent(Host::Context::Main);
    FileManager::getInstancePtr()->addFileSystemRoot(Host::folders().bundle + "/Content", 0);
    Scene scene;
    BitmapFont font;
    if (font.loadFont("/Fluvo/Fonts/Bleeker-42.fnt") != kLoaded)
        return state.SkipWithError("the content is not baked");
    // The numbers run from 10 to 49, so they have two digits and each label is exactly thirty
    // characters long.
    std::vector<std::string> labels;
    for (int i = 0; i < 40; ++i)
        labels.push_back("Water finds its way, number " + std::to_string(10 + i));
    const auto drawFrame = [&] {
        scene.batch.start();
        for (const std::string& label : labels)
            scene.batch.drawString(&font, label, {10, 10}, {.scale = 0.7f});
        scene.batch.flush();
    };
    drawFrame();
    window().makeCurrent(Host::Context::None);
    const long allocations = allocationCount();
    for (auto _ : state)
        drawFrame();
    state.counters["allocations"] = double(allocationCount() - allocations);
    state.counters["calls"] = scene.batch.getCallCount();
    window().makeCurrent(Host::Context::Main);
}
BENCHMARK(draw_text)->Unit(benchmark::kMicrosecond);

// Eight blended layers over the whole screen, drawn in turn by the batch and by bare GL calls. "ratio" is the
// batch's time divided by that of the bare calls, at the median.
void draw_layers(benchmark::State& state) {
    window().makeCurrent(Host::Context::Main);
    Scene scene;
    constexpr int kLayers = 8;
    const Color color = {100, 100, 100, 100};
    const auto drawByBatch = [&] {
        scene.batch.start();
        for (int i = 0; i < kLayers; ++i)
            scene.batch.drawQuad(scene.atlases[i & 1], {{360, 640}, {720, 1280}, color});
        scene.batch.flush();
    };
    // In the order of a triangle strip: the second and third corners belong to both triangles.
    // They cover the same area as the batch's quad, whose centre is {360, 640} and size {720,
    // 1280}.
    const SpriteBatch::Vertex corners[] = {{{0, 1280}, {0, 1}, color},
                                           {{720, 1280}, {1, 1}, color},
                                           {{0, 0}, {0, 0}, color},
                                           {{720, 0}, {1, 0}, color}};
    const auto drawBare = [&] {
        // The pointers lead straight into corners, with the size of a whole vertex as the distance
        // from one to the next.
        glVertexPointer(2, GL_FLOAT, sizeof corners[0], &corners->position);
        glTexCoordPointer(2, GL_FLOAT, sizeof corners[0], &corners->uv);
        glColorPointer(4, GL_UNSIGNED_BYTE, sizeof corners[0], &corners->color);
        for (int i = 0; i < kLayers; ++i) {
            GraphicsGL::bindTexture(scene.atlases[i & 1]->getName());
            glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
        }
    };
    // glFinish is inside the measured span, so that drawing left over from one way isn't charged
    // to the other.
    const auto timed = [](const auto& draw) {
        const auto begin = std::chrono::steady_clock::now();
        draw();
        glFinish();
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
    };
    timed(drawByBatch);   // sets the GL state that drawBare needs, too
    std::vector<double> ratios;
    // Both ways are timed right after each other, so a slow spell of the machine tends to hit
    // both. 3 milliseconds against 2.5 give a ratio of 1.2.
    for (auto _ : state) {
        const double byBatch = timed(drawByBatch);
        ratios.push_back(byBatch / timed(drawBare));
    }
    // Only the middle element has to be in its sorted place, so a full sort isn't needed. With an
    // even number of ratios this takes the upper of the two middle ones.
    std::nth_element(ratios.begin(), ratios.begin() + ratios.size() / 2, ratios.end());
    state.counters["ratio"] = ratios[ratios.size() / 2];
}
BENCHMARK(draw_layers)->Unit(benchmark::kMillisecond);

}
