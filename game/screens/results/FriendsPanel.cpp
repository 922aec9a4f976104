/*
 * Requests a list of friends sorted by their ducks in one level, and builds a row of trays from
 * the answer. build() sets the fields and sends the request; the answer comes to messageRx(),
 * which passes it to _fill(). The first list with friends loads the layout and fixes the number of
 * trays, and later lists only refresh them. If the friends are out of reach, the panel opens with
 * a notice instead.
 */
#include "game/screens/results/FriendsPanel.h"

#include "engine/actions/ActionTimeline.h"
#include "engine/actions/Action_Callback.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/WidgetHelper.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/widgets/Widget_Group.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_ScrollableGroup.h"
#include "game/data/Messages.h"
#include "game/data/progress/Collection.h"
#include "game/data/progress/FriendsManager.h"
#include "game/screens/map/Action_Bounce.h"
#include "game/ui/WidgetTemplates.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets { kLine = 508, kOutOfReach = 513, kTemplate = 520, kContent = 2000, kFirstTray = 2300 };
// Tray i has the id 2300 + 10 * i. Its portrait, name and six ducks take the next eight ids, so
// they fit into kIdsPerTray.
enum Part { kPortrait = 1, kName, kFirstDuck };   // added to the tray's id
constexpr int kIdsPerTray = 10, kMostDucks = 6;
constexpr int kMostFriends = 30;
const std::string kLevelField = "LevelInfo__";
constexpr float kGap = 13;   // pixels between two trays

constexpr int kLettersOfName = 10;
constexpr float kDuckStep = 32, kRowOfDucks = 108;
constexpr float kBounceSeconds = 0.2f;

SharedPtr<Texture> picture(const std::string& name) {
    return TextureManager::getManager()->getTexture("/Fluvo/Textures/" + name);
}

}

// The fields must be set before _ask(), since messageRx() ignores everything while mField is
// empty, and filling the trays needs mDucks. The result is true only if the panel is open when
// _ask() returns.
bool FriendsPanel::build(const std::string& levelID, int ducks, float seconds) {
    mField = kLevelField + levelID;
    mDucks = std::min(ducks, kMostDucks);
    mSeconds = seconds;
    _ask();
    return mIsOpen;
}

void FriendsPanel::_ask() const {
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kAskFriendsList,
                                                  {{"FieldNames", mField},
                                                   {"NumEntries", kMostFriends},
                                                   {"SortField", mField},
                                                   {"SortOrder", "Descending"},
                                                   {"NumEntriesAfterUser", 0}});
}

// A list of the friends' general progress means that something has changed, so this level's list is requested
// again. Lists of other levels are ignored.
bool FriendsPanel::messageRx(Message& message) {
    if (mField.empty())
        return false;
    if (message.id == Messages::kFriendsListed) {
        if (const std::string fields = message.properties.getString("FieldNames"); fields == mField)
            _fill(message.properties);
        else if (mTrays > 0 && !fields.starts_with(kLevelField))
            _ask();
    } else if (message.id == Messages::kFriendsOutOfReach && !mIsOpen && _open()) {
        // The panel now counts as open but has no trays, so a list that arrives later adds none.
        mWidgets.neededWidget(kOutOfReach).setVisible(true);
    }
    return false;
}

bool FriendsPanel::_open() {
    mIsOpen = WidgetHelper::loadWidgetsFromFile("/Fluvo/Data/FriendsPanel.xml", mWidgets) == kLoaded;
    return mIsOpen;
}

// The number of trays doesn't change after the panel has opened. Friends who are added later appear after the
// next level.
void FriendsPanel::_fill(const PropertyList& list) {
    const int count = std::clamp(list.getInt("numFriends"), 0, kMostFriends);
    if (!mIsOpen && count > 0 && _open())
        _addTrays(count);
    // A later list may be shorter than the first. The trays beyond its end keep what they show.
    // The values of friend 3 have names that start with "3.".
    for (int i = 0; i < mTrays; i++) {
        const std::string place = std::to_string(i) + ".";
        if (i < count)
            _fillTray(kFirstTray + i * kIdsPerTray, list, place);
    }
}

void FriendsPanel::_addTrays(int count) {
    Widget& tray = mWidgets.neededWidget(kTemplate);
    auto& line = mWidgets.neededWidget<Widget_ScrollableGroup>(kLine);
    const float step = tray.getSize().x + kGap, width = step * float(count) + kGap;
    Widget* content = mWidgets.addWidget(
        std::make_unique<Widget_Group>(kContent, Vector2(), Vector2(width, line.getSize().y)), 0, line);
    const int track = mTimeline.addTrack();
    for (; mTrays < count; mTrays++) {
        Widget* copy =
            ScreenSettings::copyWidgetTree(mWidgets, tray, kFirstTray + mTrays * kIdsPerTray, *content);
        // Places the trays evenly around the centre of the content: with a step of 100, three
        // trays go to -100, 0 and 100, and four to -150, -50, 50 and 150.
        copy->setLocalPosition(Vector2((float(mTrays) - float(count - 1) / 2) * step, 0));
        // Only the first tray waits for mSeconds. The others share its track, so each appears when
        // the bounce of the one before has ended, 0.2 seconds later.
        mTimeline.add<Action_DelayedCallback>(track, mTrays == 0 ? mSeconds : 0,
                                              [copy] { copy->setVisible(true); });
        mTimeline.add<Action_Bounce>(track, *copy, kBounceSeconds);
    }
    line.setScrollScale({1, 0});
    line.setContentWidget(content);
    line.setScrollPosition({-1, 0});
}

void FriendsPanel::_fillTray(int id, const PropertyList& list, const std::string& place) {
    const FriendRecord* record = FriendsManager::getInstance()->findFriend(list.getString(place + "id"));
    // For a friend who isn't known here, the tray stays as it is.
    if (!record)
        return;
    mWidgets.neededWidget(id + kPortrait)
        .setTexture(0, picture(GameSettings::getCollectionText(GameSettings::CollectionText::DuckTexture,
                                                               std::to_string(record->myDuckie))));
    mWidgets.neededWidget<Widget_Label>(id + kName).setText(record->getShortName(kLettersOfName));
    // Up to three ducks stand 32 pixels apart. More are squeezed into the row: four get a step of
    // 27, six a step of 18.
    const float step = std::min(kDuckStep, kRowOfDucks / float(mDucks));
    const Vector2 first = mWidgets.neededWidget(id + kFirstDuck).getLocalPosition2D();
    for (int i = 0; i < kMostDucks; i++) {
        Widget& duck = mWidgets.neededWidget(id + kFirstDuck + i);
        // The first duck is put back where it was, so filling the tray again doesn't shift the
        // row.
        duck.setLocalPosition(first + Vector2(step * float(i), 0));
        duck.setSize(Vector2(1, 1) * (step + 2));
        // With four ducks to win and two won, the first two places show ducks, the next two empty
        // slots, and the last two nothing.
        duck.setTexture(0, i >= mDucks                       ? nullptr
                           : i < list.getInt(place + mField) ? picture("friend_duck.webp")
                                                             : picture("friend_slot.webp"));
    }
}

}
