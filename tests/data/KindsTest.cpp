/*
 * Checks the translations between names in the data and values in the code, and what is chosen
 * when a name or a number is unknown. Icons, sound groups and languages are tested in the same
 * way: a fixed order of preference decides, and a missing entry leads to a default or to -1. The
 * language test changes the environment and the shared texts, and sets both back.
 */
#include "game/data/Kinds.h"
#include "engine/files/TextManager.h"
#include "game/data/Icons.h"
#include "game/data/levels/ChallengeType.h"
#include "game/data/settings/AudioSettings.h"
#include "game/data/settings/Languages.h"
#include "tests/TestTables.h"

#include <cstdlib>

namespace Fluvo {
namespace {

using namespace GameSettings;

TEST(Kinds, UnknownNamesHaveDefaults) {
    EXPECT_EQ(stringToFluidType("WATER"), kWater);
    EXPECT_EQ(stringToFluidType("DryMud"), kMud);
    EXPECT_EQ(stringToFluidType("sand"), kWater);
    EXPECT_EQ(stringToCharacter("Grumbo"), kGrumbo);
    // A number outside the enumeration, as a damaged row may contain, still gives a usable name.
    EXPECT_EQ(characterToString(Character(7)), "gubbo");
    EXPECT_EQ(stringToLevelType("Challenge"), kNormalLevel);
    // There and back gives the same name, which levels need when they are stored by name.
    EXPECT_EQ(levelTypeToString(stringToLevelType("duckrush")), "duckrush");
    EXPECT_EQ(stringToPowerupType("magnet"), kNoPowerup);
    EXPECT_EQ(stringToPowerupType("Magnetic"), kMagnet);
    EXPECT_EQ(challengeTypeFromNameKey("None"), kNoChallenge);
    // The ZERODUCK key belongs to kUpsideDown, and lower case is accepted. For analytics the same
    // challenge is called zeroduck.
    EXPECT_EQ(challengeTypeFromNameKey("zeroduck_name"), kUpsideDown);
    EXPECT_EQ(challengeTypeToNameKey(ChallengeType(99)), "UPSIDEDOWN_NAME");
    EXPECT_EQ(challengeTypeToAnalyticsName(ChallengeType(99)), "unknown");
    EXPECT_EQ(challengeTypeToAnalyticsName(challengeTypeFromNameKey("ZERODUCK_NAME")), "zeroduck");
}

TEST(Icons, ShowTheChallengeThenTheRushThenTheFriend) {
    EXPECT_EQ(getLevelIcon(kFerra, kNormalLevel, kNoChallenge, true),
              "/Fluvo/Textures/PFD2_UI_pause_icon_ferra.png");
    EXPECT_EQ(getLevelIcon(kFerra, kDuckRush), "/Fluvo/Textures/PFD2_UI_ingame_icon_duckrush.png");
    // The same duck rush as above, but the challenge's icon now takes its place.
    EXPECT_EQ(getLevelIcon(kFerra, kDuckRush, kVacuumFinger), "/Fluvo/Textures/ui_icon_grabber_ingame.png");
    EXPECT_EQ(getChallengeIcon(ChallengeType(99)), "/Fluvo/Textures/PFD2_UI_ingame_icon_avoidit.png");
}

TEST(AudioSettings, EveryLocationHasItsGroups) {
    EXPECT_EQ(getLocationSoundGroup("level", true, 3), 32);
    EXPECT_EQ(getLocationSoundGroup("ambient_night", false, 2), 1031);
    // There is no such group for this combination; -1 says so.
    EXPECT_EQ(getLocationSoundGroup("ambient_night", true, 2), -1);
}

TEST(Languages, OnlyThoseThatHaveTextsAreChosen) {
    TestTables tables;
    Tessaro::TextManager::clearAllTexts();
    // The columns are separated by tabs and named after the languages. Only three languages have
    // texts here.
    Tessaro::TextManager::readScript("TEXT_ID\tenglish\tgerman\tfrenchna\t\nHI\tHello\tHallo\tBonjour\t\n");
    setenv("LC_ALL", "en_US.UTF-8", 1);
    // The list is in order of preference: German is the first entry with texts and wins over
    // French.
    setenv("LANGUAGE", "nds:de:fr", 1);   // the game has no Low German
    chooseLanguage();
    EXPECT_EQ(Tessaro::TextManager::getString("HI"), "Hallo");
    unsetenv("LC_ALL");
    unsetenv("LANGUAGE");

    // A fixed start for the round below. Four steps through three languages come back to the first
    // one, so French appears twice, and languages without texts are skipped.
    Tessaro::TextManager::setCurrentLanguage(Tessaro::kEnglish);
    std::string greetings;
    for (int i = 0; i < 4; ++i) {
        selectNextLanguage();
        greetings += Tessaro::TextManager::getString("HI");
    }
    EXPECT_EQ(greetings, "BonjourHalloHelloBonjour");
    EXPECT_FALSE(isSupportedLanguage(Tessaro::kJapanese));
    // The choice is also kept among the player's data, here the number for French, the last one
    // selected.
    EXPECT_EQ(tables->getPlayerDataRow("PreferredLanguage").getColumn("EventValue").asInt(), 2);
    Tessaro::TextManager::setCurrentLanguage(Tessaro::kEnglish);
    Tessaro::TextManager::clearAllTexts();
}

}
}
