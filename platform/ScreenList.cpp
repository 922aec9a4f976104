/*
 * Connects the numbers of screens with the functions that create them, in one constant table.
 * find() only looks up a maker, so a screen comes into being when the caller runs that maker.
 * StartUp hands find() to the ScreenManager as one of its loaders. Every row but that of
 * kScreenCollectibles uses one of two templates; that one has a function of its own, because its
 * class depends on the player's progress.
 */
#include "platform/ScreenList.h"

#include "engine/ui/GameScreen.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/play/Screen_Game.h"
#include "game/screens/collection/Screen_Achievements.h"
#include "game/screens/collection/Screen_Collectibles.h"
#include "game/screens/collection/Screen_ScrollGroupTransition.h"
#include "game/screens/collection/Screen_StampCard.h"
#include "game/screens/collection/Screen_VexoGallery.h"
#include "game/screens/developer/Screen_AchievementTest.h"
#include "game/screens/developer/Screen_AnimationTest.h"
#include "game/screens/developer/Screen_DebugInfoOverlay.h"
#include "game/screens/developer/Screen_DebugUnlock.h"
#include "game/screens/developer/Screen_PerformanceTest.h"
#include "game/screens/map/Screen_LocationMap.h"
#include "game/screens/map/Screen_OverWorldMap.h"
#include "game/screens/menu/Screen_GameTransition.h"
#include "game/screens/menu/Screen_MainMenu.h"
#include "game/screens/menu/Screen_MenuBackground.h"
#include "game/screens/popups/Screen_AchievementEarnedPopup.h"
#include "game/screens/popups/Screen_AgeVerification.h"
#include "game/screens/popups/Screen_CollectiblePopup.h"
#include "game/screens/popups/Screen_Dialogue.h"
#include "game/screens/popups/Screen_Energy.h"
#include "game/screens/popups/Screen_ForceUpdate.h"
#include "game/screens/popups/Screen_FullScreenAlert.h"
#include "game/screens/popups/Screen_GateLockedPopup.h"
#include "game/screens/popups/Screen_Help.h"
#include "game/screens/popups/Screen_Hint.h"
#include "game/screens/popups/Screen_KeyGateLockedPopup.h"
#include "game/screens/popups/Screen_LevelPopup.h"
#include "game/screens/popups/Screen_LoadingOverlay.h"
#include "game/screens/popups/Screen_Notice.h"
#include "game/screens/popups/Screen_Pause.h"
#include "game/screens/popups/Screen_PelloriaTerms.h"
#include "game/screens/popups/Screen_PreLevel.h"
#include "game/screens/popups/Screen_RewardProcessingPopup.h"
#include "game/screens/popups/Screen_TrackingPermission.h"
#include "game/screens/popups/Screen_VisualHints.h"
#include "game/screens/results/Screen_LevelResults.h"
#include "game/screens/settings/Screen_Audio.h"
#include "game/screens/settings/Screen_Credits.h"
#include "game/screens/settings/Screen_CustomerService.h"
#include "game/screens/settings/Screen_Languages.h"
#include "game/screens/settings/Screen_Legal.h"
#include "game/screens/settings/Screen_Nickname.h"
#include "game/screens/settings/Screen_Settings.h"
#include "game/screens/settings/Screen_SettingsBackground.h"
#include "game/screens/settings/Screen_SettingsProfile.h"
#include "game/screens/settings/Screen_SettingsReset.h"
#include "game/screens/video/Screen_Video.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/Screen_SimplePopup.h"

namespace Fluvo::ScreenList {

using Tessaro::GameScreen;

namespace {

// A maker takes no arguments, so the class is a template parameter, and each instance is a plain
// function that fits into the table. The class needs a default constructor. The new screen belongs
// to the caller.
template <class Screen> std::unique_ptr<GameScreen> make() { return std::make_unique<Screen>(); }
// For classes that are used for several ids.
template <class Screen, ScreenId id> std::unique_ptr<GameScreen> makeAs() {
    // The id is a template argument because a maker has no parameter to receive it. The screen
    // learns its id from here and not from the row, so both must agree: find() goes by the first
    // kScreenPause in its row, and Screen_Pause is constructed with the second.
    return std::make_unique<Screen>(id);
}

// The place of the player is read when the screen is made, not when the table is built or
// searched. The same id can therefore give one class now and the other later in the same run.
std::unique_ptr<GameScreen> makeCollectibles() {
    if (GameSettings::playerPlace().isInSecondStory)
        return std::make_unique<Screen_VexoGallery>();
    // This class also serves kScreenMyDuckies, so it has to be told which of the two it is.
    return std::make_unique<Screen_Collectibles>(kScreenCollectibles);
}

// One row: the id that find() compares, and the maker that it returns for it.
struct Entry {
    int id;
    Tessaro::ScreenManager::ScreenMaker maker;
};
// The first match wins, so an id that was listed twice would only use its upper row; otherwise the
// order doesn't matter. A class for several ids has a row for each of them, as Screen_Notice has
// for kScreenExpertModePopup and kScreenRemoveEnergy. Screen_Energy and Screen_Help have one row
// and still use makeAs, since that passes the id to their constructors.
const Entry kEntries[] = {
    {kScreenAchievements, make<Screen_Achievements>},
    {kScreenCollectibles, makeCollectibles},
    {kScreenMyDuckies, makeAs<Screen_Collectibles, kScreenMyDuckies>},
    {kScreenHint, make<Screen_Hint>},
    {kScreenRewardProcessingPopup, make<Screen_RewardProcessingPopup>},
    {kScreenStampCard, make<Screen_StampCard>},
    {kScreenScrollGroupTransition, make<Screen_ScrollGroupTransition>},
    {kScreenAchievementEarnedPopup, make<Screen_AchievementEarnedPopup>},
    {kScreenAchievementTest, make<Screen_AchievementTest>},
    {kScreenAgeVerification, make<Screen_AgeVerification>},
    {kScreenAnimationTest, make<Screen_AnimationTest>},
    {kScreenDebugInfoOverlay, make<Screen_DebugInfoOverlay>},
    {kScreenDebugUnlock, make<Screen_DebugUnlock>},
    {kScreenCollectiblePopup, make<Screen_CollectiblePopup>},
    {kScreenDialogue, make<Screen_Dialogue>},
    {kScreenEnergy, makeAs<Screen_Energy, kScreenEnergy>},
    {kScreenExpertModePopup, makeAs<Screen_Notice, kScreenExpertModePopup>},
    {kScreenFullScreenAlert, make<Screen_FullScreenAlert>},
    {kScreenGame, make<Screen_Game>},
    {kScreenGameTransition, make<Screen_GameTransition>},
    {kScreenGateLockedPopup, makeAs<Screen_GateLockedPopup, kScreenGateLockedPopup>},
    {kScreenGateUnlockedPopup, makeAs<Screen_Notice, kScreenGateUnlockedPopup>},
    {kScreenHelp, makeAs<Screen_Help, kScreenHelp>},
    {kScreenLocationMap, make<Screen_LocationMap>},
    {kScreenKeyGateLockedPopup, make<Screen_KeyGateLockedPopup>},
    {kScreenLevelPopup, make<Screen_LevelPopup>},
    {kScreenLevelResults, make<Screen_LevelResults>},
    {kScreenOverWorldMap, makeAs<Screen_OverWorldMap, kScreenOverWorldMap>},
    {kScreenOverWorldMapV2, makeAs<Screen_OverWorldMap, kScreenOverWorldMapV2>},
    {kScreenLocationUnlockedPopup, makeAs<Screen_Notice, kScreenLocationUnlockedPopup>},
    {kScreenLockedPopup, makeAs<Screen_GateLockedPopup, kScreenLockedPopup>},
    {kScreenMainMenu, make<Screen_MainMenu>},
    {kScreenMenuBackground, make<Screen_MenuBackground>},
    {kScreenMysteryDuckPopup, makeAs<Screen_Notice, kScreenMysteryDuckPopup>},
    {kScreenPerformanceTest, make<Screen_PerformanceTest>},
    {kScreenPreLevelPowerUps, makeAs<Screen_PreLevel, kScreenPreLevelPowerUps>},
    {kScreenSettings, make<Screen_Settings>},
    {kScreenAudio, make<Screen_Audio>},
    {kScreenCredits, make<Screen_Credits>},
    {kScreenCustomerService, make<Screen_CustomerService>},
    {kScreenLanguages, make<Screen_Languages>},
    {kScreenLegal, make<Screen_Legal>},
    {kScreenNickname, make<Screen_Nickname>},
    {kScreenSettingsBackground, make<Screen_SettingsBackground>},
    {kScreenSettingsProfile, make<Screen_SettingsProfile>},
    {kScreenSettingsReset, make<Screen_SettingsReset>},
    {kScreenSimplePopup, make<Screen_SimplePopup>},
    {kScreenLoadingOverlay, make<Screen_LoadingOverlay>},
    {kScreenRemoveEnergy, makeAs<Screen_Notice, kScreenRemoveEnergy>},
    {kScreenPause, makeAs<Screen_Pause, kScreenPause>},
    {kScreenPauseMenu, makeAs<Screen_Pause, kScreenPauseMenu>},
    {kScreenPelloriaTerms, make<Screen_PelloriaTerms>},
    {kScreenTrackingPermission, make<Screen_TrackingPermission>},
    {kScreenForceUpdate, make<Screen_ForceUpdate>},
    {kScreenVideo, make<Screen_Video>},
    {kScreenVisualHints, make<Screen_VisualHints>},
};

}

// Compares the rows from the top and returns the maker without running it, so asking for a screen
// creates nothing. For kScreenPauseMenu it passes the row of kScreenPause and returns the maker
// that constructs Screen_Pause with kScreenPauseMenu.
Tessaro::ScreenManager::ScreenMaker find(int screenId) {
    for (const Entry& entry : kEntries)
        if (entry.id == screenId)
            return entry.maker;
    // Null isn't an error here: StartUp registers a second lookup, EditorScreens::find, beside
    // this one.
    return nullptr;
}

}
