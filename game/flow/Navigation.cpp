#include "game/flow/Navigation.h"

#include "engine/app/PushCommandManager.h"
#include "engine/files/TextManager.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "game/flow/Transitions.h"

#include <cstdio>
#include <vector>

namespace Fluvo::ScreenSettings {

using Tessaro::ScreenManager;
using Tessaro::ScreenTransition;

namespace {

void replaceAll(ScreenId id, const PropertyList& properties) {
    ScreenManager::popAllScreens();
    ScreenManager::pushScreen(id, properties);
}

// The menu's backdrop glides along with the widgets; it stays where it is when there is none.
bool hasBackground() {
    return ScreenManager::getScreenWithName(kScreenMenuBackground) ||
           ScreenManager::getScreenWithName(kScreenSettingsBackground);
}

void glideBackground(Vector2 direction) {
    auto* screen = ScreenManager::getScreenWithName(kScreenMenuBackground);
    if (auto* background = dynamic_cast<GlidingBackground*>(screen))
        background->setScrollDirection(direction, false, 1);
}

}

void goPopup(ScreenId id, const PropertyList& properties) {
    ScreenManager::pushScreen(id, properties);
    ScreenManager::commitScreenChanges();
}

void goWithFade(ScreenId id, const PropertyList& properties) {
    ScreenManager::pushScreen(id, properties);
    startFade(true, 0.5f);
}

void goRemoveEnergy(const PropertyList& properties) {
    ScreenManager::pushScreen(kScreenRemoveEnergy, properties);
    startFade(false, 1);
}

void goMainMenu(MainMenuEntry entry, PropertyList properties) {
    bool fromSettings = ScreenManager::getScreenWithName(kScreenSettingsBackground) != nullptr;
    if (entry.firstLoad)
        properties.setValueForKey("FirstLoad", 1);
    else if (entry.reloadAtlases)
        properties.setValueForKey("ReloadAtlases", 1);
    if (fromSettings)
        properties.setValueForKey("PlayIntro", false);
    replaceAll(kScreenMainMenu, properties);

    if (entry.firstLoad)
        return ScreenManager::commitScreenChanges();
    if (entry.wipe)
        return startWaterWipe(true);
    if (!hasBackground())
        return startFade(true, 0.5f);
    glideBackground({0, -1});
    startSlides({{"widgetSlideOut", false}}, ScreenTransition::kFade);
}

void goLocationMap(const PropertyList& properties, Cover cover, bool withLoadingText) {
    replaceAll(kScreenLocationMap, properties);
    if (cover == Cover::None)
        ScreenManager::commitScreenChanges();
    else if (cover == Cover::LongFade)
        startFade(withLoadingText, 2);
    else if (cover == Cover::Wipe || properties.keyExists("ExcludeLoadingText"))
        startWaterWipe(false);
    else
        startFade(withLoadingText, 0.5f);
}

void goGameScreen(const PropertyList& properties, bool popAll) {
    if (popAll)
        replaceAll(kScreenGame, properties);
    else
        popToScreen(kScreenGame, properties);
    Tessaro::PushCommandManager::getInstancePtr()
        ->holdCommands();   // no link pulls the player out of a level
    if (!hasBackground())
        return startWaterWipe(true);
    glideBackground({0, 1});
    startSlides({{"slideDirection", Vector2(0, -1)}, {"widgetSlideOut", false}}, ScreenTransition::kFade);
}

void goLevelResults(const PropertyList& properties) {
    ScreenManager::pushScreen(kScreenLevelResults, properties);
    startWaterWipe(true);
}

void goSettings(bool wipe, const PropertyList& properties) {
    replaceAll(kScreenSettings, properties);
    if (wipe)
        startWaterWipe(true);
    else
        ScreenManager::commitScreenChanges();
}

void goSettingsPage(int screenId, bool reverse, const PropertyList& properties) {
    bool backgroundStood = popToScreen(kScreenSettingsBackground, {});
    ScreenManager::pushScreen(screenId, properties);
    PropertyList slide = {{"slideDirection", Vector2(0, reverse ? -1 : 1)}};
    if (!backgroundStood)
        slide.setValueForKey("widgetSlideIn", false);
    startSlides(slide, backgroundStood ? kNoTransition : ScreenTransition::kFade);
}

void goPreLevelPowerUps(const PropertyList& properties) {
    ScreenManager::pushScreen(kScreenPreLevelPowerUps, properties);
    if (!ScreenManager::getScreenWithName(kScreenLevelResults))
        ScreenManager::commitScreenChanges();
}

void goLevelSelect(const PropertyList& properties) {
    bool browsing = ScreenManager::getScreenWithName(kScreenLevelSelect) != nullptr;
    replaceAll(kScreenLevelSelect, properties);
    if (browsing)
        ScreenManager::commitScreenChanges();
    else
        startFade(true, 0.5f);
}

void goLocationMapEditor(const PropertyList& properties) {
    replaceAll(kScreenLocationMapEditor, properties);
    startFade(true, 0.5f);
}

void goLocationMapSelect(const PropertyList& properties) {
    replaceAll(kScreenLocationMapSelect, properties);
    startFade(true, 0.5f);
}

void goErrorDialogue(const std::string& textKey) {
    constexpr int kErrorDialogue = 23;
    constexpr int kNotice = 0;   // with one button
    constexpr int kErrorSound = 12;
    goDialogue({{"ID", kErrorDialogue},
                {"DialogueType", kNotice},
                {"Header", Tessaro::TextManager::getString("WHOOPS")},
                {"Body", Tessaro::TextManager::getString(textKey)}});
    Tessaro::SoundManager::getInstancePtr()->playSound(kErrorSound);
}

void goEditorResult(const PropertyList& properties) {
    ScreenManager::pushScreen(kScreenEditorResult, properties);
    startIris();
}

bool popToScreen(int screenId, const PropertyList& properties) {
    for (int i = ScreenManager::getStackSize(); i-- > 0;) {
        if (ScreenManager::getScreenAt(i)->getScreenId() == screenId)
            return true;
        ScreenManager::popScreen();
    }
    ScreenManager::pushScreen(screenId, properties);
    return false;
}

void popToScreenAndCommit(int screenId, const PropertyList& properties) {
    popToScreen(screenId, properties);
    ScreenManager::commitScreenChanges();
}

void rebuildStack(const PropertyList& properties, int dropTop, bool withLoadingText) {
    int kept = ScreenManager::getStackSize() - dropTop;
    ScreenManager::popAllScreens();
    for (int i = 0; i < kept; i++)
        ScreenManager::pushScreen(ScreenManager::getScreenAt(i)->getScreenId(), properties);
    startFade(withLoadingText, 0.5f);
}

}
