// What the player has: levels, ducks, energy and power-ups.

#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "game/data/levels/LevelDescription.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/levels/LevelScore.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/data/progress/ProgressStore.h"
#include "game/data/rewards/EnergySystem.h"
#include "game/data/rewards/Inventory.h"
#include "game/data/rewards/PowerupTutorial.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/data/settings/Rating.h"
#include "host/Clock.h"
#include "tests/TestFolder.h"
#include "tests/TestListener.h"
#include "tests/TestTables.h"

#include <set>

namespace Fluvo {
namespace {

using namespace GameSettings;
using Tessaro::BroadcastManager;
using Tessaro::kGameMessages;

// A player without a progress file. The file in the new folder doesn't exist yet, so restore() has
// nothing to bring back and the defaults must do.
TEST(Player, StartsWithTheFirstLevelAndAFewHints) {
    TestFolder folder;
    TestTables tables;
    ProgressStore(folder.path + "/progress.db").restore();
    // These objects outlive a single test, so they have to forget what an earlier one left in
    // them.
    powerups().reset();
    hints().reset();
    EXPECT_TRUE(isLevelUnlocked("s_new_beginnings"));
    EXPECT_FALSE(isLevelUnlocked("s_side_trip"));
    EXPECT_TRUE(getRemovedEnergyScreenFlag());
    EXPECT_GT(hints().getCount(), 0);
    EXPECT_EQ(powerups().getCount(kDrop), 0);   // the player gets the first one later, as a gift
    // The result is the power-up to introduce, or -1 if this level introduces none.
    EXPECT_EQ(powerups().checkUnlocksForLevel("s_new_beginnings", kNormalLevel), -1);
    EXPECT_FALSE(powerups().isUnlocked(kDrop));
    EXPECT_EQ(energySystem().getEnergy(), energySystem().getMaxEnergy());
}

TEST(Player, FindsProgressAgainAfterARestart) {
    TestFolder folder;
    // The first round plays and saves, the second looks. Tables and store are made anew in each
    // round, so the file in the folder is all that connects them.
    for (int start = 0; start < 2; ++start) {
        TestTables tables;
        ProgressStore store(folder.path + "/progress.db");
        store.restore();
        if (start == 0) {
            TestListener ducks(Tessaro::kGateMessages, 1214);
            setLevelDucksCollected("s_new_beginnings", 1);
            // The result is the number of new ducks: from 1 to 3 makes 2. A smaller number than
            // before gives -1 and changes nothing, so the listener counts two messages for three
            // calls.
            EXPECT_EQ(setLevelDucksCollected("s_new_beginnings", 3), 2);
            EXPECT_EQ(setLevelDucksCollected("s_new_beginnings", 2), -1);
            EXPECT_EQ(ducks.count, 2);
            winLevel("s_new_beginnings", {});
            // Quotes and semicolons in a key or a text must come back unchanged and must not act
            // as SQL.
            setPlayerValue("O'Brien", 7, "; DROP TABLE Progress");
            // Writes the changes to the file. Without it, the second round would find a new
            // player.
            store.endFrame();
            continue;
        }
        EXPECT_TRUE(isLevelCompleted("s_new_beginnings"));
        EXPECT_TRUE(isLevelUnlocked("s_side_trip"));
        EXPECT_EQ(getLevelDucksCollected("s_new_beginnings"), 3);
        EXPECT_EQ(DataTableManager::getInstance()->getTotalDucksCollected(), 3);
        EXPECT_EQ(getPlayerValue("NumDucksCollected").asInt(), 3);
        EXPECT_EQ(getPlayerText("O'Brien"), "; DROP TABLE Progress");
        // Energy, place and hint are changed first, so that resetProgress() has something to undo.
        energySystem().spendEnergy(3);
        playerPlace().level = "s_side_trip";
        hints().markShown();
        resetProgress();
        // The same level as before is chosen again, because the hint was shown for that level and
        // would count as paid there.
        playerPlace().level = "s_side_trip";
        EXPECT_FALSE(hints().isShown()) << "the new player hasn't paid for it";
        EXPECT_TRUE(energySystem().isFull());
        EXPECT_FALSE(isLevelCompleted("s_new_beginnings"));
        EXPECT_TRUE(isLevelUnlocked("s_new_beginnings"));
        EXPECT_EQ(DataTableManager::getInstance()->getTotalDucksCollected(), 0);
    }
}

TEST(Player, AchievementsStayResetAfterARestart) {
    TestFolder folder;
    auto* achievements = Tessaro::AchievementManager::getInstancePtr();
    // Each step is a start of the program, and the percentage is read before the step acts: 0 at
    // first, 100 as earned in the step before, and 0 again after the reset. A reset that only
    // cleared the memory would show 100 in the last step.
    for (const char* step : {"earn", "reset", "look"}) {
        SCOPED_TRACE(step);
        TestTables tables;
        ProgressStore store(folder.path + "/progress.db");
        store.restore();
        // This comes after restore(), so that the achievements are loaded with the progress from
        // the file.
        achievements->loadAchievements(tables->achievements, tables->achievementProgress);
        const std::string id = achievements->getAchievementNameForLevel("location1", 1);
        ASSERT_FALSE(id.empty());
        EXPECT_EQ(achievements->getAchievement(id)->percentComplete, step == std::string("reset") ? 100 : 0);
        if (step == std::string("earn"))
            achievements->setPercentComplete(id, -1, false, 100);
        else if (step == std::string("reset"))
            achievements->resetAllAchievements();
        store.endFrame();
    }
}

TEST(Player, RowsComeAndGoByMessage) {
    TestTables tables;
    auto send = [](int id, Tessaro::PropertyList values = {}) {
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, id, values);
    };
    // A restored row names its table and its key in _tableName and _key; the remaining entries are
    // columns.
    send(Tessaro::kRowRestored, {{"_tableName", "LevelInfo"}, {"_key", "s_side_trip"}, {"Completed", "1"}});
    send(Tessaro::kRowRestored, {{"_tableName", "Settings"}, {"_key", "Age"}, {"Value", "5"}});
    EXPECT_TRUE(isLevelCompleted("s_side_trip"));
    EXPECT_EQ(tables->getCompletedLevelProgressRows().size(), 1u);
    // The player's row has the same key as the content's row in LevelInfo but must not replace it:
    // the order still comes from the content.
    EXPECT_EQ(tables->getLevelInfoRow("s_side_trip").getColumn("LevelOrder").asInt(), 2);
    EXPECT_EQ(getSettingValue("Age").asInt(), 5);
    EXPECT_EQ(loadAge(), -1);   // reads the content's table Settings, not the player's
    send(Tessaro::kDropPlayerRows);
    EXPECT_TRUE(tables->getCompletedLevelProgressRows().empty());
}

// With a wrong number in the file, the map would show that many ducks flying to the counter.
TEST(Player, HasAPossibleNumberOfDucksWhateverAFileSays) {
    TestTables tables;
    // The smallest and the largest int, a number too long for an int, a text that converts to no
    // number, other letters and nothing at all.
    for (const char* ducks : {"-2147483648", "2147483647", "99999999999999999999", "nan", "a", ""}) {
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Tessaro::kRowRestored,
                                                      {{"_tableName", "LevelInfo"},
                                                       {"_key", "s_side_trip"},
                                                       {"DucksCollected", ducks},
                                                       {"DucksAnimated", "-2147483648"}});
        const LevelProgress progress = getLevelProgress("s_side_trip");
        EXPECT_GE(progress.ducks, 0) << ducks;
        EXPECT_LE(progress.ducks, 10) << ducks;
        // Ducks that were animated can't be fewer than none, or the difference to the collected
        // ones would become huge.
        EXPECT_EQ(progress.ducksAnimated, 0) << ducks;
    }
}

TEST(Player, KeepsHintsThatADamagedFileExaggerates) {
    TestTables tables;
    BroadcastManager::getInstancePtr()->messageTx(
        kGameMessages, Tessaro::kRowRestored,
        {{"_tableName", "HintInfo"}, {"_key", "VISUAL_HINTS_NAME"}, {"Count", "2147483647"}});
    hints().reset();
    // Adding 2 to the largest int would overflow. The count has to be limited before that, but not
    // thrown away: more than the 2 new hints must remain.
    hints().addCount(2);
    EXPECT_GT(hints().getCount(), 2);
}

TEST(Player, IsAskedAgainWhenAnOldDatabaseLacksTheQuestion) {
    TestTables tables;
    Tessaro::DatabaseManager::executeQuery(kGameDatabase, "DELETE FROM Settings WHERE Name = 'Age'");
    // A missing row gives no usable age, which is 0 or less.
    EXPECT_LE(loadAge(), 0);
    // The limit lies between 12 and 13: at 12 the question counts as seen, at 13 it is still open.
    setAge(12);
    EXPECT_TRUE(hasSeenTrackingPermission());   // children aren't asked
    setAge(13);
    EXPECT_FALSE(hasSeenTrackingPermission());
    EXPECT_TRUE(isAgeOver12());
}

TEST(Player, FurthestLevelNeverGoesBackAndIgnoresChallenges) {
    TestTables tables;
    // Two levels in later places. As text, location10 would sort before location2, so the numbers
    // of the places must be compared.
    Tessaro::DatabaseManager::executeQuery(
        kLevelDatabase, "INSERT INTO LevelInfo (ID, Location, LevelType, LevelOrder) VALUES"
                        " ('two', 'location2', 'normal', 1), ('ten', 'location10', 'normal', 1)");
    winLevel("s_between_stones_C_zeroduck", {});
    EXPECT_EQ(getPlayerText("HighestLevelID"), "");
    // The sequence ends with an earlier level: after "ten" has been won, winning "two" again must
    // not move the player back.
    for (const char* level : {"s_side_trip", "two", "s_duck_rush", "ten", "two"})
        winLevel(level, {});
    EXPECT_EQ(getPlayerText("HighestLevelID"), "ten");
}

TEST(Player, BestTimesAndScores) {
    TestTables tables;
    // The best time goes from 50 to 40; the 70 in between is worse. The 0 stands for no time and
    // must not count as a record.
    for (int seconds : {50, 70, 40, 0})
        winLevel("s_side_trip", {.seconds = seconds});
    EXPECT_EQ(getLevelProgress("s_side_trip").bestSeconds, 40);
    LevelScore score = computeLevelScore(10, 4, 3, 2);
    // The 10 exceeds the 4, and the points for time stop at 0 instead of becoming negative.
    EXPECT_EQ(score.time, 0);
    EXPECT_EQ(score.total, 1540);
    EXPECT_EQ(computeLevelScore(4, 10, 0, 0).total, 120);
}

TEST(Levels, AreNumberedOverAllLocations) {
    TestTables tables;
    // The level x has order 5 in the second place and names an expert and a mystery version, which
    // have no rows of their own.
    Tessaro::DatabaseManager::executeQuery(
        kLevelDatabase,
        "INSERT INTO LevelInfo (ID, Location, LevelType, LevelOrder, ExpertModeLevelID, MysteryLevelID)"
        " VALUES ('x', 'location2', 'normal', 5, 'x_expert', 'x_mystery')");
    EXPECT_EQ(getGlobalLevelNumber("s_side_trip"), 2);
    // The levels of location1 come first; challenges aren't counted.
    std::vector<LevelPlacementRecord> garden = getLevelsOfLocation("location1");
    std::erase_if(garden, [](const auto& level) { return level.levelType == kChallengeLevel; });
    // The versions share the number of their level. If location1 had 20 levels without its
    // challenges, x and both versions would have the number 25.
    for (const char* level : {"x", "x_expert", "x_mystery"})
        EXPECT_EQ(getGlobalLevelNumber(level), int(garden.size()) + 5) << level;
    // An ID that no row has gives -1. This one would also delete the table if it were put into the
    // SQL text.
    EXPECT_EQ(getGlobalLevelNumber("'; DROP TABLE LevelInfo; --"), -1);
    EXPECT_EQ(getChallengeLevel("s_keep_apart"), "s_keep_apart_C_zeroduck");
    EXPECT_EQ(getNextLevel("s_keep_apart"), "s_moss_grows_fat");
    // The last level of a place has no next one, although location2 now contains x.
    EXPECT_EQ(getNextLevel(garden.back().id), "");
}

TEST(Levels, CountTheirDucksAndThoseOfTheirDaresForTheirGate) {
    TestTables tables;
    // The test compares the whole map, so the levels of the game must go first.
    Tessaro::DatabaseManager::executeQuery(kLevelDatabase, "DELETE FROM LevelInfo");
    Tessaro::DatabaseManager::executeQuery(
        kLevelDatabase, "INSERT INTO LevelInfo (ID, Location, LevelOrder, DucksPossible, GateID) VALUES"
                        " ('first', 'location1', 1, 3, 0), ('dare', 'location1', 1, 2, NULL),"
                        " ('second', 'location1', 2, 3, 1), ('far', 'location2', 1, 5, -1)");
    // The level "dare" has no gate itself and follows "first", which has the same place and order:
    // 3 + 2 = 5 at gate 0. The level "second" gives 3 at gate 1. The -1 of "far" is counted under
    // 2, the number after the highest gate here.
    EXPECT_EQ(getDucksPossibleByGate(), (std::map<int, int>{{0, 5}, {1, 3}, {2, 5}}));
}

TEST(Levels, HideLostThingsInLaterLevelsOnly) {
    EXPECT_FALSE(hasLostThings("location1", 12));
    // Level 5 is the last one without lost things in location2, level 6 the first one with them.
    // In location1 even a late level has none.
    EXPECT_FALSE(hasLostThings("location2", 5));
    EXPECT_TRUE(hasLostThings("location2", 6));
    EXPECT_TRUE(hasLostThings("location10", 1));
}

TEST(Levels, HaveTitlesAndBelongToAllFriends) {
    TestTables tables;
    Tessaro::TextManager::readScript(
        *Tessaro::FileHelper::readFile(SOURCE_FOLDER "/content/Fluvo/Script/WC.txt"));
    std::set<Character> friends;
    for (const LevelPlacementRecord& level : getLevelsOfLocation("location1")) {
        EXPECT_TRUE(Tessaro::TextManager::hasString(level.levelName)) << level.id;
        // A level may do without a description, but a key that is given must have a text.
        EXPECT_TRUE(level.description.empty() || Tessaro::TextManager::hasString(level.description))
            << level.id;
        friends.insert(level.character);
    }
    // A set holds each character once, so its size reaches the total only if every character has a
    // level in the first place.
    EXPECT_EQ(friends.size(), std::size_t(kCharacterCount));
    Tessaro::TextManager::clearAllTexts();
}

// Each version of a level has its own files and its own progress.
TEST(Levels, AreDescribedInTheirVersion) {
    TestTables tables;
    Tessaro::DatabaseManager::executeQuery(
        kLevelDatabase,
        "UPDATE LevelInfo SET ExpertModeLevelID = 'e_keep_apart', MysteryLevelID = 'm_keep_apart'"
        " WHERE ID = 's_keep_apart'");
    const TestFolder files;
    // Only the mystery version has a file of things in this folder. Its path is therefore expected
    // below, while other levels that don't bring a draft have an empty one.
    files.write("Fluvo/Levels/06_keep_apart_Myst.xml", "<Level/>");
    Tessaro::FileManager::getInstancePtr()->addFileSystemRoot(files.path, 95);
    // A choice and what must become of it. The hints are given without folder and ending: "x"
    // stands for /Fluvo/Levels/x_hints.xml, which follows from the draft's soil x.png.
    const struct {
        LevelChoice choice;
        const char *id, *kind, *things, *hints;
        int mastery;
    } cases[] = {
        {{.id = "s_keep_apart"}, "s_keep_apart", "gubbo", "", "06_keep_apart", 0},
        {{.id = "s_keep_apart_C_zeroduck"},
         "s_keep_apart_C_zeroduck",
         "zeroduck",
         "",
         "s_keep_apart_C_zeroduck",
         6},
        {{.id = "s_keep_apart", .version = LevelVersion::Expert},
         "e_keep_apart",
         "gubbo",
         "",
         "06_keep_apart_Night",
         0},
        {{.id = "s_keep_apart", .version = LevelVersion::Mystery},
         "m_keep_apart",
         "mysterty_duck",
         "/Fluvo/Levels/06_keep_apart_Myst.xml",
         "06_keep_apart_Myst",
         1},
        {{.id = "s_keep_apart",
          .from = LevelOrigin::Editor,
          .draft = LevelDraft{.soil = "/Fluvo/Levels/06_keep_apart.png", .things = "/tried.xml"}},
         "s_keep_apart",
         "gubbo",
         "/tried.xml",
         "06_keep_apart",
         0},
        {{.id = "new", .draft = LevelDraft{.soil = "/Fluvo/Levels/x.png", .type = kDuckRush}},
         "new",
         "duckrush",
         "",
         "x",
         0},
    };
    for (const auto& expected : cases) {
        Tessaro::PropertyList push;
        expected.choice.writeTo(push);
        // The choice goes through a PropertyList and back before it is described, as when it is
        // sent in a message. A field that is lost on the way shows up as a wrong description.
        const LevelDescription level = LevelDescription::of(LevelChoice::of(push));
        EXPECT_EQ(level.id, expected.id);
        EXPECT_EQ(level.kind(), expected.kind) << level.id;
        EXPECT_EQ(level.things, expected.things) << level.id;
        EXPECT_EQ(level.hints(), "/Fluvo/Levels/" + std::string(expected.hints) + "_hints.xml") << level.id;
        EXPECT_EQ(level.mastery(), expected.mastery) << level.id;
        // The versions and the challenge keep the number of their level. The level "new" exists
        // only as a draft, without a row, and has none.
        EXPECT_EQ(level.number, level.id == "new" ? -1 : 6) << level.id;
    }
}

TEST(Levels, MayHaveColumnsThatTheTableLacks) {
    TestTables tables;
    EXPECT_EQ(tables->getHighestUnlockedLevelNumber(), 0);
    // A level may bring columns that LevelInfo doesn't have, even with names that aren't valid in
    // SQL. It must still be added and found.
    tables->addLevelRow({{"ID", "x"}, {"Location", "location1"}, {"LevelOrder", "13"}, {"Sparkle; --", "1"}});
    EXPECT_TRUE(levelExists("x"));
    unlockLevel("s_side_trip");
    EXPECT_EQ(tables->getHighestUnlockedLevelNumber(), 2);
    // The highest number counts, not the number of unlocked levels: two are unlocked here, and the
    // result is 13.
    unlockLevel("x");
    EXPECT_EQ(tables->getHighestUnlockedLevelNumber(), 13);
}

// The clock stands still, one unit of energy takes 300 seconds to come back and the maximum is 5,
// so the results can be calculated exactly.
struct Energy : testing::Test {
    Energy() {
        Host::Clock::stop(kNow);
        set("RechargeRate", 300);
        set("MaxEnergy", 5);
    }
    void set(const char* name, int value) {
        tables->energySettings.getRow(name).getColumn("Value") = std::to_string(value);
    }
    // Starts from a fresh system, so that nothing of an earlier case remains. The start of the
    // timer is written last, to make sure that the given value is the one in force.
    static void put(float energy, int timerStart) {
        energySystem() = {};
        energySystem().setEnergy(energy);
        setPlayerValue("NextHeartDueToTimerStartTime", timerStart);
    }
    static int timerStart() { return getPlayerValue("NextHeartDueToTimerStartTime").asInt(); }

    static constexpr int kNow = 1800000000;
    TestTables tables;
};

TEST_F(Energy, ComesBackWithTime) {
    // 650 seconds are two full units of 300 and a rest of 50. From 3 the energy reaches 5; from 4
    // it would be 6 and stops at the maximum. In both cases the timer moves on by 600 seconds
    // only, so the rest isn't lost.
    for (float energy : {3.0f, 4.0f}) {
        put(energy, kNow - 650);

        EXPECT_EQ(energySystem().getEnergy(), 5);
        EXPECT_EQ(timerStart(), kNow - 50);
    }
    put(3, kNow - 10);
    // 10 of the 300 seconds have passed, which leaves 290.
    EXPECT_EQ(energySystem().getTimeRemainingText(), "04:50");
    set("RechargeRate", 7200);
    // The rate is kept between 300 and 3600 seconds: 7200 becomes 3600, and 100 below becomes 300.
    EXPECT_EQ(energySystem().getRechargeRate(), 3600);
    put(3, kNow);
    EXPECT_EQ(energySystem().getTimeRemainingText(), "60:00");
    set("RechargeRate", 100);
    EXPECT_EQ(energySystem().getRechargeRate(), 300);
    put(3, -1);   // -1 switches recharging off

    EXPECT_EQ(energySystem().getEnergy(), 3);
}

// All energy is spent, and then its amount isn't read for 700 seconds.
TEST_F(Energy, ComesBackWhileNothingAsksForIt) {
    put(5, 0);
    // The energy was full before, so the timer has to start with the first unit spent, not at the
    // stored 0.
    for (int level = 0; level < 5; ++level)
        EXPECT_TRUE(energySystem().spendEnergy(1));
    Host::Clock::advance(700);
    // The question itself must add what has come back, as nothing else has read the energy since.
    // 700 seconds give two units, and 100 seconds of the third have passed, so 200 are left, shown
    // as 03:20.
    EXPECT_TRUE(energySystem().hasEnoughEnergy(2));
    EXPECT_EQ(energySystem().getEnergy(), 2);
    EXPECT_EQ(energySystem().getTimeRemainingText(), "03:20");
}

TEST_F(Energy, ImpossibleValuesDoNoHarm) {
    // Numbers at both ends of 64 bits, one far beyond them, and no number at all.
    for (const char* mad : {"9223372036854775807", "-9223372036854775808", "nan", "1e99"}) {
        put(3, kNow);
        // These write to the stored values directly, past the limits that setEnergy() may apply.
        setPlayerValue("NextHeartDueToTimerStartTime", mad);
        setPlayerValue("HeartCount", mad);
        // A comparison with nan is false, so this line also fails if nan comes through.
        EXPECT_GE(energySystem().getEnergy(), 0);
        energySystem().spendEnergy(1);
        EXPECT_LE(energySystem().getEnergy(), 1e6f);
        // Minutes and seconds with two digits each and a colon; a longer text would mean that an
        // impossible time got through.
        EXPECT_EQ(energySystem().getTimeRemainingText().size(), 5u) << mad;
    }
}

TEST_F(Energy, StaysBetweenNothingAndItsMaximum) {
    put(3, kNow);
    // Spending 10 with 3 left is accepted and takes what is there. After that nothing is left, and
    // even a spend of 0 is refused.
    EXPECT_TRUE(energySystem().spendEnergy(10));
    EXPECT_FALSE(energySystem().spendEnergy(0));
    EXPECT_EQ(energySystem().getEnergy(), 0);
    put(12, kNow);
    EXPECT_EQ(energySystem().getEnergy(), 5);
    put(12, kNow);
    EXPECT_TRUE(energySystem().addEnergy(0));
    EXPECT_TRUE(energySystem().isFull());
    setPlayerValue("MaxEnergy", 5);
    energySystem().addMaxEnergyBonus(2);
    // The stored value and the maximum in force are two different numbers: after the bonus the row
    // says 9, but getMaxEnergy() gives 7. Ask the system, not the row.
    EXPECT_EQ(getPlayerValue("MaxEnergy").asFloat(), 9);
    EXPECT_EQ(energySystem().getMaxEnergy(), 7);
}

TEST_F(Energy, IsOnlyNeededForWhatHasAPrice) {
    const LevelChoice level = {.id = "s_side_trip"};
    set("PlayCost", 1);
    put(0, kNow);
    // Only the price of a further try changes. At 0 it can be paid without energy, at 1 it can't,
    // and the first try costs 1 in both rounds.
    for (int price : {0, 1}) {
        set("RetryCost", price);
        EXPECT_EQ(canPay(level, Try::Further), price == 0);
        EXPECT_FALSE(canPay(level, Try::First));
    }
    // A level that was a gift needs no energy, not even for the first try.
    EXPECT_TRUE(canPay({.id = "s_ten_in_a_row", .from = LevelOrigin::Gift}, Try::First));
}

TEST_F(Energy, AClockSetBackDoesNoHarm) {
    // The timer starts in the future, so the time that has passed is negative. So far ahead, the
    // energy is simply filled up.
    put(2, kNow + 100000);
    EXPECT_EQ(energySystem().getTimeRemainingText(), "05:00");
    EXPECT_TRUE(energySystem().isFull());
    // With a smaller distance the energy stays as it is, and the wait is never shown as longer
    // than one full unit.
    put(2, kNow + 40000);

    EXPECT_EQ(energySystem().getEnergy(), 2);
    EXPECT_EQ(energySystem().getTimeRemainingText(), "05:00");
}

struct Powerups : testing::Test {
    // The three power-ups are unlocked from the levels 3, 5 and 7 on.
    Powerups() {
        Tessaro::DatabaseManager::runScript(
            kGameDatabase, "UPDATE HintPowerupInfo SET Value = 3 WHERE Variable = 'VaccumUnlockFromLevel';"
                           "UPDATE HintPowerupInfo SET Value = 5 WHERE Variable = 'DropUnlockFromLevel';"
                           "UPDATE HintPowerupInfo SET Value = 7 WHERE Variable = 'AbsorberUnlockFromLevel'");
        // Comes after the script, so that the shared object starts from the changed levels and
        // without the power-ups of an earlier test.
        powerups().reset();
    }
    static int check(const char* level, LevelType type = kNormalLevel) {
        return powerups().checkUnlocksForLevel(level, type);
    }
    TestTables tables;
};

TEST_F(Powerups, AreIntroducedOnceAtTheirLevel) {
    // A challenge introduces nothing, even at a level whose normal version does.
    EXPECT_EQ(check("s_between_stones", kChallengeLevel), -1);
    EXPECT_FALSE(powerups().isUnlocked(kMagnet));
    EXPECT_EQ(check("s_between_stones"), kMagnet);
    powerups().addCount(kDrop, 2);
    EXPECT_EQ(check("s_two_springs"), -1);   // owned early, introduced later
    // Owning a power-up unlocks it, but its introduction is still to come and happens at its own
    // level below.
    EXPECT_TRUE(powerups().isUnlocked(kDrop));
    powerups().reset();   // the program starts again
    EXPECT_EQ(check("s_turn_the_wheel"), kDrop);
    EXPECT_EQ(check("s_turn_the_wheel"), -1);
    powerups().reset();
    // Both the unlocking and the introduction are kept in the tables, so reset() doesn't undo
    // them.
    EXPECT_TRUE(powerups().isUnlocked(kDrop));
    EXPECT_EQ(check("s_moss_grows_fat"), kAdapter);
}

TEST_F(Powerups, AreOfferedOnlyWhenOneCanBeTaken) {
    powerups().addCount(kMagnet, 2);   // from a gate
    // In a normal level it is enough to own one. In a challenge the power-up must also be
    // unlocked.
    EXPECT_TRUE(powerups().hasAny("s_side_trip", kNormalLevel));
    EXPECT_FALSE(powerups().hasAny("s_side_trip_C_melody", kChallengeLevel)) << "there they stay locked";
    // Level 2 introduces nothing, but the check unlocks what the player already owns.
    check("s_side_trip");
    EXPECT_TRUE(powerups().hasAny("s_side_trip_C_melody", kChallengeLevel));
}

// A player who leaves the garden early still gets the first power-up of each kind.
TEST_F(Powerups, WaitAsGiftsInLaterPlaces) {
    EXPECT_FALSE(powerups().hasAny("s_new_beginnings", kNormalLevel));
    EXPECT_TRUE(powerups().hasAny("s_cold_nose", kNormalLevel));
    // Nothing is introduced when the player enters; the three wait as gifts until each is shown.
    EXPECT_EQ(check("s_cold_nose"), -1);
    for (const int powerup : {kMagnet, kDrop, kAdapter}) {
        EXPECT_TRUE(powerups().hasGift(powerup));
        // Showing the power-up hands over the gift, so the count goes from 0 to 1 and the gift is
        // gone.
        powerupTutorial().showPowerup(powerup);
        EXPECT_FALSE(powerups().hasGift(powerup));
        EXPECT_EQ(powerups().getCount(powerup), 1);
    }
}

TEST_F(Powerups, CountsAreNeverNegative) {
    int before = -1, after = -1;
    // Using one when there is none must leave the count at 0; at -1, the one added next would
    // disappear.
    powerups().useOne(kMagnet);
    EXPECT_EQ(powerups().getCount(kMagnet), 0);
    powerups().addCount(kMagnet, 1);
    EXPECT_TRUE(powerups().takeCountChange(kMagnet, before, after));
    // Both numbers in one check: 0 before and 1 after make 0 * 10 + 1.
    EXPECT_EQ(before * 10 + after, 1);
    // Taking the change also clears it, so the same change isn't reported twice.
    EXPECT_FALSE(powerups().takeCountChange(kMagnet, before, after));
    EXPECT_EQ(tables->getPowerupRow("VACUUM_POWERUP_NAME").getColumn("Count").asInt(), 1);
}

TEST(Player, IsAskedForARatingOncePerLocationUntilTheyAnswer) {
    const TestTables tables;
    // The age is put back at the end, together with the rating page, so that later tests don't
    // depend on this one.
    const int age = loadAge();
    setAge(30);
    setRatingPage(true);
    // Wins each level of a place and then asks. The question is due when a place is finished, not
    // after single levels.
    const auto isAskedAfter = [](const char* place) {
        for (const LevelPlacementRecord& level : getLevelsOfLocation(place))
            winLevel(level.id, {});
        return isRatingDue();
    };
    EXPECT_FALSE(isRatingDue());
    EXPECT_TRUE(isAskedAfter("location1"));
    markRatingAsked();
    // Once asked, the player is left alone until the next place is finished.
    EXPECT_FALSE(isRatingDue());
    EXPECT_TRUE(isAskedAfter("location2"));
    markRatingAnswered();
    // After an answer, finishing another place no longer brings the question back.
    EXPECT_FALSE(isAskedAfter("location3"));
    setRatingPage(false);
    setAge(age);
}

}
}
