/*
 * Checks that asset paths and the numbers computed from them lead to each other. registerAssets
 * has to fill the table before a path can be looked up by its number.
 */
#include "game/data/AssetPathTable.h"
#include "engine/data/AssetManager.h"

#include <gtest/gtest.h>

namespace Tessaro::AssetManager {
namespace {

TEST(AssetPathTable, KnowsAllFilesThatTheGameNamesByNumber) {
    Fluvo::AssetPathTable::registerAssets();
    // The sample covers different folders, file types and ways of writing. Each path is turned
    // into its number and must come back unchanged.
    for (const char* path :
         {"/offline.html", "/Fluvo/Data/SN_Hint.xml", "/Fluvo/Data/UI_Tutorial.xml",
          "/Fluvo/Textures/ui_iris.webp", "/Fluvo/Textures/locksmith_duck/locksmith_duck.imagelist",
          "/Fluvo/Textures/positive_details_ferra.imagelist",
          "/Fluvo/Levels/01s_new_beginnings_Myst_hints.xml", "/Fluvo/Levels/50SDR_lose_the_ooze.png",
          "/Fluvo/Curves/MainMenu_PROP_Bubble-P.bin", "/Fluvo/Animations/MainMenu_PROP_Bubble-P_ani.bin",
          "/Fluvo/Audio/GRU0034t2a.wav", "/Fluvo/Objects/unused_objects/fan_24x8_gear4.hs"})
        EXPECT_EQ(getPathForId(idOf(path)), path);
    // Upper and lower case matter, and a number that isn't registered gives an empty path.
    EXPECT_EQ(getPathForId(idOf("/fluvo/data/SN_Hint.xml")), "");
    EXPECT_EQ(countAssets(), 3300);   // no two paths have the same number
}

}
}
