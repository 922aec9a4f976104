#include "game/screens/collection/Screen_Achievements.h"

#include "engine/data/AchievementManager.h"
#include "engine/files/TextManager.h"
#include "game/data/FluvoGame.h"
#include "game/flow/Navigation.h"
#include "game/ui/ScreenIds.h"

#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr const char* kGone = "Achievements/gone.png";
constexpr int kCard = 20;   // its "ID"

}

Screen_Achievements::Screen_Achievements() : DresserScreen(kScreenAchievements) {}

void Screen_Achievements::enter() {
    FluvoGame::getInstancePtr()->logEvent("page_view", {{"location", "screen_achievements"}});
    if (!openShelves("/Fluvo/Data/SN_Achievements.xml"))
        return;
    std::vector<ShelfItem> plates = ShelfItems::achievements();
    for (ShelfItem& plate : plates)
        if (!plate.isOwned)
            plate.icon = kGone;
    addTab("ACHIEVEMEMENTS", std::move(plates));
    arrangeTabs(0);
}

void Screen_Achievements::itemPressed(int tab, ShelfItem& plate, Widget&) {
    if (std::exchange(plate.isNew, false)) {
        AchievementManager::getInstancePtr()->markViewed(plate.key);
        dry(tab, plate);
    }
    PropertyList card = {{"ID", kCard},
                         {"DialogueType", 0},
                         {"Header", TextManager::getString(plate.name)},
                         {"Body", TextManager::getString(plate.words)}};
    if (plate.isOwned)
        card.setValueForKey("Image", "/Fluvo/Textures/" + plate.card);
    ScreenSettings::goDialogue(card);
}

}
