/*
 * Checks which achievements a won level, a full stamp card or a duck of the season brings. A win
 * is noted first, and awardPlayAchievement then hands out what is due and reports whether there
 * was anything. Each award may come only once, even after the progress is loaded again. Database,
 * inventory and AchievementManager are shared state, which the fixture sets up from test tables.
 */
#include "game/data/progress/Achievements.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/Collection.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/progress/SynergyDuckSchedule.h"
#include "game/data/rewards/Inventory.h"
#include "tests/TestTables.h"

namespace Fluvo {
namespace {

using namespace GameSettings;

class Achievements : public testing::Test {
protected:
    Achievements() { reload(); }
    // Reads the achievements and their saved progress from the tables again, which stands for a
    // restart of the program.
    void reload() { manager->loadAchievements(tables->achievements, tables->achievementProgress); }
    float percentOf(const char* id) const { return manager->getAchievement(id)->percentComplete; }

    TestTables tables;
    Tessaro::AchievementManager* manager = Tessaro::AchievementManager::getInstancePtr();
};

TEST_F(Achievements, AreAwardedForTheWayALevelIsWon) {
    // Each try meets the condition of one achievement at most. The first just fails two of them: a
    // duck is missing for the single stroke, and 30 seconds are more than half of the par of 40.
    // Four retries make the fifth try.
    const struct {
        WonTry won;
        const char* achievement;   // null: none is awarded
    } kTries[] = {
        {{.ducks = 2, .ducksPossible = 3, .strokes = 1, .seconds = 30, .par = 40}, nullptr},
        {{.ducks = 3, .ducksPossible = 3, .strokes = 1}, "ACH_ONE_STROKE"},
        {{.isRush = true, .ducks = 5, .ducksPossible = 6, .strokes = 4}, nullptr},
        {{.isRush = true, .ducks = 6, .ducksPossible = 6, .strokes = 4}, "ACH_CLEAN_RUSH"},
        {{.ducks = 0, .ducksPossible = 3, .strokes = 2}, "ACH_LET_SLEEP"},
        {{.ducks = 1, .ducksPossible = 3, .strokes = 2, .retries = 4}, "ACH_FIFTH_TRY"},
        {{.ducks = 1, .ducksPossible = 3, .strokes = 2, .seconds = 20, .par = 40}, "ACH_HALF_TIME"}};
    for (const auto& attempt : kTries) {
        rememberFeats(attempt.won);
        EXPECT_EQ(awardPlayAchievement(), attempt.achievement != nullptr);
        if (attempt.achievement) {
            EXPECT_EQ(percentOf(attempt.achievement), 100) << attempt.achievement;
        }
        // The feats are used up by the first call, so asking again awards nothing.
        EXPECT_FALSE(awardPlayAchievement());
    }
}

TEST_F(Achievements, AFullStampCardIsRewardedOnce) {
    // Gives each normal level a strange duck whose ID is that of the level with "_M" added, so
    // that there are enough of them to fill a card.
    Tessaro::DatabaseManager::runScript(
        kLevelDatabase, "UPDATE LevelInfo SET MysteryLevelID = ID || '_M' WHERE LevelType = 'normal'");
    // Only the difference in hints is compared below, so the number to start with doesn't matter.
    hints().reset();
    const int before = hints().getCount();
    const char* const kLevels[] = {"s_new_beginnings_M", "s_side_trip_M", "s_between_stones_M",
                                   "s_keep_apart_M"};
    std::string awarded;
    for (const char* level : kLevels) {
        winLevel(level, {});
        awarded += awardPlayAchievement() ? '1' : '0';
        reload();   // the program starts again
        awarded += awardPlayAchievement() ? '1' : '0';
    }
    // Two digits belong to each level, before and after the restart. The third win fills the first
    // card, hence the 1 in fifth place, and the restart doesn't award it again.
    EXPECT_EQ(awarded, "00001000");
    EXPECT_EQ(hints().getCount() - before, 2);
    EXPECT_EQ(percentOf("ACH_STAMPS_1"), 100);
    // The fourth level is the first of three stamps on the next card.
    EXPECT_NEAR(percentOf("ACH_STAMPS_2"), 33.3f, 0.1f);
    EXPECT_EQ(getMysteryCard()->name, "DUCK_CROWN_NAME");
}

// Level makers may add strange ducks without adding a duck that comes home for them.
TEST_F(Achievements, NoStampCardFollowsTheLast) {
    // All types of level get a strange duck here, which gives more stamps than there are cards.
    Tessaro::DatabaseManager::runScript(kLevelDatabase, "UPDATE LevelInfo SET MysteryLevelID = ID || '_M'");
    EXPECT_TRUE(getMysteryCard());
    for (const LevelPlacementRecord& level : getLevelsOfLocation("location1"))
        winLevel(level.mysteryLevelID, {});
    EXPECT_FALSE(getMysteryCard());
}

TEST_F(Achievements, ThreeStampsBringTheDuckOfTheSeason) {
    // Ties the duck of the season with the ID 40 to an achievement, so that its stamps have
    // something to award.
    Tessaro::DatabaseManager::runScript(
        kGameDatabase,
        "INSERT INTO MyDuckiesInfo (MyDuckiesInfoID, AchievementID) VALUES (40, 'ACH_LONG_BATH')");
    std::string awarded;
    for (int stamp = 0; stamp < 3; ++stamp) {
        addSynergyDuckStamp(40);
        awarded += awardPlayAchievement() ? '1' : '0';
    }
    // The first two stamps award nothing; the third completes the set.
    EXPECT_EQ(awarded, "001");
    EXPECT_FALSE(awardPlayAchievement());
}

}
}
