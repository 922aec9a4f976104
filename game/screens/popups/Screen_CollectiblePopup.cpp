/*
 * Looks up one thing in the game's database and shows it in a popup. Whether the player has found
 * it decides which of the row's texts and pictures are used.
 */
#include "game/screens/popups/Screen_CollectiblePopup.h"

#include "engine/data/DatabaseManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/LevelProgress.h"
#include "game/ui/ScreenIds.h"

namespace Fluvo {

Screen_CollectiblePopup::Screen_CollectiblePopup() : NoticePopup(kScreenCollectiblePopup) {}

void Screen_CollectiblePopup::loadPropertyList(const PropertyList& properties) {
    mThing = properties.getInt("CollectibleID", -1);
}

void Screen_CollectiblePopup::enter() {
    Tessaro::DatabaseIterator row(
        kGameDatabase,
        "SELECT Name, Description, FullTexture, LockedDescription, SilhouetteTexture, LevelID"
        " FROM CollectibleInfo WHERE CollectibleID = ?",
        {mThing});
    // These texts stay if the id has no row. The heading also stays for a thing that hasn't been
    // found.
    Texts texts = {"FOUND_NOT_YET_NAME", "FOUND_NOT_YET", "OK", ""};
    if (row.next()) {
        const bool isFound = GameSettings::isCollectibleUnlocked(mThing);
        // The indexes follow the order of the columns in the query: an unfound thing takes 3 and
        // 4, LockedDescription and SilhouetteTexture. A change to the query must be repeated here.
        texts.words = row.getStringAtIndex(isFound ? 1 : 3);
        texts.picture = "/Fluvo/Textures/" + row.getStringAtIndex(isFound ? 2 : 4);
        texts.values = {{"l", GameSettings::getGlobalLevelNumber(row.getStringAtIndex(5))}};
        if (isFound)
            texts.heading = row.getStringAtIndex(0);
    }
    show(texts, "/Fluvo/Data/SN_Collectible_Popup.xml");
}

void Screen_CollectiblePopup::buttonPressed(int id) {
    if (id == kMainButton)
        closeTowel();
}

}
