#pragma once

#include "engine/core/PropertyList.h"
#include "engine/ui/ScreenChange.h"
#include "game/ui/ScreenIds.h"

namespace Fluvo {

using Tessaro::PropertyList;
using Tessaro::Vector2;

// The way from screen to screen. Each function asks for one change, at once or under the transition that
// belongs to it; it happens as a whole, or not at all. The properties are handed to the new screen.
namespace ScreenSettings {

enum class Cover { None, Fade, LongFade, Wipe };

struct MainMenuEntry {
    bool firstLoad = false;   // right after the start of the program: no transition
    bool wipe = false;
    bool reloadAtlases = false;
};
void goMainMenu(MainMenuEntry entry = {}, PropertyList properties = {});
void goLocationMap(const PropertyList& properties, Cover cover = Cover::Fade, bool withLoadingText = true);
void goGameScreen(const PropertyList& properties, bool popAll);
void goLevelResults(const PropertyList& properties);
void goSettings(bool wipe, const PropertyList& properties = {});
void goSettingsPage(int screenId, bool reverse, const PropertyList& properties = {});
void goPreLevelPowerUps(const PropertyList& properties);   // with the results on screen, they release it
void goLevelSelect(const PropertyList& properties);
void goLocationMapEditor(const PropertyList& properties);
void goLocationMapSelect(const PropertyList& properties);
void goEditorResult(const PropertyList& properties);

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
inline void goEnergy(const PropertyList& p) { goPopup(kScreenEnergy, p); }
inline void goExpertModePopup(const PropertyList& p) { goPopup(kScreenExpertModePopup, p); }
inline void goForceUpdate(const PropertyList& p = {}) { goPopup(kScreenForceUpdate, p); }
inline void goGateLockedPopup(const PropertyList& p) { goPopup(kScreenGateLockedPopup, p); }
inline void goGateUnlockedPopup(const PropertyList& p) { goPopup(kScreenGateUnlockedPopup, p); }
inline void goGlobalUI(const PropertyList& p = {}) { goPopup(kScreenGlobalUI, p); }
inline void goHelp(const PropertyList& p) { goPopup(kScreenHelp, p); }
inline void goHint(const PropertyList& p) { goPopup(kScreenHint, p); }
inline void goLanguages(const PropertyList& p = {}) { goPopup(kScreenLanguages, p); }
inline void goLegal(const PropertyList& p = {}) { goPopup(kScreenLegal, p); }
inline void goLevelPopup(const PropertyList& p) { goPopup(kScreenLevelPopup, p); }
inline void goLocationUnlockedPopup(const PropertyList& p) { goPopup(kScreenLocationUnlockedPopup, p); }
inline void goLockedPopup(const PropertyList& p) { goPopup(kScreenLockedPopup, p); }
inline void goMyDuckies(const PropertyList& p = {}) { goPopup(kScreenMyDuckies, p); }
inline void goMysteryDuckPopup(const PropertyList& p) { goPopup(kScreenMysteryDuckPopup, p); }
inline void goNetworkErrorPopup(const PropertyList& p) { goPopup(kScreenNetworkErrorPopup, p); }
inline void goPause(const PropertyList& p = {}) { goPopup(kScreenPause, p); }
inline void goPelloriaTerms(const PropertyList& p = {}) { goPopup(kScreenPelloriaTerms, p); }
inline void goPerformanceTest() { goPopup(kScreenPerformanceTest); }
inline void goRewardProcessingPopup(const PropertyList& p) { goPopup(kScreenRewardProcessingPopup, p); }
inline void goSettingsProfile(bool reverse) { goSettingsPage(kScreenSettingsProfile, reverse); }
inline void goSettingsProfilePage(const PropertyList& p = {}) { goPopup(kScreenSettingsProfile, p); }
inline void goSimplePopup(const PropertyList& p) { goPopup(kScreenSimplePopup, p); }
inline void goTrackingPermission(const PropertyList& p = {}) { goPopup(kScreenTrackingPermission, p); }

inline void goGameScreenWithFade(const PropertyList& p) { goWithFade(kScreenGame, p); }
inline void goOverWorldMapV2(const PropertyList& p) { goWithFade(kScreenOverWorldMapV2, p); }
inline void goStampCard(const PropertyList& p = {}) { goWithFade(kScreenStampCard, p); }
void goRemoveEnergy(const PropertyList& properties);

// Back to a screen on the stack, or, if there is none, to a new one in place of all. The first only says how.
Tessaro::ScreenChange popToScreen(int screenId, const PropertyList& properties);
void popToScreenAndCommit(int screenId, const PropertyList& properties);

// Builds the stack anew without its top screens, for what can't change while it lives.
void rebuildStack(const PropertyList& properties, int dropTop, bool withLoadingText);

}

}
