/*
 * Checks what the game finds out about collectible things by joining its content tables with the
 * player's progress. Each test makes its own TestTables, inserts content rows with runScript() and
 * then asks the functions of GameSettings. Content that isn't found has to give a default answer,
 * not a failure.
 */
#include "game/data/progress/Collection.h"
#include "engine/files/TextManager.h"
#include "host/Clock.h"
#include "tests/TestTables.h"

namespace Fluvo {
namespace {

using namespace GameSettings;
using Tessaro::DatabaseManager::runScript;

TEST(Collection, ASynergyDuckHasItsDaysAndThreeStamps) {
    TestTables tables;
    runScript(kGameDatabase, "INSERT INTO SynergyDuckInfo VALUES (4, '1800000100', '1800000200.9'),"
                             " (5, '1800000150', '1800000300')");
    // Each row holds a moment, the duck expected then and the end of its period. At 1800000170
    // both periods are running and duck 4 wins. Its end 1800000200.9 is read as 1800000200, so at
    // 1800000201 it is duck 5's turn.
    const int times[][3] = {{1800000099, -1, -1}, {1800000170, 4, 1800000200}, {1800000201, 5, 1800000300}};
    for (auto [now, id, end] : times) {
        Host::Clock::stop(now);
        EXPECT_EQ(getSynergyDuck().id, id);
        EXPECT_EQ(getSynergyDuck().end, end);
    }
    std::string stamped;
    for (int duck : {4, 4, 4, 4, 5})
        stamped += addSynergyDuckStamp(duck) ? "1" : "0";
    EXPECT_EQ(stamped, "10101");
    EXPECT_EQ(getSynergyDuckStamp(5), 1);
}

TEST(Collection, ThingsOfTheSecondStoryStayFound) {
    TestTables tables;
    runScript(kGameDatabase, "INSERT INTO EvilObjectInfo (ID, Basename, Unlocked) VALUES (7, '12', 0)");
    EXPECT_FALSE(isEvilObjectUnlocked(12));
    // Progress is kept under the ID 7, but the question uses the Basename 12, so the lookup must
    // go through the content row.
    tables->agentProgress.getRow(7).getColumn("Unlocked") = true;
    EXPECT_TRUE(isEvilObjectUnlocked(12));
}

TEST(Collection, FindsContentByIdAndSurvivesMissingContent) {
    TestTables tables;
    runScript(kGameDatabase,
              "INSERT OR REPLACE INTO MyDuckiesInfo VALUES (3, 'DUCK_SAILOR_NAME', '', 'sailor.png', "
              "'ACH_SAILOR', 0, 0);"
              "INSERT INTO LevelPackInfo (ID, PackName, TitleText, SubtitleText) VALUES (1, 'p', 'A', 'B')");
    EXPECT_EQ(getCollectionText(CollectionText::DuckTexture, "3"), "sailor.png");
    EXPECT_EQ(getCollectionText(CollectionText::AchievementDuckName, "ACH_SAILOR"), "DUCK_SAILOR_NAME");
    // A text that is no plain ID must not become a part of the condition: it gives the default
    // picture, not the sailor's.
    EXPECT_EQ(getCollectionText(CollectionText::DuckTexture, "3 OR 1=1"), "PFD2_UI_icon_duckie_gubbo.png");
    EXPECT_EQ(getMyDuckieHeaderKey("3"), "DUCK_SAILOR_HEADER");
    Tessaro::TextManager::clearAllTexts();
    // Without texts, a key comes back with *L* added, which shows where title and subtitle are
    // joined.
    EXPECT_EQ(getLevelPackTitleByIndex(0), "A*L*: B*L*");
    runScript(kGameDatabase,
              "INSERT INTO VexoChallengeInfo (ID, Available, LevelName, Desc) VALUES (2, 0, 'v', 'D')");
    EXPECT_FALSE(getBonusChallenge(2).isAvailable);
    EXPECT_EQ(getBonusChallenge(2).description, "D*L*");
    EXPECT_EQ(getBonusChallenge(3).description, "ERR");
    EXPECT_EQ(getLevelPackTitleByIndex(1), "BAD INDEX!");
}

}
}
