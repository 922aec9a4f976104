#include "game/play/LossReason.h"

#include "game/world/World.h"

#include <algorithm>
#include <iterator>
#include <string_view>

namespace Fluvo {

namespace {

// By friend: what ran out, and what he wants in place of what he got.
constexpr const char* kRanOut[kCharacterCount] = {"LOST_NO_WATER", "LOST_NO_POISON", "LOST_NO_STEAM"};
constexpr const char* kWanted[kCharacterCount] = {"LOST_WANTS_WATER", "LOST_WANTS_POISON",
                                                  "LOST_WANTS_STEAM"};

// Rules of challenges, as the statistics name them.
constexpr struct {
    std::string_view broken;
    const char* reason;
} kRules[] = {
    {"touch", "LOST_LINE"},
    {"success_duck_requirement", "LOST_DUCK_WOKE"},
    {"fail_duck_requirement", "LOST_DUCK"},
    {"explosion", "LOST_BANG"},
    {"mixing_explosion", "LOST_BANG"},
    {"activate_switch", "LOST_HANDS_OFF"},
    {"", "LOST_HANDS_OFF"},   // a tap
    {"balloon_popped", "LOST_HANDS_OFF"},
    {"balloon_finger_popped", "LOST_HANDS_OFF"},
    {"ooze_touch_algae", "LOST_HANDS_OFF"},
};

const char* reasonOfShortage(const World& world) {
    switch (world.challenges().getShortage()) {
    case LevelChallenges::LeftBehind:
        return "LOST_TOO_SLOW";
    case LevelChallenges::CutOff:
        return "LOST_CUT_OFF";
    case LevelChallenges::NoOoze:
        return "LOST_NO_OOZE";
    case LevelChallenges::Drunk:
        return "LOST_TO_MOSS";
    case LevelChallenges::NoDriller:
        return "LOST_NO_DRILLER";
    case LevelChallenges::RanOut:
        return kRanOut[world.character()];
    }
    return nullptr;
}

}

const char* findLossReason(const World& world) {
    const LevelChallenges& referee = world.challenges();
    if (referee.hasLostItsTune())
        return "MELODY_DESC";
    if (const char* why = referee.getLoss().why)
        for (const auto& rule : kRules)
            if (why == rule.broken)
                return rule.reason;
    if (referee.getFailKind() == LevelChallenges::OutOfFluid)
        return reasonOfShortage(world);
    if (referee.getFailKind() >= LevelChallenges::WrongFluid)
        return kWanted[world.character()];
    if (referee.getSecondsLeft().value_or(0) < 0)
        return "LOST_TIME";
    if (referee.countLostDucks() > 0)
        return "LOST_DUCK";
    if (world.getRules().isMelody)
        return "LOST_NOTE";
    return referee.lacksDucks() ? "LOST_DUCK_ASLEEP" : nullptr;
}

}
