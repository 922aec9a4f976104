/*
 * Times the physics of soil and fluids without drawing anything. One benchmark lets particles
 * settle in a cave and then times single steps, the other cuts strokes through fresh dirt and
 * rebuilds the outline after each. Both start from a picture in one colour, from which the soil is
 * made.
 */
#include "game/ground/Ground.h"
#include "game/ground/SoilImage.h"
#include "game/world/painting/SoilShape.h"

#include <benchmark/benchmark.h>

#include <memory>

namespace {

using namespace Fluvo;

// The reference to an array of exactly four bytes makes a colour without alpha fail to compile,
// where a plain pointer would read past its end.
SoilImage filledWith(const std::uint8_t (&colour)[4]) {
    std::vector<std::uint8_t> pixels;
    for (int i = 0; i < 80 * 120; ++i)
        pixels.insert(pixels.end(), colour, colour + 4);
    return SoilImage(pixels.data(), 80, 120, 80);
}
constexpr std::uint8_t kDirtPixel[] = {112, 91, 49, 255}, kRockPixel[] = {71, 71, 71, 255};

// Gets the pairs of particles that touch, and ignores them.
struct Bystander : FluidContactListener {
    void fluidsTouch(std::span<const ParticlePair> pairs) override { benchmark::DoNotOptimize(pairs.data()); }
};

// Measures one physics step of a level's soil and fluids. The particles have come to rest in a cave.
void world_step(benchmark::State& state) {
    const int wanted = int(state.range(0)), kinds = int(state.range(1));
    constexpr FluidType order[] = {kWater, kPoison, kMud, kOoze, kSteam};
    Ground ground(filledWith(kRockPixel), Playfield(80, 120, 0.8f));
    // The strokes overlap into one cave with slanting walls: at y = -36 they run from x = -22.5 to
    // 24, at y = 28 only from -14.5 to about 13.3.
    for (float y = -36; y < 30; y += 4)
        ground.soil.digSegment({-18 + y / 8, y}, {18 - y / 6, y + 2}, only(kRock), 3);
    ground.refresh();
    Bystander bystander;
    ground.fluid.setContactListener(&bystander);

    // Splits the particles into equal blocks by type: of 1200 with 3 kinds, the first 400 are
    // water, the next 400 poison and the rest mud. They start in rows of 36, 1.1 apart.
    for (int i = 0; i < wanted; ++i)
        ground.fluid.addParticle(order[i * kinds / wanted],
                                 {-18 + float(i % 36), -34 + float(i / 36) * 1.1f});
    for (int frame = 0; frame < 600; ++frame) {
        ground.beginFrame();
        ground.step(1 / 60.0f);
        // Dryness goes back to zero after each step, so it can't add up over these 600 frames,
        // which are ten seconds of play. The timed loop does the same.
        ground.fluid.forEach(kMud, [&](int particle) { ground.fluid.dryness(particle) = 0; });
    }
    double particles = 0, contacts = 0;
    for (auto _ : state) {
        ground.fluid.forEach(kMud, [&](int particle) { ground.fluid.dryness(particle) = 0; });
        ground.step(1 / 60.0f);
        particles += ground.fluid.count();
        contacts += ground.fluid.contactCount();
    }
    // An inverted rate is time divided by value, and the factor 1e-9 turns seconds into
    // nanoseconds: 1000 particles in 50 microseconds give 50.
    state.counters["ns_per_particle"] =
        benchmark::Counter(particles * 1e-9, benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
    state.counters["contacts"] = contacts / particles;
}
BENCHMARK(world_step)->Args({400, 1})->Args({1200, 3})->Args({2000, 5})->Unit(benchmark::kMicrosecond);

// Measures a frame in which a finger digs fast, without fluids: digging, and updating the soil and its
// outline.
void soil_stroke(benchmark::State& state) {
    auto soil = std::make_unique<Soil>(filledWith(kDirtPixel));
    SoilShape shape({.patternWidth = 64.8f, .lineWidth = 0.7f, .deepestDirt = {}});
    int frame = 0;
    for (auto _ : state) {
        // After 300 strokes the ten rows of thirty are used up. The new soil is made while the
        // clock stands still, because building it isn't part of a frame.
        if (frame == 300) {   // the level is full of channels
            state.PauseTiming();
            soil = std::make_unique<Soil>(filledWith(kDirtPixel));
            frame = 0;
            state.ResumeTiming();
        }
        // Strokes go along a row in steps of 2, then on to the next row, 9 further: frame 31
        // starts at x = -28, y = -31.
        const float row = float(frame / 30) * 9 - 40, x = float(frame % 30) * 2 - 30;
        soil->digSegment({x, row}, {x + 2, row + 1}, only(kDirt), 3);
        soil->refresh();
        shape.build(*soil);
        ++frame;
    }
}
BENCHMARK(soil_stroke)->Unit(benchmark::kMicrosecond);

}
