/*
 * Builds a basin for each level of a location, except challenge levels, and keeps its look in step
 * with the player's progress. build() copies the widgets and adds the water, then refresh()
 * compares the nodes with the progress, marks a newly reached level as new and draws every basin.
 * A new level keeps its old look until the actions from takeReveal() clear its mark and draw it
 * again. startWater() looks for the same mark, so it must run before those actions do.
 */
#include "game/screens/map/LevelNodes.h"

#include "engine/actions/Action_BroadcastMessage.h"
#include "engine/actions/Action_Callback.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/Inks.h"
#include "engine/ui/actions/Action_NodeScaleTo.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "game/data/Messages.h"
#include "game/data/progress/LevelProgress.h"
#include "game/screens/map/Action_Bounce.h"
#include "game/screens/map/Decorations.h"

#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr int kTemplate = 7000;
// The offsets must stay below kIdsPerNode. The basin 7105 has its tray at 7106, the duck at 7107,
// the number at 7108 and the count at 7109.
enum Part { kTray = 1, kDuck, kNumber, kCount };   // added to the basin's id

constexpr float kTurnSeconds = 0.25f;
constexpr float kBelowOpen = 66, kBelowOthers = 52;   // pixels from a basin's centre down to that of its tray

// Indexed by LevelNodes::Look, so the rows must keep the order of that enum.
const struct {
    const char* texture;
    float numberScale;   // 0: there is no number
} kLooks[] = {
    {"PFD2_ui_ingame_levelnode_locked.png", 0},
    {"PFD2_ui_ingame_levelnode_%.png", 0.95f},   // % stands for the level's friend
    {"PFD2_ui_ingame_levelnode_left_out.png", 0.81f},
    {"PFD2_ui_ingame_levelnode_done.png", 0.81f},
    {"PFD2_ui_ingame_levelnode_asleep.png", 0},
};

}

// The first check that fits decides. A new level comes first, because its progress already says
// that it is unlocked, while the map must still show its former look.
LevelNodes::Look LevelNodes::_lookOf(const Node& node) const {
    const LevelPlacementRecord& level = *node.level;
    if (node.isNew)
        return mLocation.isOpenFromStart(level) ? kLeftOut : kLocked;
    if (!mLocation.isPlayed(level))
        return kAsleep;
    if (!mLocation.isUnlocked(level))
        return kLocked;
    if (mLocation.isWon(level))
        return kWon;
    // In expert mode every level that gets this far looks open. Otherwise only the next one does,
    // and the rest look left out.
    return mLocation.isExpert || mLocation.getNext() == &level ? kOpen : kLeftOut;
}

void LevelNodes::build() {
    int index = 0;
    for (const LevelPlacementRecord& level : mLocation.levels) {
        if (level.levelType == kChallengeLevel)
            continue;
        // The index leaves out challenge levels, so ids have no gaps. Index 179 gives 7995, the
        // last basin whose parts still fit below kLastId.
        const int id = kFirstId + kIdsPerNode * index;
        auto* basin =
            dynamic_cast<Widget_PushButton*>(mGround.addCopy(kTemplate, id, mLocation.placeOf(level)));
        if (!basin || id > kLastId)
            return;
        Node node = {&level, basin, nullptr};
        // Path number i leads to basin number i. Levels beyond the last path keep a null water,
        // which the other methods check for.
        if (index < int(mLocation.content.waterPaths.size())) {
            node.water = mGround.add(std::make_unique<MapPathObject>(kFirstWater + index));
            node.water->setPathPoints(mLocation.content.waterPaths[index]);
            node.water->setLayer(kWaterLayer);
        }
        mNodes[id] = node;
        ++index;
    }
    refresh();
}

void LevelNodes::refresh() {
    for (auto& [id, node] : mNodes) {
        const std::string& level = mLocation.progressId(*node.level);
        const bool isReached = mLocation.isReached(*node.level);
        // The level is stored as displayed at once, so a later refresh() doesn't enter here again
        // and can't make it new a second time. An edited location leaves the stored progress
        // alone.
        if (isReached && mLocation.isUnlocked(*node.level) && !mLocation.isEdited &&
            !GameSettings::getLevelProgress(level).isDisplayed) {
            GameSettings::setLevelDisplayed(level);
            // The game's first level isn't revealed, since the player wins it before they see a map. At
            // night, no level is revealed, since all are open from the start.
            node.isNew =
                node.level == mLocation.getReached() && !mLocation.isWon(*node.level) && !mLocation.isExpert;
            if (node.isNew)
                mNewest = node.level;
        }
        // The water to a new level stays dry here, so that startWater() can let it flow there
        // visibly.
        if (node.water && node.water->isDry() && isReached && !node.isNew)
            node.water->flood();
        _show(node);
    }
    if (mLocation.leadsOn())
        _markSign();
}

void LevelNodes::_markSign() {
    auto* sign = mGround.getWidgets().getWidget<Widget_PushButton>(Decorations::kNextLocation);
    if (!sign)
        return;
    sign->setTexture(Widget_PushButton::kNormal,
                     TextureManager::getManager()->getTexture("/Fluvo/Textures/map_arrow_next.webp"));
    sign->normal.text = sign->pressed.text = Inks::kBark;
}

void LevelNodes::_show(const Node& node) {
    const Look look = _lookOf(node);
    const auto& looks = kLooks[look];
    WidgetManager& widgets = mGround.getWidgets();
    const int id = node.basin->getWidgetNameAsInt();
    std::string texture = std::string("/Fluvo/Textures/") + looks.texture;
    // Only the open look has a % in its name. It becomes the level's character, so each friend has
    // a texture of its own.
    if (const std::size_t mark = texture.find('%'); mark != std::string::npos)
        texture.replace(mark, 1, characterToString(node.level->character));
    node.basin->setTexture(Widget_PushButton::kNormal, TextureManager::getManager()->getTexture(texture));
    if (auto* number = widgets.getWidget<Widget_Label>(id + kNumber)) {
        number->setVisible(looks.numberScale > 0);
        // Numbers run on from location to location: the 5th level after 40 earlier ones shows 45.
        // From 100 on, the text shrinks to 70 percent, so that three digits take less room.
        const int shown = node.level->levelOrder + GameSettings::countLevelsBefore(node.level->location);
        number->setTextScale(looks.numberScale * (shown > 99 ? 0.7f : 1));
        number->setText(std::to_string(shown));
    }
    const MapLocation::Ducks ducks = mLocation.ducksAt(*node.level);
    // A won level shows its tray even with 0 ducks collected, as long as it has some to offer.
    // Other levels show it only once a duck is there.
    const bool hasTray = look == kWon ? ducks.possible > 0 : ducks.collected > 0;   // dares bring ducks, too
    for (int part : {kTray, kDuck, kCount})
        if (Widget* widget = widgets.getWidget(id + part)) {
            widget->setVisible(hasTray);
            widget->setLocalPosition(
                Vector2(widget->getLocalPosition2D().x, look == kOpen ? kBelowOpen : kBelowOthers));
        }
    if (auto* duck = widgets.getWidget<Widget_Label>(id + kDuck); duck && mLocation.isExpert)
        duck->setTexture(0, TextureManager::getManager()->getTexture(
                                "/Fluvo/Textures/PFD2_UI_ingame_levelnode_duck_expert.png"));
    if (auto* count = widgets.getWidget<Widget_Label>(id + kCount))
        count->setText(std::to_string(ducks.collected) + " / " + std::to_string(ducks.possible));
}

const LevelPlacementRecord* LevelNodes::findLevel(int widgetId) const {
    // Rounds the id down to that of the basin: 7108 is 8 past the first id, the remainder by 5 is
    // 3, and so the key is 7105.
    const auto node = mNodes.find(widgetId - (widgetId - kFirstId) % kIdsPerNode);
    return node != mNodes.end() ? node->second.level : nullptr;
}

int LevelNodes::findNode(const std::string& levelID) const {
    for (const auto& [id, node] : mNodes)
        if (node.level->id == levelID)
            return id;
    return -1;
}

void LevelNodes::startWater() {
    for (auto& [id, node] : mNodes)
        if (node.isNew && node.water)
            node.water->startFlow(MapPathObject::kSecondsToLevel);
}

// The basin of each new level turns over, and then looks open.
SharedPtr<IAction> LevelNodes::takeReveal() {
    auto all = std::make_shared<ActionConcurrent>();
    for (auto& [id, node] : mNodes) {
        if (!node.isNew)
            continue;
        auto turn = std::make_shared<ActionSequence>();
        turn->add<Action_BroadcastMessage>(kGameMessages, Messages::kNodeUncovered);
        // The basin narrows to no width, the callback changes its look while it can't be seen, and
        // then it widens again.
        turn->add<Action_NodeScaleTo>(*node.basin, Vector2(0, 1), kTurnSeconds, true);
        // The reference to the node stays valid because a std::map doesn't move its entries. This
        // object must outlive the action, since the callback uses it.
        turn->add<Action_Callback>([this, &node = node] {
            node.isNew = false;
            _show(node);
        });
        turn->add<Action_BroadcastMessage>(kGameMessages, Messages::kNodeArrives);
        turn->add<Action_NodeScaleTo>(*node.basin, Vector2(1, 1), kTurnSeconds, true);
        turn->add<Action_Bounce>(*node.basin, 2 * kTurnSeconds);
        all->addAction(turn);
    }
    // Clears mNewest at once, so a second call returns null even while the first reveal is still
    // running. Whoever needs getNewest() must ask before this call.
    return std::exchange(mNewest, nullptr) ? all : nullptr;
}

}
