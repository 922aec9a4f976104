/*
 * Times the animation of a character and the motion of particles, both without drawing. Loading,
 * launching and the character's first update happen before the loops, so that only steady frames
 * are measured. The character needs the baked content on disk, while the particles need no files.
 */
#include "bench/Allocations.h"
#include "engine/files/FileManager.h"
#include "engine/scene/ParticleSystem.h"
#include "engine/scene/Skeleton.h"
#include "engine/scene/SkeletonActor.h"
#include "host/Window.h"

#include <benchmark/benchmark.h>

namespace Tessaro {
namespace {

// Measures a frame of a character's animation: curves, bones and the corners of its pictures, without
// drawing.
void animate_friend(benchmark::State& state) {
    static const auto sWindow = Host::openOffscreen();
    FileManager::getInstancePtr()->addFileSystemRoot("../../build/bundle/Content", 1);
    SkeletonActor actor;
    if (!actor.load("", "/Fluvo/Skeletons/Ferra_ferra_rig-P.skeleton", "/Fluvo/Animations/Ferra_Ferra.xml")) {
        state.SkipWithError("bake the content first");
        return;
    }
    actor.setScene({}, "GeneralLevel", {0.07f, 0.07f});
    actor.playAnimationFromGroup("location1_Idle");
    actor.update(1 / 60.f);
    const long before = allocationCount();
    for (auto _ : state) {
        actor.update(1 / 60.f);
        // Handing the results to DoNotOptimize keeps the compiler from dropping the calculation of
        // each node's position.
        actor.getSkeleton()->visitTree([](Node& node) {
            benchmark::DoNotOptimize(node.childToWorld({1, 1, 0}));
        });
    }
    // kAvgIterations divides the total by the number of frames.
    state.counters["allocations"] =
        benchmark::Counter(double(allocationCount() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(animate_friend);

void step_particles(benchmark::State& state) {
    ParticleSystem system(1000);
    // spawn returns null once the system is full, which ends the loop.
    while (Particle* particle = system.spawn())
        particle->launch({0, 0}, {0.1f, 0});
    for (auto _ : state)
        system.step(1 / 60.f);
    // One item is one particle in one step, with the 1000 that the system was made for.
    state.SetItemsProcessed(state.iterations() * 1000);
}
BENCHMARK(step_particles);

}
}
