/*
 * Runs a list of start-up steps in order, with one call of the current step per runNext(). The
 * functions share the list and the index of the next step, and setList() replaces both. An empty
 * list counts as done.
 */
#include "game/flow/StartSteps.h"

#include "engine/core/Logger.h"
#include "engine/files/MissingFolders.h"
#include "host/Clock.h"

namespace Fluvo::StartSteps {

namespace {

std::vector<StartStep> sSteps;
std::size_t sNext = 0;

}

void setList(std::vector<StartStep> steps) {
    sSteps = std::move(steps);
    sNext = 0;
}

void runNext() {
    if (areDone())
        return;
    // This refers into sSteps and is used after run(), so a step must not call setList().
    const StartStep& step = sSteps[sNext];
    const Tessaro::MissingFolders missing;
    const double start = Host::Clock::seconds();
    if (step.run())
        ++sNext;
    Tessaro::Logger::printf("StartSteps", Tessaro::Logger::Verbose, "%s: %.1f ms\n", step.name,
                            (Host::Clock::seconds() - start) * 1000);
}

void runAll() {
    while (!areDone())
        runNext();
}

bool areDone() { return sNext == sSteps.size(); }

float getProgress() {
    // An unfinished step adds nothing to `done`: with units 1 and 3 and the first step done, the
    // result is 0.25.
    int done = 0, all = 0;
    for (std::size_t i = 0; i < sSteps.size(); ++i) {
        all += sSteps[i].units;
        done += i < sNext ? sSteps[i].units : 0;
    }
    return all == 0 ? 1 : float(done) / float(all);
}

}
