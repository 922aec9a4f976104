/*
 * Describes each move between screens as a ScreenChange and passes it to the ScreenManager or to a
 * transition. replaceAll() and popToScreen() build the common changes. Many functions look at the
 * stack first, because the screens that are open decide which transition fits and what has to be
 * closed. These checks must come before the request, which may alter the stack.
 */
#include "game/flow/Navigation.h"

#include "engine/app/PushCommandManager.h"
#include "engine/files/TextManager.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "game/flow/Transitions.h"

namespace Fluvo::ScreenSettings {

using Tessaro::ScreenChange;
using Tessaro::ScreenManager;
using Tessaro::ScreenTransition;

namespace {

ScreenChange replaceAll(ScreenId id, const PropertyList& properties) {
    return {.closesAll = true, .opens = {{id, properties}}};
}

// True if the background of the menus or of the settings is open.
bool hasBackground() {
    return ScreenManager::getScreenWithName(kScreenMenuBackground) ||
           ScreenManager::getScreenWithName(kScreenSettingsBackground);
}

// Does nothing if the background is closed or can't glide, since the cast then gives null.
void glideBackground(Vector2 direction) {
    auto* screen = ScreenManager::getScreenWithName(kScreenMenuBackground);
    if (auto* background = dynamic_cast<GlidingBackground*>(screen))
        background->setScrollDirection(direction, false, 1);
}

}

void goPopup(ScreenId id, const PropertyList& properties) {
    // Nothing is listed to close, so the open screens stay below.
    ScreenManager::change({.opens = {{id, properties}}});
}

void goWithFade(ScreenId id, const PropertyList& properties) {
    startFade(true, kFadeSeconds, {.opens = {{id, properties}}});
}

void goRemoveEnergy() { startFade(false, 1, {.opens = {{kScreenRemoveEnergy}}}); }

void goMainMenu(MainMenuEntry entry) {
    PropertyList properties;
    // FirstLoad wins: with both asksAgain and reloadAtlases set, ReloadAtlases isn't passed on.
    if (entry.firstLoad || entry.asksAgain)
        properties.setValueForKey("FirstLoad", 1);
    else if (entry.reloadAtlases)
        properties.setValueForKey("ReloadAtlases", 1);
    ScreenChange change = replaceAll(kScreenMainMenu, properties);

    // The order matters: firstLoad rules out a transition even if `wipe` is set, and `wipe` comes
    // before the check for a background.
    if (entry.firstLoad) {
        ScreenManager::change(std::move(change));
    } else if (entry.wipe) {
        startWaterWipe(true, std::move(change));
    } else if (!ScreenManager::getScreenWithName(kScreenMenuBackground)) {
        // Without the menus' background, the screens fade instead of sliding.
        startFade(true, kFadeSeconds, std::move(change));
    } else {
        // The opposite of the direction used on the way to a level, so the background glides back.
        glideBackground({0, -1});
        startSlides({{"widgetSlideOut", false}}, ScreenTransition::kFade, std::move(change));
    }
}

void goLocationMap(const MapVisit& visit, Cover cover) {
    ScreenChange change = replaceAll(kScreenLocationMap, toProperties(visit));
    if (cover == Cover::None)
        ScreenManager::change(std::move(change));
    else if (cover == Cover::Wipe)
        startWaterWipe(false, std::move(change));
    else
        startFade(true, kFadeSeconds, std::move(change));
}

namespace {

PropertyList propertiesOf(const LevelChoice& level, PropertyList properties = {}) {
    level.writeTo(properties);
    return properties;
}

void uncoverGameScreen(ScreenChange change) {
    Tessaro::PushCommandManager::getInstancePtr()->holdCommands();   // links mustn't interrupt a level
    // Only a background of the menus or settings suits the slide. From the map or a running level,
    // for instance, the water wipe covers the change.
    if (!hasBackground()) {
        startWaterWipe(true, std::move(change));
    } else {
        glideBackground({0, 1});
        startSlides({{"slideDirection", Vector2(0, -1)}, {"widgetSlideOut", false}}, ScreenTransition::kFade,
                    std::move(change));
    }
}

}

void goGameScreen(const LevelChoice& level, const PlayOptions& options, bool popAll) {
    const PropertyList properties = propertiesOf(level, toProperties(options));
    // With popAll, an open game screen is replaced and gets these properties. Without it, an open
    // one is only uncovered and the properties are dropped.
    uncoverGameScreen(popAll ? replaceAll(kScreenGame, properties) : popToScreen(kScreenGame, properties));
}

// Expects a game screen on the stack. A new one would be opened with no properties, and so without
// a level.
void goBackToGameScreen() { uncoverGameScreen(popToScreen(kScreenGame, {})); }

void goGameScreenWithFade(const LevelChoice& level, const PlayOptions& options) {
    goWithFade(kScreenGame, propertiesOf(level, toProperties(options)));
}

void goPause(const LevelChoice& level) { goPopup(kScreenPause, propertiesOf(level)); }
void goHint(const LevelChoice& level) { goPopup(kScreenHint, propertiesOf(level)); }

void goLevelResults(const LevelResult& result) {
    startWaterWipe(true, {.opens = {{kScreenLevelResults, toProperties(result)}}});
}

void goSettings(bool hasNewLanguage) {
    // Screens are listed from bottom to top. The settings must come last, both to lie above their
    // background and because back() below adds the property to them.
    ScreenChange change = {.closesAll = true, .opens = {{kScreenSettingsBackground}, {kScreenSettings}}};
    if (!hasNewLanguage)
        return (void)ScreenManager::change(std::move(change));
    change.opens.back().properties = {{"ReloadFonts", true}};
    startWaterWipe(false, std::move(change));   // a text on it would be in the old language
}

void goSettingsPage(int screenId, bool reverse) {
    ScreenChange change = popToScreen(kScreenSettingsBackground, {});
    // An empty `opens` means that the background was found and only the screens above it close.
    // With the background and the settings open, the settings close and the new page slides in.
    // Otherwise popToScreen() has already listed a new background, and the page goes on top of it.
    const bool backgroundStood = change.opens.empty();
    change.opens.push_back({screenId});
    PropertyList slide = {{"slideDirection", Vector2(0, reverse ? -1 : 1)}};
    // A new background can't stay still behind a slide, so the page appears with it under a fade.
    if (!backgroundStood)
        slide.setValueForKey("widgetSlideIn", false);
    startSlides(slide, backgroundStood ? kNoTransition : ScreenTransition::kFade, std::move(change));
}

void goPreLevelPowerUps(const PowerupOffer& offer) {
    // pushScreen() only queues the popup. The commit below opens it at once, unless the results
    // are open.
    ScreenManager::pushScreen(kScreenPreLevelPowerUps, toProperties(offer));
    if (!ScreenManager::getScreenWithName(kScreenLevelResults))
        ScreenManager::commitScreenChanges();
}

void goLevelSelect(const PropertyList& properties) {
    ScreenChange change = replaceAll(kScreenLevelSelect, properties);
    // A level selection that is already open is replaced by a new one without a fade.
    if (ScreenManager::getScreenWithName(kScreenLevelSelect))
        ScreenManager::change(std::move(change));
    else
        startFade(true, kFadeSeconds, std::move(change));
}

void goLocationMapEditor(const std::string& location) {
    startFade(true, kFadeSeconds, replaceAll(kScreenLocationMapEditor, {{"Location", location}}));
}

void goLocationMapSelect() { startFade(true, kFadeSeconds, replaceAll(kScreenLocationMapSelect, {})); }

void goErrorDialogue(const std::string& textKey) {
    constexpr int kErrorDialogue = 23;
    constexpr int kErrorSound = 12;
    goDialogue({.id = kErrorDialogue,
                .heading = Tessaro::TextManager::getString("WHOOPS"),
                .words = Tessaro::TextManager::getString(textKey)});
    Tessaro::SoundManager::getInstancePtr()->playSound(kErrorSound);
}

void goEditorResult(const LevelResult& result) {
    startIris({.opens = {{kScreenEditorResult, toProperties(result)}}});
}

// Searches from the top and collects what lies above the target. For the stack map, game, pause
// and the target game, `closes` holds only pause and `opens` stays empty, so `properties` go
// unused. If the target is already on top, the change is empty. If it isn't found, the collected
// list is dropped and a new screen replaces everything.
ScreenChange popToScreen(int screenId, const PropertyList& properties) {
    ScreenChange change;
    for (int i = ScreenManager::getStackSize(); i-- > 0;) {
        Tessaro::GameScreen* screen = ScreenManager::getScreenAt(i);
        if (screen->getScreenId() == screenId)
            return change;
        change.closes.push_back(screen);
    }
    return {.closesAll = true, .opens = {{screenId, properties}}};
}

void popToScreenAndCommit(int screenId, const PropertyList& properties) {
    ScreenManager::change(popToScreen(screenId, properties));
}

void rebuildStack(const PropertyList& properties, int dropTop, bool withLoadingText) {
    ScreenChange change = {.closesAll = true};
    // Goes from bottom to top to keep the order. With four screens and a dropTop of 1, screens 0
    // to 2 are reopened. They all get the same `properties`, not the ones they were first opened
    // with, and a dropTop as large as the stack leaves nothing to open.
    for (int i = 0; i < ScreenManager::getStackSize() - dropTop; i++)
        change.opens.push_back({ScreenManager::getScreenAt(i)->getScreenId(), properties});
    startFade(withLoadingText, kFadeSeconds, std::move(change));
}

}
