#include "game/screens/settings/Screen_SettingsBackground.h"

#include "engine/sound/SoundManager.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/ShadedLayers.h"

namespace Fluvo {

Screen_SettingsBackground::Screen_SettingsBackground() : WidgetScreen(kScreenSettingsBackground) {}

void Screen_SettingsBackground::enter() {
    constexpr int kMusic = 0;
    if (!Tessaro::SoundManager::getInstancePtr()->isMusicPlaying())
        Tessaro::SoundManager::getInstancePtr()->playMusic(kMusic);
    loadLayout("/Fluvo/Data/SN_SettingsBackground.xml");
}

void Screen_SettingsBackground::draw(int pass) {
    if (pass != 0)
        drawShadedLayers(mWidgets, mBatch);
}

}
