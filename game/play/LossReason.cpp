/*
 * Picks the key of the text that explains a loss, a worry or a delay, from what the world's
 * referee and outlook report. findLossReason() tests the causes in a fixed order and the first
 * match wins, so a precise cause has to stand before a general one. findWorry() and a loss by
 * fluid both end in describe(), which turns a fate and the wanted fluid into a key through the
 * tables. Nothing is stored between calls, and null means that there is no text.
 */
#include "game/play/LossReason.h"

#include "game/world/World.h"
#include "game/world/winning/FriendMood.h"
#include "game/world/winning/LevelChallenges.h"
#include "game/world/winning/LevelRules.h"
#include "game/world/winning/Outlook.h"

#include <string_view>

namespace Fluvo {

namespace {

// For each fluid, the texts if it ran out, if there was too little, or if it missed a duck. Only ducks can
// want ooze or mud.
constexpr struct {
    // A row is picked by the number of the FluidType, so the rows must keep the order of that
    // enum.
    const char *ranOut, *tooLittle, *pastDuck;
} kShortages[kFluidTypeCount] = {
    {"LOST_NO_STEAM", "LOST_LITTLE_STEAM", "LOST_STEAM_PAST"},
    {"LOST_NO_WATER", "LOST_LITTLE_WATER", "LOST_WATER_PAST"},
    {"LOST_NO_POISON", "LOST_LITTLE_POISON", "LOST_POISON_PAST"},
    {"LOST_NO_OOZE", "LOST_DUCK_ASLEEP", "LOST_DUCK_ASLEEP"},
    {"LOST_DUCK_ASLEEP", "LOST_DUCK_ASLEEP", "LOST_DUCK_ASLEEP"},
};
// For each friend, if the wrong fluid came.
constexpr const char* kWanted[kCharacterCount] = {"LOST_WANTS_WATER", "LOST_WANTS_POISON",
                                                  "LOST_WANTS_STEAM"};
// By the fate of the fluid. Null: see describe().
constexpr const char* kFates[FluidFate::kKindCount] = {
    nullptr,        "LOST_RAN_AWAY",    nullptr,         "LOST_TOO_SLOW",
    "LOST_STUCK",   "LOST_BEHIND_PINK", "LOST_NO_OOZE",  "LOST_NO_DRILLER",
    "LOST_TO_MOSS", "LOST_TO_OOZE",     "LOST_DYED",     "LOST_BOILED",
    "LOST_RAINED",  "LOST_BAKED",       "LOST_GOT_AWAY", "LOST_ASTRAY",
    "LOST_LIFTED",  "LOST_MISSED",      nullptr,         nullptr};

// The names that the statistics use for broken rules, and the texts about these rules.
constexpr struct {
    // As a string_view, it is compared with the reported rule character by character, not by
    // address.
    std::string_view broken;
    const char* reason;
} kRules[] = {
    {"touch", "LOST_LINE"},
    {"success_duck_requirement", "LOST_DUCK_WOKE"},
    {"fail_duck_requirement", nullptr},   // it depends on what happened to the duck
    {"explosion", "LOST_BANG"},
    {"mixing_explosion", "LOST_BANG"},
    {"activate_switch", "LOST_HANDS_OFF"},
    {"", "LOST_HANDS_OFF"},   // a forbidden spout has poured
    {"balloon_popped", "LOST_HANDS_OFF"},
    {"balloon_finger_popped", "LOST_HANDS_OFF"},
    {"ooze_touch_algae", "LOST_HANDS_OFF"},
};

const char* describeSleeper(World& world) {
    return world.getRules().isMelody ? "LOST_NOTE" : "LOST_DUCK_ASLEEP";
}

// Whether clean water turns into what the friend wants. Then only ducks miss it.
bool suitsFriend(FluidFate::Kind fate, Character character) {
    // describe() asks this only if water is missing. For kFerra, boiled water is no loss, so the
    // text must speak of a duck instead.
    return (character == kGrumbo && (fate == FluidFate::Dyed || fate == FluidFate::Threatened)) ||
           (character == kFerra && fate == FluidFate::Boiled);
}

const char* describe(FluidFate::Kind fate, FluidType wanted, World& world) {
    const LevelChallenges& referee = world.challenges();
    // This has to come before the switch, which would otherwise blame the dyeing or boiling that
    // helps this friend.
    if (wanted == kWater && suitsFriend(fate, world.character()))
        return "LOST_DUCK_WANTS_WATER";
    switch (fate) {
    case FluidFate::RanOut:
        return kShortages[wanted].ranOut;
    case FluidFate::TooLittle:
        return kShortages[wanted].tooLittle;
    case FluidFate::MissedDuck:
        return referee.isTooEarly() ? describeSleeper(world) : kShortages[wanted].pastDuck;
    case FluidFate::PastDucks:
        return describeSleeper(world);
    case FluidFate::Stuck:
        // Once some fluid has arrived or a duck is full, the way was open before, so the text says
        // that it was cut off. Otherwise the table's text for stuck fluid fits.
        return referee.hasSupplied() || referee.countCollectedDucks() > 0 ? "LOST_CUT_OFF" : kFates[fate];
    default:
        return kFates[fate];
    }
}

}

const char* findLossReason(World& world) {
    const LevelChallenges& referee = world.challenges();
    if (referee.hasNoteOutOfTurn())
        return "MELODY_DESC";
    // A null `why` skips the search, and a rule that isn't in the table falls through to the
    // general checks below.
    if (const char* why = referee.getLoss().why)
        for (const auto& rule : kRules)
            if (why == rule.broken)
                return rule.reason ? rule.reason : describeMishap(referee.getMishap());
    // RanOut explains the loss only together with the fail kind OutOfFluid. With another fail
    // kind, the checks below decide. Any other fate is reason enough by itself.
    if (referee.getFailKind() == LevelChallenges::OutOfFluid || referee.getFate() != FluidFate::RanOut)
        return describe(referee.getFate(), referee.getMissingFluid(), world);
    // The fail kinds from WrongFluid on stand for one fluid each. The text names what the friend
    // wants, so it depends on the friend and not on the fluid that came.
    if (referee.getFailKind() >= LevelChallenges::WrongFluid)
        return kWanted[world.character()];
    // Without a value, the time counts as 0, which isn't negative, so this is skipped. When time
    // is up, the text prefers what held the player back and says LOST_TIME only if nothing is
    // known.
    if (referee.getSecondsLeft().value_or(0) < 0) {
        const char* news = world.friendMood().isWorried() ? findWorry(world) : findRemark(world);
        return news ? news : "LOST_TIME";
    }
    if (referee.countLostDucks() > 0)
        return describeMishap(referee.getMishap());
    if (referee.lacksDucks())
        return describeSleeper(world);
    if (referee.lacksExplosions())
        return "LOST_TOO_QUIET";
    // The last possible cause is fluid that should have been lost. If the rules list none, there
    // is nothing to say.
    return world.getRules().fluidsToLose.empty() ? nullptr : "LOST_SOME_LEFT";
}

const char* findWorry(World& world) {
    const Outlook::Reason& trouble = world.outlook().getTrouble();
    return describe(trouble.fate, trouble.wanted, world);
}

const char* findRemark(World& world) {
    const LevelChallenges& referee = world.challenges();
    if (referee.isTooEarly())
        return describeSleeper(world);
    if (referee.isIgnoring())
        return kWanted[world.character()];
    // A leak is explained before a setback. Steam gets its own text whether or not the leak is
    // endless; that matters only for the other fluids.
    if (const std::optional<FluidType> leak = world.outlook().getLeak())
        return leak == kSteam                    ? "LOST_ASTRAY"
               : world.outlook().isLeakEndless() ? "LOST_WATER_ASTRAY"
                                                 : "LOST_RAN_AWAY";
    return kFates[world.outlook().getSetback()];
}

const char* describeMishap(Mishap mishap) {
    constexpr const char* kMishaps[] = {"LOST_DUCK", "LOST_DUCK_COLD", "LOST_DUCK_HOT", "LOST_DUCK_BANG"};
    // The number of the mishap is the index, so a new Mishap needs its text at the same position.
    return kMishaps[int(mishap)];
}

}
