#include "game/play/LossReason.h"

#include "engine/files/TextManager.h"
#include "game/world/World.h"

namespace Fluvo {

namespace {

// By friend: what ran out, and what he wants in place of what he got.
constexpr const char* kRanOut[kCharacterCount] = {"LOST_NO_WATER", "LOST_NO_POISON", "LOST_NO_STEAM"};
constexpr const char* kWanted[kCharacterCount] = {"LOST_WANTS_WATER", "LOST_WANTS_POISON",
                                                  "LOST_WANTS_STEAM"};

const char* reasonOf(const World& world) {
    const LevelChallenges& referee = world.challenges();
    const Character who = world.character();
    if (referee.getFailKind() == LevelChallenges::OutOfFluid)
        switch (referee.getShortage()) {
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
            return kRanOut[who];
        }
    if (referee.getFailKind() >= LevelChallenges::WrongFluid)
        return kWanted[who];
    if (referee.getSecondsLeft().value_or(0) < 0)
        return "LOST_TIME";
    return referee.countLostDucks() > 0 ? "LOST_DUCK" : nullptr;
}

}

std::string describeLoss(const World& world) {
    const char* reason = reasonOf(world);
    return reason ? Tessaro::TextManager::getString(reason) : std::string();
}

}
