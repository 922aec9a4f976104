#include "game/play/IdleTalk.h"

#include "engine/core/PropertyList.h"
#include "engine/core/StringHelper.h"
#include "game/flow/NotificationSingleton.h"
#include "game/flow/VoiceOverManager.h"
#include "game/ground/Ground.h"
#include "game/play/LossReason.h"
#include "game/play/Stage.h"
#include "game/world/LevelFriend.h"
#include "game/world/winning/FriendMood.h"

namespace Fluvo {

namespace {

constexpr float kPatience = 15;

}

void IdleTalk::update(float dt) {
    if (!mStage.world->getFriend())
        return;
    const FriendMood& mood = mStage.world->friendMood();
    const bool hasDrunk = mood.getThirstySeconds() < mSilence;
    // The lines are cheerful, and most of them ask for something to drink.
    if (hasDrunk || mood.isWorried() || findRemark(*mStage.world)) {
        if (mSilence > 0)
            stop();
        return;
    }
    const bool calls = !mHasCalled && _seesStray();
    mHasCalled = mHasCalled || calls;
    mSilence += dt;
    if (mSilence < kPatience && !calls)
        return;
    mSilence = 0;
    playCharacterLine(calls);
}

void IdleTalk::stop() {
    mSilence = 0;
    VoiceOverManager::getInstancePtr()->stop();
    NotificationSingleton::getInstancePtr()->hideSubtitle();
}

bool IdleTalk::_seesStray() const {
    constexpr float kNear = 3;   // world units
    const Tessaro::PropertyList& level = mStage.world->getProperties();
    if (!level.keyExists("CallAt"))
        return false;
    const Vector2 place = level.getVector2("CallAt"), reach(kNear, kNear);
    std::vector<int> drops;
    mStage.world->fluid().findIn({place - reach, place + reach}, drops);
    return !drops.empty();
}

// Most friends live at the bottom of the screen, and their words stand below their room, where nothing is. If
// there is more soil below it, where players dig, returns a place inside the room.
std::optional<Vector2> IdleTalk::_findPlace() const {
    constexpr float kLowest = 0.65f, kBelowCeiling = 0.025f;   // fractions of the screen's height
    const float screen = mStage.widgets.getScreenSize().y;
    const Vector2 ceiling = mStage.camera.camera().worldToScreen(mStage.world->getFriend()->getCeiling());
    if (ceiling.y < 0 || ceiling.y > kLowest * screen)
        return {};
    return ceiling + Vector2(0, kBelowCeiling * screen);
}

// Some sentences are for one level, or for levels with the same tag; others fit all levels of this friend.
void IdleTalk::playCharacterLine(bool force) const {
    const LevelDescription& level = mStage.attempt.level();
    const Character who = mStage.world->character();
    const std::string name = characterToString(who);
    std::vector<std::string> places = {name + "-" + std::to_string(level.locationNumber()) + "-" +
                                       std::to_string(level.order)};
    if (const std::string tag = mStage.world->getLevelTag(); !tag.empty())
        places.push_back(Tessaro::StringHelper::toLowerCase(tag));
    places.push_back(name);
    NotificationSingleton::getInstancePtr()->placeSubtitle(_findPlace());
    VoiceOverManager::getInstancePtr()->request(
        who == kGrumbo ? VoiceOverManager::VexoIdleBark : VoiceOverManager::IdleBark, places, force);
}

}
