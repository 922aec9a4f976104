/*
 * Shows its layout for a few updates, then frees what the menus have loaded and stops drawing.
 * update() counts the updates in which the ScreenManager isn't loading, and that one count decides
 * both when unloadMenus() runs and how long draw() shows the layout. loadPropertyList() sets the
 * count back to 0.
 */
#include "game/screens/menu/Screen_GameTransition.h"

#include "engine/core/Message.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/SkeletonActorManager.h"
#include "engine/scene/SpriteManager.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/Messages.h"
#include "game/flow/NotificationSingleton.h"
#include "game/flow/VoiceOverManager.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/StoryLayout.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

// After this many updates, the screen unloads the menus, and is no longer drawn.
constexpr int kSeenFrames = 3;

void unloadMenus() {
    VoiceOverManager::getInstancePtr()->stop();
    SkeletonActorManager::getInstancePtr()->unload("mainmenu_character");
    SpriteManager::getInstancePtr()->releaseUnused();
    SoundManager::getInstancePtr()->freeAllGroups(false);
    TextureManager::getManager()->releaseUnused();
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kMenusUnloaded);
}

}

Screen_GameTransition::Screen_GameTransition() : WidgetScreen(kScreenOnStackGameTransition) {}

void Screen_GameTransition::loadPropertyList(const PropertyList& properties) {
    mUnloads = properties.getInt("UnloadCharacters") == 1;
    mFrames = 0;
}

void Screen_GameTransition::enter() {
    NotificationSingleton::getInstancePtr()->clearAll();
    loadLayout(StoryLayout::find("/Fluvo/Data/SN_GameTransition.xml"));
}

void Screen_GameTransition::update(bool isTop, float dt) {
    if (ScreenManager::isLoading())
        return;
    WidgetScreen::update(isTop, dt);
    if (mFrames >= kSeenFrames)
        return;
    // The count stops at kSeenFrames, so this is true at most once after each loadPropertyList().
    // The third counted update unloads, and draw() shows nothing from then on. Without
    // "UnloadCharacters" set to 1, the picture still goes, but the menus stay loaded.
    if (++mFrames == kSeenFrames && mUnloads)
        unloadMenus();
}

void Screen_GameTransition::draw(int pass) {
    if (mFrames < kSeenFrames)
        WidgetScreen::draw(pass);
}

}
