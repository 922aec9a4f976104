/*
 * Lists the missing ducks as cards, each copied from one model in the layout. enter measures the
 * model and its neighbor, makes a list long enough for all cards, and places the copies; _fill
 * then gives each one its picture, words and stamps. The tab itself gets no items, because the
 * cards are built here and can't be tapped.
 */
#include "game/screens/collection/Screen_StampCard.h"

#include "engine/data/AchievementManager.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/widgets/Widget_Group.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/FluvoGame.h"
#include "game/data/progress/Achievements.h"
#include "game/data/progress/SynergyDuckSchedule.h"
#include "game/ui/WidgetTemplates.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

// Widgets of the layout. kCard is the template for all cards; kDuck to kWords are its parts. kNextCard
// only shows how far the next card is below the first.
enum Widgets { kNextCard = 3, kCard = 4, kDuck = 5, kFirstPlace = 6, kWords = 9, kStamp = 20 };
// Card 1 has id 110, and its parts follow in the order of the model: the duck is 111, the words
// are 115.
constexpr int kFirstCard = 100, kIdsOfACard = 10;
constexpr int kPanel = 200;

}

void Screen_StampCard::enter() {
    FluvoGame::getInstancePtr()->logEvent("page_view", {{"location", "screen_stamp_card"}});
    if (!openShelves("/Fluvo/Data/SN_StampCard.xml"))
        return;
    std::vector<ShelfItem> ducks = ShelfItems::ducks();
    std::erase_if(ducks, &ShelfItem::isOwned);
    const Widget& model = mWidgets.neededWidget(kCard);
    // Only the distance between the two models counts, so the layout alone decides how far apart
    // the cards are.
    const float step = mWidgets.neededWidget(kNextCard).getLocalPosition2D().y - model.getLocalPosition2D().y;
    // From the upper edge of the list to the middle of the first card
    const float head = model.getLocalPosition2D().y + mWidgets.neededWidget(kPanel).getSize().y / 2;

    addTab("STAMP_CARD", {});
    // With head = 100, step = 150 and three ducks, the list is 550 high.
    Widget_Group& list = addList(0, head + float(ducks.size()) * step, step);
    arrangeTabs(0);
    for (int i = 0; i < int(ducks.size()); i++) {
        const int id = kFirstCard + kIdsOfACard * i;
        Widget* card = ScreenSettings::copyWidgetTree(mWidgets, model, id, list);
        // Local positions count from the middle of the list, hence the subtraction: in a list 550
        // high, those three cards are at -175, -25 and 125.
        card->setLocalPosition(Vector2(0, head + float(i) * step - list.getSize().y / 2));
        _fill(id, ducks[i]);
    }
    // The models are needed only for measuring and copying. They would otherwise remain visible,
    // even if no duck is missing.
    for (int id : {int(kNextCard), int(kCard), int(kStamp)})
        mWidgets.neededWidget(id).setVisible(false);
}

void Screen_StampCard::_fill(int card, const ShelfItem& duck) {
    const auto part = [&](int id) -> Widget_Label& {
        return mWidgets.neededWidget<Widget_Label>(card + id - kCard);
    };
    part(kDuck).setTexture(0, TextureManager::getManager()->getTexture("/Fluvo/Textures/" + duck.icon));
    part(kWords).setText(TextManager::getString(duck.wayThere));
    const AchievementRecord* achievement = AchievementManager::getInstancePtr()->getAchievement(duck.key);
    constexpr int kAll = GameSettings::MysteryCard::kStamps;
    // The cast cuts off fractions, so the small addition saves a stamp when a share such as one
    // third comes out slightly too low: 0.9999 becomes 1.0099, which gives 1. A duck without an
    // achievement gets no stamps.
    const int stamps = achievement ? int(GameSettings::getShareOf(*achievement) * kAll + 0.01f) : 0;
    // The last stamp is left out, since a complete card would mean that the duck is owned and not
    // listed.
    for (int i = 0; i < std::min(stamps, kAll - 1); i++)
        part(kFirstPlace + i).setTexture(0, mWidgets.neededWidget(kStamp).getTexture(0));
}

}
