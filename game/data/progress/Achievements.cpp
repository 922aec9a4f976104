/*
 * Awards achievements and measures how far the player has come towards them. Feats take two steps:
 * rememberFeats() saves a flag when a level is won, and awardPlayAchievement() later turns the
 * flags into achievements. Stamps and location achievements are worked out from the saved progress
 * of the levels instead. The award functions stop at the first success and are called until they
 * return false, which requires setPercentComplete() to return false for an achievement that is
 * already complete.
 */
#include "game/data/progress/Achievements.h"

#include "engine/data/AchievementManager.h"
#include "engine/data/DatabaseManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/Collection.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/progress/SynergyDuckSchedule.h"
#include "game/data/rewards/Rewards.h"
#include "game/data/settings/PlayerSettings.h"

#include <algorithm>

namespace Fluvo::GameSettings {

using Tessaro::AchievementManager;
using Tessaro::AchievementRecord;

namespace {

constexpr int kStampReward = 2;   // the reward for a full card: a row of UnlockRewardInfo

// Connects a type of location achievement with the test for it. The order of the table decides
// which one is awarded first.
struct Kind {
    AchievementType type;
    bool isExpert;
    bool (*isEarned)(const std::string& location);
};
constexpr Kind kKinds[] = {{kLevelsAchievement, false, isLocationCompleted},
                           {kDucksAchievement, false, areAllLocationDucksCollected},
                           {kExpertDucksAchievement, true, areAllExpertDucksCollected}};

// An achievement for the way in which a level is won. It can be earned in any level.
struct Feat {
    const char* achievement;
    bool (*isIn)(const WonTry& won);
};
// With four retries, the win itself is the fifth try.
constexpr int kManyTries = 4;   // retries before the win
constexpr int kLongBathDrops = 60;
// The tests for values above 0 keep levels without ducks or without a par time from counting as a
// feat. Half the time is compared by doubling the seconds, which avoids rounding: with a par of
// 45, a win in 22 seconds counts (44 <= 45), one in 23 doesn't.
const Feat kFeats[] = {
    {"ACH_ONE_STROKE",
     [](const WonTry& won) { return won.strokes == 1 && !won.isRush && won.ducks >= won.ducksPossible; }},
    {"ACH_CLEAN_RUSH",
     [](const WonTry& won) { return won.isRush && won.ducksPossible > 0 && won.ducks >= won.ducksPossible; }},
    {"ACH_LET_SLEEP", [](const WonTry& won) { return !won.isRush && won.ducks == 0; }},
    {"ACH_FIFTH_TRY", [](const WonTry& won) { return won.retries >= kManyTries; }},
    {"ACH_HALF_TIME", [](const WonTry& won) { return won.par > 0 && 2 * won.seconds <= won.par; }},
    {"ACH_LONG_BATH", [](const WonTry& won) { return won.overflow >= kLongBathDrops; }}};

// The achievement's id is part of the saved name, so a renamed id loses the feats that were
// remembered but not yet awarded.
std::string featKey(const std::string& achievement) { return "Did_" + achievement; }

// The flag stays set after the award. Whether the achievement is new is decided by
// setPercentComplete(), and any_of() leaves further feats for the next call.
bool awardFeat() {
    auto* achievements = AchievementManager::getInstancePtr();
    return std::ranges::any_of(kFeats, [&](const Feat& feat) {
        return getPlayerValue(featKey(feat.achievement)).asBool() &&
               achievements->setPercentComplete(feat.achievement, -1, true, 100);
    });
}

// Saves the number of stamps on a card. Returns true if the card is full for the first time.
bool fillCard(const AchievementRecord& card, int stamps) {
    // `stamps` may be negative for later cards, which counts as none. With three stamps to a card,
    // one stamp gives 33.3 %.
    const bool isFull = stamps >= MysteryCard::kStamps;
    const float percent = isFull ? 100 : 100.0f * float(std::max(stamps, 0)) / MysteryCard::kStamps;
    // A card only changes if its percentage rises. So it doesn't lose stamps, and a full card
    // isn't reported, or rewarded, a second time.
    return percent > card.percentComplete &&
           AchievementManager::getInstancePtr()->setPercentComplete(card.id, -1, isFull, percent) && isFull;
}

// Updates the stamp cards. If one is now full, the player gets a reward, and the function returns true.
bool awardStamps() {
    int stamps = countMysteryDucks();
    // The loop needs a list of its own, because fillCard() changes achievements while it runs.
    const std::vector<AchievementRecord> records = AchievementManager::getInstancePtr()->getAchievements();
    for (const AchievementRecord& record : records) {
        if (record.achievementType != kStampAchievement)
            continue;
        if (fillCard(record, stamps)) {
            grantReward(DataTableManager::getInstance()->unlockRewards.getRow(kStampReward));
            return true;
        }
        // The cards are filled one after another, in the order of the records. With 5 ducks and
        // three stamps to a card, the first is full, the second gets 2, and the third gets -1,
        // which means none.
        stamps -= MysteryCard::kStamps;
    }
    return false;
}

// Updates the synergy duck's own card. Returns true if it is now full.
bool awardSynergyDuck() {
    const int duck = getPlayerValue("SynergyDuckID").asInt();
    const AchievementRecord* card = AchievementManager::getInstancePtr()->getAchievement(
        getCollectionText(CollectionText::DuckAchievement, std::to_string(duck)));
    // Not every duck needs to have a card; without one, nothing is awarded.
    return card && fillCard(AchievementRecord(*card), getSynergyDuckStamp(duck));
}

}

bool awardLocationAchievement(const std::string& location, bool isExpert) {
    auto* achievements = AchievementManager::getInstancePtr();
    return std::ranges::any_of(kKinds, [&](const Kind& kind) {
        const std::string id = achievements->getAchievementNameForLevel(location, kind.type);
        // setPercentComplete() has to stand last, since it changes the achievement and may only
        // run when the other tests have passed.
        return kind.isExpert == isExpert && !id.empty() && kind.isEarned(location) &&
               achievements->setPercentComplete(id, -1, true, 100);
    });
}

bool awardPlayAchievement() { return awardFeat() || awardStamps() || awardSynergyDuck(); }

// Feats, stamps and completed achievements use the saved percentage, so what is complete stays at
// 1 even if its location gets more levels. The others are counted anew.
float getShareOf(const AchievementRecord& achievement) {
    if (achievement.achievementType == kFeatAchievement || achievement.achievementType == kStampAchievement ||
        achievement.percentComplete >= 100)
        return achievement.percentComplete / 100;
    const bool countsLevels = achievement.achievementType == kLevelsAchievement;
    int reached = 0, all = 0;
    for (const LevelPlacementRecord& level : getLevelsOfLocation(achievement.location)) {
        const bool isChallenge = level.levelType == kChallengeLevel;
        const std::string& id =
            achievement.achievementType == kExpertDucksAchievement ? level.expertModeLevelID : level.id;
        // Levels without an expert version count neither as reached nor as possible.
        if (id.empty())
            continue;
        // For levels, a completed one adds 1 and challenges add nothing: 4 of 10 give 0.4. For
        // ducks, challenges count as well.
        reached += countsLevels ? !isChallenge && isLevelCompleted(id) : getLevelDucksCollected(id);
        all += countsLevels ? !isChallenge : level.ducksPossible;
    }
    return all > 0 ? float(reached) / float(all) : 0;
}

bool canBeEarned(const AchievementRecord& achievement) {
    if (achievement.hidden)
        return false;
    // Stamp cards need at least one mystery level in the database.
    if (achievement.achievementType == kStampAchievement)
        return Tessaro::DatabaseIterator(kLevelDatabase,
                                         "SELECT 1 FROM LevelInfo WHERE MysteryLevelID <> '' LIMIT 1")
            .next();
    if (achievement.achievementType == kExpertDucksAchievement && !isExpertModeAvailable())
        return false;
    return achievement.location.empty() || getLocationIDFromName(achievement.location) != -1;
}

void rememberFeats(const WonTry& won) {
    for (const Feat& feat : kFeats)
        if (feat.isIn(won) && !getPlayerValue(featKey(feat.achievement)).asBool())
            setPlayerValue(featKey(feat.achievement), true);
}

// A mystery level saves its progress under its own id, so that id is checked, not the one of the
// normal level.
int countMysteryDucks() {
    int count = 0;
    for (Tessaro::DatabaseIterator level(kLevelDatabase,
                                         "SELECT MysteryLevelID FROM LevelInfo WHERE MysteryLevelID <> ''");
         level.next();)
        count += isLevelCompleted(level.getStringAtIndex(0));
    return count;
}

}
