#pragma once

#include "engine/core/PropertyList.h"
#include "engine/ui/ScreenChange.h"
#include "game/flow/ScreenArguments.h"
#include "game/ui/ScreenIds.h"

namespace Fluvo {

using Tessaro::PropertyList;
using Tessaro::Vector2;

// The way from screen to screen. Each function asks for one change, at once or under the transition that
// belongs to it; it happens as a whole, or not at all. The properties are handed to the new screen.
namespace ScreenSettings {

enum class Cover { None, Fade, Wipe };

struct MainMenuEntry {
    bool firstLoad = false;   // right after the start of the program: no transition
    bool wipe = false;
    bool reloadAtlases = false;
};
void goMainMenu(MainMenuEntry entry = {}, PropertyList properties = {});
void goLocationMap(const MapVisit& visit, Cover cover = Cover::Fade);
void goGameScreen(const LevelChoice& level, const PlayOptions& options, bool popAll);
void goBackToGameScreen();   // for another try at its level
void goLevelResults(const LevelResult& result);
void goSettings(bool wipe, const PropertyList& properties = {});
void goSettingsPage(int screenId, bool reverse, const PropertyList& properties = {});
void goPreLevelPowerUps(const PowerupOffer& offer);   // with the results on screen, they release it
void goLevelSelect(const PropertyList& properties);
void goLocationMapEditor(const PropertyList& properties);
void goLocationMapSelect(const PropertyList& properties);
void goEditorResult(const LevelResult& result);

// A popup, or another screen on top of those there are, without a transition or under a fade.
void goPopup(ScreenId id, const PropertyList& properties = {});
void goWithFade(ScreenId id, const PropertyList& properties = {});

// The dresser, at one of its pages: finds, ducks or achievements. It glides in first, out of the widget
// "WidgetPressed" of "CurrentScreen" where these are given.
void goDresser(ScreenId page, PropertyList properties = {});

inline void goAchievementEarnedPopup(const PropertyList& p) { goPopup(kScreenAchievementEarnedPopup, p); }
inline void goAgeVerification(const PropertyList& p = {}) { goPopup(kScreenAgeVerification, p); }
inline void goAudio(const PropertyList& p = {}) { goPopup(kScreenAudio, p); }
inline void goCollectiblePopup(const PropertyList& p) { goPopup(kScreenCollectiblePopup, p); }
inline void goCredits(const PropertyList& p = {}) { goPopup(kScreenCredits, p); }
inline void goDialogue(const PropertyList& p) { goPopup(kScreenDialogue, p); }
void goErrorDialogue(const std::string& textKey);
inline void goEnergy(const EnergyRequest& r) { goPopup(kScreenEnergy, toProperties(r)); }
inline void goExpertModePopup() { goPopup(kScreenExpertModePopup); }
inline void goForceUpdate(const PropertyList& p = {}) { goPopup(kScreenForceUpdate, p); }
inline void goGateLockedPopup(const GateNotice& n) { goPopup(kScreenGateLockedPopup, toProperties(n)); }
inline void goGateUnlockedPopup(const GateNotice& n) { goPopup(kScreenGateUnlockedPopup, toProperties(n)); }
inline void goGlobalUI(const PropertyList& p = {}) { goPopup(kScreenGlobalUI, p); }
inline void goHelp() { goPopup(kScreenHelp); }
void goHint(const LevelChoice& level);
inline void goLanguages(const PropertyList& p = {}) { goPopup(kScreenLanguages, p); }
inline void goLegal(const PropertyList& p = {}) { goPopup(kScreenLegal, p); }
inline void goLevelPopup(const LevelOffer& o) { goPopup(kScreenLevelPopup, toProperties(o)); }
inline void goLocationUnlockedPopup() { goPopup(kScreenLocationUnlockedPopup); }
inline void goMyDuckies(const PropertyList& p = {}) { goPopup(kScreenMyDuckies, p); }
inline void goMysteryDuckPopup() { goPopup(kScreenMysteryDuckPopup); }
inline void goNetworkErrorPopup(const PropertyList& p) { goPopup(kScreenNetworkErrorPopup, p); }
void goPause(const LevelChoice& level);
inline void goPelloriaTerms(const PropertyList& p = {}) { goPopup(kScreenPelloriaTerms, p); }
inline void goPerformanceTest() { goPopup(kScreenPerformanceTest); }
inline void goRewardProcessingPopup(const PropertyList& p) { goPopup(kScreenRewardProcessingPopup, p); }
inline void goSettingsProfile(bool reverse) { goSettingsPage(kScreenSettingsProfile, reverse); }
inline void goSettingsProfilePage(const PropertyList& p = {}) { goPopup(kScreenSettingsProfile, p); }
inline void goSimplePopup(const PropertyList& p) { goPopup(kScreenSimplePopup, p); }
inline void goTrackingPermission(const PropertyList& p = {}) { goPopup(kScreenTrackingPermission, p); }

void goGameScreenWithFade(const LevelChoice& level, const PlayOptions& options);
inline void goOverWorldMapV2() { goWithFade(kScreenOverWorldMapV2); }
inline void goStampCard(const PropertyList& p = {}) { goWithFade(kScreenStampCard, p); }
void goRemoveEnergy();

// Back to a screen on the stack, or, if there is none, to a new one in place of all. The first only says how.
Tessaro::ScreenChange popToScreen(int screenId, const PropertyList& properties);
void popToScreenAndCommit(int screenId, const PropertyList& properties);

// Builds the stack anew without its top screens, for what can't change while it lives.
void rebuildStack(const PropertyList& properties, int dropTop, bool withLoadingText);

}

}
