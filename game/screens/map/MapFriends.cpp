#include "game/screens/map/MapFriends.h"

#include "engine/core/StringHelper.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/WidgetHelper.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/Collection.h"
#include "game/data/FriendsManager.h"
#include "game/data/Messages.h"
#include "game/data/PlayerSettings.h"
#include "game/screens/map/Decorations.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr int kTemplate = 8099, kFirstId = 8100;
constexpr std::size_t kDucks = 3;
constexpr int kLetters = 9, kLettersBesideCount = 5;
enum Part { kName = 200, kFirstDuck = 300 };   // behind the tray's own id; ducks lie 100 apart
constexpr Vector2 kAboveLevel = {0, -78};      // pixels

constexpr int kCountTemplate = 30200;
constexpr float kMargin = 120;   // that the middle of such a tray keeps from the ends of the map

SharedPtr<Texture> portraitOf(const FriendRecord& record) {
    return TextureManager::getManager()->getTexture(
        "/Fluvo/Textures/" + GameSettings::getCollectionText(GameSettings::CollectionText::DuckTexture,
                                                             std::to_string(record.myDuckie)));
}

}

// Beside the signs to the neighbours.
struct MapFriends::Count {
    int tray;
    int sign;
    float below;   // it, in pixels
    const char* singular;
    const char* plural;
};

void MapFriends::build() {
    mIsBuilt = true;
    FriendsManager::getInstance()->refresh(false, true);
    _refresh();
}

bool MapFriends::messageRx(Message& message) {
    if (mIsBuilt && message.id == Messages::kFriendsChanged)
        _refresh();
    return false;
}

void MapFriends::_refresh() {
    if (!mHasLayout && !FriendsManager::getInstance()->selectFriends().empty())
        mHasLayout =
            WidgetHelper::loadWidgetsFromFile("/Fluvo/Data/MapFriends.xml", mGround.getWidgets()) == kLoaded;
    if (!mHasLayout)
        return;
    const FriendsManager& friends = *FriendsManager::getInstance();
    _showCount(
        {30100, Decorations::kPreviousLocation, 58, "FRIENDS_BEHIND_SINGULAR", "FRIENDS_BEHIND_PLURAL"},
        friends.countFriendsAtLocation(mLocation.name, false));
    _showCount({30000, Decorations::kNextLocation, -66, "FRIENDS_AHEAD_SINGULAR", "FRIENDS_AHEAD_PLURAL"},
               friends.countFriendsAtLocation(mLocation.name, true));
    if (!GameSettings::isAgeOver12())
        return;
    int id = kFirstId;
    for (const LevelPlacementRecord& level : mLocation.levels)
        _showAtLevel(id++, level);
}

void MapFriends::_showAtLevel(int id, const LevelPlacementRecord& level) {
    const std::vector<FriendRecord> friends = FriendsManager::getInstance()->friendsOnLevel(level.id);
    WidgetManager& widgets = mGround.getWidgets();
    Widget* tray = widgets.getWidget(id);
    if (!tray && !friends.empty())
        tray = mGround.addCopy(kTemplate, id, mLocation.placeOf(level) + kAboveLevel);
    if (!tray)
        return;
    tray->setVisible(!friends.empty());
    if (friends.empty())
        return;
    const std::size_t others = friends.size() - 1;
    widgets.getWidget<Widget_Label>(id + kName)
        ->setText(others > 0
                      ? friends.front().getShortName(kLettersBesideCount) + " +" + std::to_string(others)
                      : friends.front().getShortName(kLetters));
    for (std::size_t i = 0; i < kDucks; i++)
        widgets.getWidget(id + kFirstDuck + int(i) * 100)
            ->setTexture(0, i < friends.size() ? portraitOf(friends[i]) : nullptr);
}

void MapFriends::_showCount(const Count& count, int friends) {
    const Widget* sign = mGround.getWidgets().getWidget(count.sign);
    Widget* tray = mGround.getWidgets().getWidget(count.tray);
    if (!tray && sign && friends > 0) {
        const Vector2 place = sign->getLocalPosition2D();
        tray = mGround.addCopy(
            kCountTemplate, count.tray,
            {std::clamp(place.x, kMargin, mGround.getWidth() - kMargin), place.y + count.below});
    }
    if (!tray)
        return;
    tray->setVisible(friends > 0);
    mGround.getWidgets()
        .getWidget<Widget_Label>(count.tray + 1)
        ->setText(StringHelper::replaceTokens(
            TextManager::getString(friends == 1 ? count.singular : count.plural), {{"n", friends}}));
}

}
