#include "game/screens/map/MapFriends.h"

#include "engine/actions/NamedActionPlayer.h"
#include "engine/core/StringHelper.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/WidgetHelper.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/Messages.h"
#include "game/data/progress/Collection.h"
#include "game/data/progress/FriendsManager.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/screens/map/Decorations.h"
#include "game/screens/map/FilmButtons.h"
#include "game/screens/map/MapGates.h"
#include "game/screens/map/MapGubbo.h"
#include "game/screens/map/MapStrangeDuck.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr int kTemplate = 8099, kFirstId = 8100;
constexpr std::size_t kDucks = 3;
constexpr int kLetters = 9, kLettersBesideCount = 5;
enum Part { kName = 200, kFirstDuck = 300 };   // added to the tray's id; the ids of ducks are 100 apart

// The areas that a tray, a level's basin and Gubbo's burrow cover, in pixels relative to their own middle.
AABB boxOf(std::size_t friends) {
    constexpr float kStep = 26;   // from one portrait to the next
    return {{-84 - kStep * float(std::min(friends, kDucks) - 1), -44}, {74, 22}};
}
const AABB kLevel = {{-48, -56}, {48, 74}}, kBurrow = {{-90, -95}, {90, 95}};

AABB movedBy(const AABB& box, Vector2 way) { return {box.min + way, box.max + way}; }

// The area that two boxes have in common, in square pixels.
float commonArea(AABB box, const AABB& other) {
    box.clipTo(other);
    const Vector2 size = box.size();
    return std::max(size.x, 0.f) * std::max(size.y, 0.f);
}

constexpr int kCountTemplate = 30200, kAhead = 30000, kBehind = 30100;
// Smallest distance from an end of the map to the middle of a tray beside a sign, in pixels.
constexpr float kMargin = 120;

SharedPtr<Texture> portraitOf(const FriendRecord& record) {
    return TextureManager::getManager()->getTexture(
        "/Fluvo/Textures/" + GameSettings::getCollectionText(GameSettings::CollectionText::DuckTexture,
                                                             std::to_string(record.myDuckie)));
}

}

// A tray beside the sign to the next or the previous location. It shows how many friends are in later or in
// earlier locations.
struct MapFriends::Count {
    int tray;
    int sign;
    float below;   // pixels below the sign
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
        {kBehind, Decorations::kPreviousLocation, 58, "FRIENDS_BEHIND_SINGULAR", "FRIENDS_BEHIND_PLURAL"},
        friends.countFriendsAtLocation(mLocation.name, false));
    _showCount({kAhead, Decorations::kNextLocation, -66, "FRIENDS_AHEAD_SINGULAR", "FRIENDS_AHEAD_PLURAL"},
               friends.countFriendsAtLocation(mLocation.name, true));
    if (!GameSettings::isAgeOver12())
        return;
    mTaken = _findOthers();
    int id = kFirstId;
    for (const LevelPlacementRecord& level : mLocation.levels)
        _showAtLevel(id++, level);
}

// The areas that a tray shouldn't cover.
std::vector<AABB> MapFriends::_findOthers() const {
    constexpr float kRim = 8;   // empty pixels at the edges of pictures
    std::vector<AABB> others;
    for (const LevelPlacementRecord& level : mLocation.levels)
        if (level.levelType != kChallengeLevel)
            others.push_back(movedBy(kLevel, mLocation.placeOf(level)));
    if (const Widget* gubbo = mGround.getWidgets().getWidget(MapGubbo::kBurrow))
        others.push_back(movedBy(kBurrow, mGround.toGround(gubbo->getWorldPosition2D())));
    std::vector<int> ids = {MapStrangeDuck::kDuck, Decorations::kPreviousLocation, Decorations::kNextLocation,
                            kAhead, kBehind};
    for (int id = FilmButtons::kFirstId; id <= FilmButtons::kLastId; id++)
        ids.push_back(id);
    for (int id = MapGates::kFirstId; id <= MapGates::kLastId; id += MapGates::kIdsPerGate)
        ids.push_back(id);
    for (int id : ids)
        if (const Widget* widget = mGround.getWidgets().getWidget(id); widget && widget->isVisible()) {
            const AABB box = widget->getDrawRect();
            others.emplace_back(mGround.toGround(box.min) + Vector2(kRim, kRim),
                                mGround.toGround(box.max) - Vector2(kRim, kRim));
        }
    return others;
}

// Finds the place beside a level where a tray covers the least.
Vector2 MapFriends::_findRoom(const LevelPlacementRecord& level, const AABB& tray) const {
    constexpr float kAside = 75;
    constexpr float kHigher = 70;   // so that the tray doesn't cover things on the basin's rim
    constexpr float kOutside = 4;   // pixels outside the map count this many times
    constexpr float kFoot = 20;     // pixels at the bottom of the map that are often covered
    const Vector2 middle = mLocation.placeOf(level);
    const AABB map({}, {mGround.getWidth(), mGround.getWidgets().getScreenSize().y - kFoot});
    const float above = kLevel.min.y - tray.max.y;
    const Vector2 places[] = {{0, above},
                              {kAside, above},
                              {-kAside, above},
                              {kLevel.min.x - tray.max.x, 0},
                              {kLevel.max.x - tray.min.x, 0},
                              {0, above - kHigher},
                              {0, kLevel.max.y - tray.min.y}};
    const auto countHidden = [&](Vector2 place) {
        const AABB box = movedBy(tray, middle + place);
        float pixels = kOutside * (commonArea(box, box) - commonArea(box, map));
        for (const AABB& other : mTaken)
            pixels += commonArea(box, other);
        return pixels;
    };
    return middle + *std::ranges::min_element(places, {}, countHidden);
}

Widget* MapFriends::_addTray(int original, int id, Vector2 place) {
    Widget* tray = mGround.addCopy(original, id, place);
    mGround.getWidgets().getActions().play("TrayWaits", {{"widget", id}}, NamedActionPlayer::kForce);
    return tray;
}

void MapFriends::_showAtLevel(int id, const LevelPlacementRecord& level) {
    const std::vector<FriendRecord> friends = FriendsManager::getInstance()->friendsOnLevel(level.id);
    WidgetManager& widgets = mGround.getWidgets();
    Widget* tray = widgets.getWidget(id);
    if (!tray && !friends.empty())
        tray = _addTray(kTemplate, id, {});
    if (!tray)
        return;
    tray->setVisible(!friends.empty());
    if (friends.empty())
        return;
    const AABB box = boxOf(friends.size());
    const Vector2 place = _findRoom(level, box);
    tray->setLocalPosition(place);
    mTaken.push_back(movedBy(box, place));
    const std::size_t others = friends.size() - 1;
    widgets.neededWidget<Widget_Label>(id + kName)
        .setText(others > 0
                     ? friends.front().getShortName(kLettersBesideCount) + " +" + std::to_string(others)
                     : friends.front().getShortName(kLetters));
    for (std::size_t i = 0; i < kDucks; i++)
        widgets.neededWidget(id + kFirstDuck + int(i) * 100)
            .setTexture(0, i < friends.size() ? portraitOf(friends[i]) : nullptr);
}

void MapFriends::_showCount(const Count& count, int friends) {
    const Widget* sign = mGround.getWidgets().getWidget(count.sign);
    Widget* tray = mGround.getWidgets().getWidget(count.tray);
    if (!tray && sign && friends > 0) {
        const Vector2 place = sign->getLocalPosition2D();
        tray = _addTray(kCountTemplate, count.tray,
                        {std::clamp(place.x, kMargin, mGround.getWidth() - kMargin), place.y + count.below});
    }
    if (!tray)
        return;
    tray->setVisible(friends > 0);
    mGround.getWidgets()
        .neededWidget<Widget_Label>(count.tray + 1)
        .setText(StringHelper::replaceTokens(
            TextManager::getString(friends == 1 ? count.singular : count.plural), {{"n", friends}}));
}

}
