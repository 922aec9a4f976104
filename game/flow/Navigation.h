#pragma once

#include "engine/core/PropertyList.h"
#include "engine/ui/ScreenChange.h"
#include "game/ui/ScreenArguments.h"
#include "game/ui/ScreenIds.h"

namespace Fluvo {

using Tessaro::PropertyList;
using Tessaro::Vector2;

// Opens and closes screens. Each function requests one change, some of them with a transition. The change
// happens as a whole, or not at all.
namespace ScreenSettings {

enum class Cover { None, Fade, Wipe };

struct MainMenuEntry {
    bool firstLoad = false;   // right after the start of the program: no transition
    bool wipe = false;
    bool reloadAtlases = false;
    bool asksAgain = false;   // asks the questions of the first start again, after a reset
};
void goMainMenu(MainMenuEntry entry = {});
void goLocationMap(const MapVisit& visit, Cover cover = Cover::Fade);
void goGameScreen(const LevelChoice& level, const PlayOptions& options, bool popAll);
void goBackToGameScreen();   // to retry the level
void goLevelResults(const LevelResult& result);
void goSettings(bool hasNewLanguage = false);
void goSettingsPage(int screenId, bool reverse);
// If the results are open, the popup only opens with the next screen change.
void goPreLevelPowerUps(const PowerupOffer& offer);
void goLevelSelect(const PropertyList& properties);
void goLocationMapEditor(const std::string& location);
void goLocationMapSelect();
void goEditorResult(const LevelResult& result);

// Opens a screen on top of the others, without a transition or under a fade.
void goPopup(ScreenId id, const PropertyList& properties = {});
void goWithFade(ScreenId id, const PropertyList& properties = {});

// Opens a popup that grows out of this place on the screen.
inline void goPopup(ScreenId id, Vector2 origin) {
    goPopup(id, PropertyList{{"PresentationOrigin", origin}});
}

inline void goAchievementEarnedPopup(const std::string& achievement) {
    goPopup(kScreenAchievementEarnedPopup, {{"ACH_ID", achievement}});
}
inline void goAgeVerification() { goPopup(kScreenAgeVerification); }
inline void goAudio() { goPopup(kScreenAudio); }
inline void goCollectiblePopup(int thing) { goPopup(kScreenCollectiblePopup, {{"CollectibleID", thing}}); }
inline void goCredits(Vector2 origin) { goPopup(kScreenCredits, origin); }
inline void goDialogue(const Dialogue& d) { goPopup(kScreenDialogue, toProperties(d)); }
inline void goDresser(const DresserVisit& v) { goPopup(kScreenScrollGroupTransition, toProperties(v)); }
void goErrorDialogue(const std::string& textKey);
inline void goEnergy(const EnergyRequest& r) { goPopup(kScreenEnergy, toProperties(r)); }
inline void goExpertModePopup() { goPopup(kScreenExpertModePopup); }
inline void goForceUpdate() { goPopup(kScreenForceUpdate); }
inline void goGateLockedPopup(const GateNotice& n) { goPopup(kScreenGateLockedPopup, toProperties(n)); }
inline void goGateUnlockedPopup(const GateNotice& n) { goPopup(kScreenGateUnlockedPopup, toProperties(n)); }
inline void goGlobalUI() { goPopup(kScreenGlobalUI); }
inline void goHelp() { goPopup(kScreenHelp); }
void goHint(const LevelChoice& level);
inline void goLanguages(Vector2 origin) { goPopup(kScreenLanguages, origin); }
inline void goLegal(Vector2 origin) { goPopup(kScreenLegal, origin); }
inline void goLevelPopup(const LevelOffer& o) { goPopup(kScreenLevelPopup, toProperties(o)); }
inline void goLocationUnlockedPopup(const GateNotice& n) {
    goPopup(kScreenLocationUnlockedPopup, toProperties(n));
}
inline void goLockedPopup(const GateNotice& n) { goPopup(kScreenLockedPopup, toProperties(n)); }
inline void goMyDuckies(const DresserVisit& v = {}) { goPopup(kScreenMyDuckies, toProperties(v)); }
inline void goMysteryDuckPopup() { goPopup(kScreenMysteryDuckPopup); }
inline void goNetworkErrorPopup() { goPopup(kScreenNetworkErrorPopup); }
void goPause(const LevelChoice& level);
inline void goPelloriaTerms() { goPopup(kScreenPelloriaTerms); }
inline void goPerformanceTest() { goPopup(kScreenPerformanceTest); }
inline void goRewardProcessingPopup() { goPopup(kScreenRewardProcessingPopup); }
inline void goSettingsProfile(bool reverse) { goSettingsPage(kScreenSettingsProfile, reverse); }
inline void goSettingsProfilePage(Vector2 origin) { goPopup(kScreenSettingsProfile, origin); }
inline void goSimplePopup(const News& n) { goPopup(kScreenSimplePopup, toProperties(n)); }
inline void goTrackingPermission() { goPopup(kScreenTrackingPermission); }

void goGameScreenWithFade(const LevelChoice& level, const PlayOptions& options);
inline void goOverWorldMapV2() { goWithFade(kScreenOverWorldMapV2); }
inline void goStampCard() { goWithFade(kScreenStampCard); }
void goRemoveEnergy();

// Closes all screens above `screenId`. If that screen isn't on the stack, a new one replaces all screens.
// popToScreen() only returns the change, popToScreenAndCommit() also requests it.
Tessaro::ScreenChange popToScreen(int screenId, const PropertyList& properties);
void popToScreenAndCommit(int screenId, const PropertyList& properties);

// Replaces each open screen by a new one of its kind, but closes the topmost `dropTop` screens. Use it after
// a change that open screens ignore.
void rebuildStack(const PropertyList& properties, int dropTop, bool withLoadingText);

}

}
