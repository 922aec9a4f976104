/*
 * Takes a snapshot of a world for a report: fluid, soil, ducks, goals, and the texts that explain
 * a loss, a worry or idle fluid. It leaves `phase` and `results` at their defaults, as they don't
 * come from the world.
 */
#include "game/play/TestReport.h"

#include "game/ground/Ground.h"
#include "game/play/LossReason.h"
#include "game/world/World.h"
#include "game/world/winning/FriendMood.h"
#include "game/world/winning/LevelChallenges.h"
#include "game/world/winning/Outlook.h"

namespace Fluvo {

TestReport TestReport::of(World& world) {
    TestReport report;
    report.steps = world.getStepCount();
    for (int kind = 0; kind < kFluidTypeCount; ++kind) {
        Fluid& fluid = report.fluids[std::size_t(kind)];
        world.fluid().forEach(FluidType(kind), [&](int particle) {
            ++fluid.particles;
            fluid.mean += world.fluid().position(particle);
        });
        // Until here `mean` is a sum. A fluid without particles keeps the default and isn't
        // divided by 0.
        if (fluid.particles > 0)
            fluid.mean = fluid.mean / float(fluid.particles);
    }
    const Soil& soil = world.ground().soil;
    for (int i = 0; i < soil.grid().count(); ++i)
        ++report.soil[std::size_t(soil.at(soil.grid().cellOf(i)))];

    const LevelChallenges& referee = world.challenges();
    report.ducks = referee.countCollectedDucks();
    report.ducksThere = referee.countDucks();
    report.ducksLost = referee.countLostDucks();
    for (const LevelChallenges::Goal& goal : referee.getGoals())
        report.goals.push_back({int(goal.filled), int(goal.required)});
    // A level that is won and failed at once is reported as failed only.
    report.won = referee.isWon() && !referee.hasFailed();
    report.failed = referee.hasFailed();
    // The find functions may return null, which a std::string can't be assigned. The text then
    // stays empty.
    if (const char* reason = referee.hasFailed() ? findLossReason(world) : nullptr)
        report.loss = reason;
    report.isWorried = world.friendMood().isWorried();
    if (const char* worry = report.isWorried ? findWorry(world) : nullptr)
        report.worry = worry;
    if (const char* remark = findRemark(world))
        report.remark = remark;
    const char* const kAnswers[] = {"winnable", "unknown", "lost"};
    // The answer is used as an index, so the words must stay in the order of its values.
    report.outlook = kAnswers[world.outlook().findAnswer()];
    return report;
}

}
