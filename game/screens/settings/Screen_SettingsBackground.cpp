/*
 * Starts the garden music and draws its layout as a backdrop. Music that is already playing goes
 * on, so coming here doesn't restart it.
 */
#include "game/screens/settings/Screen_SettingsBackground.h"

#include "engine/sound/SoundManager.h"
#include "game/data/settings/AudioSettings.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/ShadedLayers.h"

namespace Fluvo {

Screen_SettingsBackground::Screen_SettingsBackground() : WidgetScreen(kScreenSettingsBackground) {}

void Screen_SettingsBackground::enter() {
    if (!Tessaro::SoundManager::getInstancePtr()->isMusicPlaying())
        Tessaro::SoundManager::getInstancePtr()->playMusic(GameSettings::kGardenMusic);
    loadLayout("/Fluvo/Data/SN_SettingsBackground.xml");
}

void Screen_SettingsBackground::draw(int pass) {
    // Pass 0 adds nothing.
    if (pass != 0)
        drawShadedLayers(mWidgets, mBatch);
}

}
