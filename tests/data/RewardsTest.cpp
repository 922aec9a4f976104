// Achievements, gates and their rewards.

#include "game/data/rewards/Rewards.h"
#include "engine/data/AchievementManager.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/Gates.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/data/rewards/EnergySystem.h"
#include "game/data/rewards/Inventory.h"
#include "game/data/settings/PlayerSettings.h"
#include "tests/TestListener.h"
#include "tests/TestTables.h"

namespace Fluvo {
namespace {

using Tessaro::AchievementManager;
using Tessaro::BroadcastManager;
using Tessaro::DatabaseManager::runScript;
using namespace GameSettings;

// Writes down what the game is told, as text that a test can compare in one go. An event becomes
// name:type*message and a space, such as "game_action:energy*5 ".
struct RecordingGame : FluvoGame {
    void logEvent(const std::string& name, const Tessaro::PropertyList& properties) override {
        events += name + ":" + properties.getString("type") + "*" + properties.getString("message") + " ";
    }
    void reportAchievement(const Tessaro::PropertyList& progress) override {
        achievements += progress.getString("ach_identifier") + " ";
    }
    std::string events, achievements;
};

// Gives each test its own tables and game. The powerups, hints and energy outlive a test, so they
// are emptied here. The members are built before the constructor's body runs, so the tables are
// already there when that happens.
struct Rewards : testing::Test {
    Rewards() {
        powerups().reset();
        hints().reset();
        energySystem() = {};
    }
    // The next test must build its gates from its own tables. This body runs before the members
    // are destroyed, so the tables still exist while the gates go away.
    ~Rewards() override { GateManager::destroyInstance(); }

    TestTables tables;
    RecordingGame game;
};

TEST_F(Rewards, AGateOpensOnceForEnoughDucks) {
    TestListener opened(Tessaro::kGateMessages, 1216);
    Gate* gate = GateManager::getInstancePtr()->getGate(1);
    EXPECT_EQ(gate->getRequiredDucks(), 10);   // of 30 ducks
    // 2 + 2 + 3 + 2 = 9 ducks, one less than the gate needs.
    setLevelDucksCollected("s_new_beginnings", 2);
    setLevelDucksCollected("s_side_trip", 2);
    setLevelDucksCollected("s_between_stones", 3);
    setLevelDucksCollected("s_two_springs", 2);
    EXPECT_FALSE(gate->isOpen());
    EXPECT_EQ(gate->getDucksMissing(), 1);
    EXPECT_EQ(GateManager::getInstancePtr()->getFirstClosedGate(), gate);
    // The first of these calls reaches the 10 ducks and the second goes beyond them, yet the
    // opening is announced once.
    setLevelDucksCollected("s_side_trip", 3);
    setLevelDucksCollected("s_new_beginnings", 3);
    EXPECT_TRUE(gate->isOpen());
    EXPECT_EQ(opened.count, 1);
    EXPECT_EQ(opened.last.getInt("gateID"), 1);
    // The gates are read again, and still the opening isn't announced a second time. From here on
    // the gate is fetched anew after each reload() instead of using the old pointer.
    GateManager::getInstancePtr()->reload();
    BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGateMessages, 1214);
    EXPECT_EQ(opened.count, 1);

    // Now the gate costs far more than the player has, so its state can't come from counting ducks
    // again.
    runScript(kLevelDatabase, "UPDATE LevelInfo SET DucksPossible = 100");
    GateManager::getInstancePtr()->reload();
    EXPECT_GT(GateManager::getInstancePtr()->getGate(1)->getDucksMissing(), 0);
    EXPECT_TRUE(GateManager::getInstancePtr()->getGate(1)->isOpen()) << "once open it stays open";
}

TEST_F(Rewards, AConstructionGateWaitsForAVideo) {
    // Gates 1 and 2 stay, so the construction gate has closed gates before it.
    runScript(kGameDatabase, "DELETE FROM GateInfo WHERE ID > 2;"
                             "INSERT INTO GateInfo (ID, IsMiniGate, Location, LevelOrder, IsConstructionGate)"
                             " VALUES (3, 0, 'location1', 1, 1)");
    TestListener opened(Tessaro::kGateMessages, 1216);
    Gate* gate = GateManager::getInstancePtr()->findGateByLocation("location1");
    ASSERT_EQ(gate->getGateId(), 3);
    EXPECT_FALSE(gate->isReached());   // the gate before it is closed
    // These ducks are enough for the ordinary gates. The construction gate becomes reached by
    // that, but ducks alone don't open it.
    for (const LevelPlacementRecord& level : getLevelsOfLocation("location1"))
        setLevelDucksCollected(level.id, 10);
    EXPECT_TRUE(gate->isReached());
    EXPECT_FALSE(gate->isOpen());
    gate->addVideoAdUnlock(1800000000);
    EXPECT_EQ(gate->getLastVideoAdTime(), 1800000000);
    gate->markUnlocked();
    EXPECT_TRUE(gate->isOpen());
    EXPECT_EQ(opened.count, 3);   // the other gates opened because there are enough ducks
}

TEST_F(Rewards, GatesFollowEachOtherByNumber) {
    // The rows are out of order on purpose. Gate 10 must follow 9, and 9 must follow 3, whatever
    // the order of the rows. Sorted as text, 10 would come first.
    runScript(kGameDatabase,
              "DELETE FROM GateInfo;"
              "INSERT INTO GateInfo (ID, Location, LevelOrder, IsConstructionGate)"
              " VALUES (10, 'location4', 1, 1), (3, 'location2', 1, 1), (9, 'location3', 1, 1)");
    GateManager* gates = GateManager::getInstancePtr();
    EXPECT_FALSE(gates->getGate(10)->isReached());
    gates->getGate(9)->markUnlocked();
    EXPECT_TRUE(gates->getGate(10)->isReached());
    // Gate 9 was unlocked directly while gate 3 is still closed. So being open doesn't make a gate
    // reached: that depends on the one before it.
    EXPECT_FALSE(gates->getGate(9)->isReached());
}

TEST_F(Rewards, ATicketForAGateIsKnownButOpensNothing) {
    runScript(kGameDatabase, "UPDATE GateInfo SET LevelOrder = 8");
    Gate* gate = GateManager::getInstancePtr()->getGate(1);
    EXPECT_EQ(gate->getLevelOrder(), 8);
    // A restored row brings its values as text, so the gate's number arrives as "1" and must still
    // find gate 1.
    BroadcastManager::getInstancePtr()->messageTx(
        Tessaro::kGameMessages, Tessaro::kRowRestored,
        {{"_tableName", "GateTickets"}, {"_key", "1-0"}, {"GateID", "1"}, {"SenderFacebookID", "ada"}});
    EXPECT_EQ(gate->getTicketSenders(), std::vector<std::string>{"ada"});
    // This message names a sender but no gate, and bob isn't added.
    BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGateMessages, 1215, {{"senderID", "bob"}});
    EXPECT_EQ(gate->getTicketSenders().size(), 1u);
    EXPECT_FALSE(gate->isOpen());
    GateManager::getInstancePtr()->reload();
    // The gates keep what they read, so a change in the table shows after the next reload().
    runScript(kGameDatabase, "UPDATE GateInfo SET LevelOrder = 9");
    GateManager::getInstancePtr()->reload();
    EXPECT_EQ(GateManager::getInstancePtr()->getGate(1)->getLevelOrder(), 9);
}

TEST_F(Rewards, PricesRoundToFives) {
    // The prices fit 35 percent of the ducks, rounded to a multiple of five: 57 ducks give 19.95
    // and so 20, while 7 give 2.45 and so 0. For 50 ducks, 17.5 lies in the middle and becomes 15.
    const int prices[][2] = {{0, 0}, {7, 0}, {10, 5}, {50, 15}, {57, 20}, {100, 35}, {1000, 350}};
    for (auto [ducks, price] : prices) {
        // All other levels are set to 0 first, so the ducks that count for the gate are exactly
        // the number under test.
        runScript(kLevelDatabase,
                  "UPDATE LevelInfo SET DucksPossible = 0; UPDATE LevelInfo SET DucksPossible = " +
                      std::to_string(ducks) + " WHERE ID = 's_side_trip'");
        GateManager::getInstancePtr()->reload();
        EXPECT_EQ(GateManager::getInstancePtr()->getGate(1)->getRequiredDucks(), price) << ducks;
    }
}

// A player who wins every challenge at once opens gates long before the water reaches them.
TEST_F(Rewards, NoGateGivesAPowerupBeforeTheLevelThatExplainsIt) {
    const std::vector<LevelPlacementRecord> levels = getLevelsOfLocation("location1");
    // Stops at the first number without a gate, so the gates must be numbered from 1 without gaps
    // to be checked.
    for (int id = 1; const Gate* gate = GateManager::getInstancePtr()->getGate(id); ++id) {
        int next = 1;   // the level that the player hasn't played yet when the gate opens
        // Plays the levels in order and takes all their ducks until the gate can be paid. If a
        // gate costs 10 and each level has 3 ducks, four levels give 12 and next ends at 5. Levels
        // with the same order count together, and the second condition ends the loop if the ducks
        // never suffice.
        for (int ducks = 0; ducks < gate->getRequiredDucks() && next <= int(levels.size()); ++next)
            for (const LevelPlacementRecord& level : levels)
                ducks += level.levelOrder == next ? level.ducksPossible : 0;
        for (const auto& [powerup, column] :
             {std::pair{kMagnet, "Vaccum"}, {kDrop, "Prefill"}, {kAdapter, "Adapter"}})
            if (gate->getReward().getColumn(column).asInt() > 0) {
                // Equality is fine: then the very next level explains the powerup.
                EXPECT_LE(powerups().getUnlockLevel(powerup), next) << column << " from gate " << id;
            }
    }
}

TEST_F(Rewards, AGateGivesItsRewardOnce) {
    // The -1 must count as no gift, just like the zeros: the description below lists energy and
    // the adapter alone.
    runScript(
        kGameDatabase,
        "UPDATE UnlockRewardInfo SET Energy = 5, VisualHint = 0, Vaccum = -1, Prefill = 0, Adapter = 1");
    setPlayerValue("NextHeartDueToTimerStartTime", -1);   // no recharging, so energy comes only from the gate
    Gate* gate = GateManager::getInstancePtr()->getGate(1);
    EXPECT_FALSE(gate->isShown());
    EXPECT_EQ(gate->describeReward(), "wallet:5,adapter:1");
    gate->grantRewardAndMarkShown();
    EXPECT_TRUE(gate->isShown());
    EXPECT_EQ(energySystem().getEnergy(), 5);
    EXPECT_EQ(powerups().getCount(kAdapter), 1);
    EXPECT_EQ(game.events, "game_action:energy*5 game_action:adapter*1 ");
    // The gate offers 5 energy, but only 2 fit. At full energy the wallet disappears from the
    // description instead of showing 0.
    energySystem().setEnergy(energySystem().getMaxEnergy() - 2);
    EXPECT_EQ(gate->describeReward(), "wallet:2,adapter:1") << "there is no room for more energy";
    energySystem().setEnergy(energySystem().getMaxEnergy());
    EXPECT_EQ(gate->describeReward(), "adapter:1");
    EXPECT_EQ(listGifts("wallet:2,text:1,adapter:1").size(), 2U) << "text hints are free";
}

TEST_F(Rewards, ContentsAreGivenByName) {
    // Only two parts of this text give something. The empty part is skipped, Adapter fails because
    // capitals matter, and neither onedrop nor the unknown name gives a powerup.
    grantRewardContents("visual:2,,magnet:1,Adapter:9,onedrop,unknown:3", true);
    EXPECT_EQ(hints().getCount(), 2);
    EXPECT_EQ(powerups().getCount(kMagnet), 1);
    EXPECT_EQ(powerups().getCount(kDrop) + powerups().getCount(kAdapter), 0);
    energySystem().spendEnergy(10);
    // Without a number the wallet gives nothing. With wallet:1 the energy goes from 0 to full, not
    // up by one.
    grantRewardContents("wallet", true);
    EXPECT_EQ(energySystem().getEnergy(), 0);
    grantRewardContents("wallet:1", true);
    EXPECT_TRUE(energySystem().isFull());
}

TEST_F(Rewards, APackOffersItsLevelFirst) {
    // Burstly_RewardID starts at 1 but processRewardPack() counts from 0, so the pack with ID 2 is
    // number 1 below.
    runScript(kGameDatabase,
              "UPDATE BurstlyCurrencyInfo SET Burstly_LevelID = 's_duck_rush' WHERE Burstly_RewardID = 2;"
              "UPDATE BurstlyCurrencyInfo SET Burstly_LevelID = 'gone' WHERE Burstly_RewardID = 3");
    TestListener offered(Tessaro::kGameMessages, Messages::kLevelOffered);
    TestListener granted(Tessaro::kGameMessages, Messages::kPackGranted);
    EXPECT_TRUE(processRewardPack(0, false));
    EXPECT_EQ(hints().getCount(), 1);
    EXPECT_EQ(granted.last.getString("currency"), "currencypack1");
    EXPECT_TRUE(hasRewardPackLevel(1));
    // With false, a pack that has a level only offers the level and keeps its magnet back. With
    // true, it hands over the contents.
    EXPECT_TRUE(processRewardPack(1, false));
    EXPECT_EQ(offered.last.getString("level"), "s_duck_rush");
    EXPECT_EQ(powerups().getCount(kMagnet), 0);
    EXPECT_TRUE(processRewardPack(1, true));
    EXPECT_EQ(powerups().getCount(kMagnet), 1);
    // The level of this pack doesn't exist, so there is nothing to offer, and the pack isn't
    // granted either.
    EXPECT_FALSE(hasRewardPackLevel(2));
    EXPECT_FALSE(processRewardPack(2, false));
    // One offer and one grant make 1 * 10 + 1. The second pack gave its magnet without another
    // kPackGranted.
    EXPECT_EQ(offered.count * 10 + granted.count, 11);
    // The fixture doesn't reset the player's place, so it is done here for the tests that follow.
    playerPlace() = {};
}

TEST_F(Rewards, AchievementsAreSavedReportedAndShown) {
    // The second achievement is inserted before the first, so the lookup below shows that
    // SortingGroup decides and not the order of the rows.
    runScript(
        kGameDatabase,
        "DELETE FROM Achievements;"
        "INSERT INTO Achievements (ID, SortingGroup, Hidden, GameCenterVisible, AchievementType, Location)"
        " VALUES ('second', 2, 0, 1, 1, 'location1'), ('first', 1, 0, 0, 1, 'location1'),"
        " ('hidden', 3, 1, 1, 0, '')");
    AchievementManager manager;
    std::string shown;
    manager.setIdentifierPrefix("puddle.");
    manager.setListener([&](const Tessaro::AchievementNotification& note) { shown += note.id; });
    manager.loadAchievements(tables->achievements, tables->achievementProgress);
    EXPECT_EQ(manager.getAchievementNameForLevel("location1", 1), "first");
    EXPECT_EQ(manager.getAchievementNameForLevel("Location1", 1), "");

    // Viewed too early: completing the achievement must clear this mark, so that the player sees
    // it as new.
    manager.markViewed("second");
    EXPECT_TRUE(manager.setPercentComplete("second", -1, true, 100));
    // Nothing changes the second time, so the result is false and neither the listener nor the
    // game hears of it again.
    EXPECT_FALSE(manager.setPercentComplete("second", -1, true, 100));
    EXPECT_FALSE(manager.setPercentComplete("hidden", -1, true, 100));
    EXPECT_TRUE(manager.setPercentComplete("first", -1, false, 50));
    EXPECT_EQ(shown, "second");
    EXPECT_FALSE(manager.getAchievement("second")->hasViewed);
    manager.markViewed("second");

    // Loading again shows that the progress and the viewed mark were written to the tables.
    manager.loadAchievements(tables->achievements, tables->achievementProgress);
    EXPECT_TRUE(manager.getAchievement("second")->hasViewed);
    EXPECT_EQ(manager.getAchievement("first")->percentComplete, 50);
    manager.resetAllAchievements();
    manager.resendProgress();
    // The first achievement isn't visible to Game Center and is never reported. After the reset
    // there is no progress left to send again.
    EXPECT_EQ(game.achievements, "puddle.second ");
}

}
}
