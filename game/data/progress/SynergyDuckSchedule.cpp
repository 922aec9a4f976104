/*
 * Keeps the mystery duck's state in the player's rows: the level where it sits, the time of the
 * last arrival, and whether the player has tried to win it. isDue() measures the time since the
 * last arrival, choose() picks a level, and arrive() starts the wait for the next duck. A duck
 * that is won blocks isDue() until it has left, so leave() must come before the next one.
 */
#include "game/data/progress/SynergyDuckSchedule.h"

#include "engine/core/Random.h"
#include "engine/data/DatabaseManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/Achievements.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/settings/PlayerSettings.h"

#include <algorithm>

namespace Fluvo {

using namespace GameSettings;

namespace {

constexpr const char *kSince = "MysteryDuckLastAppearanceTime", *kLevel = "MysteryDuckLevelID",
                     *kTried = "MysteryDuckDidAttemptChallenge";
constexpr const char* kNone = "null";   // stands for an empty text

std::int64_t settingOf(const char* name) {
    return DataTableManager::getInstance()->mysteryDuckSettings.getRow(name).getColumn("Value").asInt();
}

}

std::string SynergyDuckSchedule::getDuckName() const {
    const std::string level = getPlayerText(kLevel);
    return level == kNone ? "" : level;
}

bool SynergyDuckSchedule::isUnlocked() const {
    const std::string mystery = getMysteryLevel(getDuckName());
    return !mystery.empty() && isLevelCompleted(mystery);
}

int SynergyDuckSchedule::getFirstGate() const { return int(settingOf("GateForFirstAppearance")); }
int SynergyDuckSchedule::getStamp() const { return int(settingOf("LevelForFirstAppearance")); }
bool SynergyDuckSchedule::isFirst() const { return getPlayerText(kSince).empty(); }

bool SynergyDuckSchedule::isDue(std::int64_t now) const {
    if (isUnlocked() || DataTableManager::getInstance()->getTotalDucksCollected() == 0)
        return false;
    // If the clock was set back, the next duck is due at once.
    const std::int64_t since = isFirst() ? 0 : std::atoll(getPlayerText(kSince).c_str());
    // With a Schedule of 100 and an arrival at 1000, 1099 is too early and 1100 is due. Before the
    // first arrival, `since` is 0, so the whole of `now` counts as waiting time.
    return since < 0 || now < since || now - since >= settingOf("Schedule");
}

bool SynergyDuckSchedule::choose(const std::vector<std::string>& levels) {
    if (levels.empty())
        return false;
    setPlayerValue(kLevel, 0, levels[std::size_t(Tessaro::Chance::show().below(int(levels.size())))]);
    // An attempt counts only for the level where the duck sat, so a new place starts without one.
    setPlayerValue(kTried, 0);
    return true;
}

// isDue() and isFirst() read the text, which holds all 64 bits of the time.
void SynergyDuckSchedule::arrive(std::int64_t now) { setPlayerValue(kSince, int(now), std::to_string(now)); }

bool SynergyDuckSchedule::isTaken() const { return getPlayerValue(kTried).asBool(); }
void SynergyDuckSchedule::markTaken() { setPlayerValue(kTried, 1); }
void SynergyDuckSchedule::leave() { setPlayerValue(kLevel, 0); }

SynergyDuckSchedule& GameSettings::mysteryDuck() {
    static SynergyDuckSchedule sSchedule;
    return sSchedule;
}

std::optional<MysteryCard> GameSettings::getMysteryCard() {
    const int solved = countMysteryDucks();
    // A full card stays until the next duck is won: 3 solved give index 0 with 3 stamps, 4 give
    // index 1 with 1 stamp. Without the maximum, 0 solved would count from -1.
    const int index = std::max(solved - 1, 0) / MysteryCard::kStamps;
    Tessaro::DatabaseIterator duck(kGameDatabase,
                                   "SELECT Name, Texture FROM MyDuckiesInfo WHERE IsMysteryDuck = 1"
                                   " ORDER BY MyDuckiesInfoID LIMIT 1 OFFSET ?",
                                   {index});
    if (!duck.next())
        return {};
    return MysteryCard{.stamps = solved - index * MysteryCard::kStamps,
                       .name = duck.getStringAtIndex(0),
                       .texture = duck.getStringAtIndex(1)};
}

}
