#include "platform/ScreenList.h"

#include "engine/ui/GameScreen.h"
#include "game/screens/menu/Screen_MainMenu.h"
#include "game/screens/menu/Screen_Settings.h"
#include "game/screens/popups/Screen_AgeVerification.h"
#include "game/screens/popups/Screen_Dialogue.h"
#include "game/screens/popups/Screen_ForceUpdate.h"
#include "game/screens/popups/Screen_FullScreenAlert.h"
#include "game/screens/popups/Screen_LoadingOverlay.h"
#include "game/screens/popups/Screen_Notice.h"
#include "game/screens/popups/Screen_PelloriaTerms.h"
#include "game/screens/popups/Screen_TrackingPermission.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/Screen_SimplePopup.h"

namespace Fluvo::ScreenList {

using Tessaro::GameScreen;

namespace {

template <class Screen> std::unique_ptr<GameScreen> make() { return std::make_unique<Screen>(); }
template <ScreenId id> std::unique_ptr<GameScreen> makeNotice() { return std::make_unique<Screen_Notice>(id); }

struct Entry {
    int id;
    Tessaro::ScreenManager::ScreenMaker maker;
};
const Entry kEntries[] = {
    {kScreenAgeVerification, make<Screen_AgeVerification>},
    {kScreenDialogue, make<Screen_Dialogue>},
    {kScreenExpertModePopup, makeNotice<kScreenExpertModePopup>},
    {kScreenFullScreenAlert, make<Screen_FullScreenAlert>},
    {kScreenGateUnlockedPopup, makeNotice<kScreenGateUnlockedPopup>},
    {kScreenLocationUnlockedPopup, makeNotice<kScreenLocationUnlockedPopup>},
    {kScreenMainMenu, make<Screen_MainMenu>},
    {kScreenMysteryDuckPopup, makeNotice<kScreenMysteryDuckPopup>},
    {kScreenSettings, make<Screen_Settings>},
    {kScreenSimplePopup, make<Screen_SimplePopup>},
    {kScreenLoadingOverlay, make<Screen_LoadingOverlay>},
    {kScreenRemoveEnergy, makeNotice<kScreenRemoveEnergy>},
    {kScreenPelloriaTerms, make<Screen_PelloriaTerms>},
    {kScreenTrackingPermission, make<Screen_TrackingPermission>},
    {kScreenForceUpdate, make<Screen_ForceUpdate>},
};

}

Tessaro::ScreenManager::ScreenMaker find(int screenId) {
    for (const Entry& entry : kEntries)
        if (entry.id == screenId)
            return entry.maker;
    return nullptr;
}

}
