/*
 * Flips the stored settings for music and sound, and redraws both marks from those settings, so
 * the screen keeps no state of its own.
 */
#include "game/screens/settings/Screen_Audio.h"

#include "engine/sound/SoundManager.h"
#include "game/data/settings/AudioSettings.h"

namespace Fluvo {

namespace {

enum Widgets { kMusic = 4, kMusicMark = 7, kSound = 8, kSoundMark = 11, kDone = 1000, kCover = 1001 };
constexpr int kSwitchSound = 10;

}

Screen_Audio::Screen_Audio() : SettingsPage({kScreenAudio, "screen_audio", "/Fluvo/Data/SN_Audio.xml"}) {
    // Closing the screen makes no button sound.
    setSilentWidgetIds(kDone, kCover);
}

void Screen_Audio::prepare() { _showMarks(); }

void Screen_Audio::_showMarks() {
    mWidgets.neededWidget(kMusicMark).setVisible(GameSettings::isMusicOn());
    mWidgets.neededWidget(kSoundMark).setVisible(GameSettings::areSoundEffectsOn());
}

void Screen_Audio::buttonPressed(int id) {
    if (id == kDone)
        return closeTowel();
    if (id == kMusic) {
        GameSettings::setMusicOn(!GameSettings::isMusicOn());
    } else if (id == kSound) {
        GameSettings::setSoundEffectsOn(!GameSettings::areSoundEffectsOn());
        // Played after the setting has changed, so the new setting applies to it.
        Tessaro::SoundManager::getInstancePtr()->playSound(kSwitchSound);
    }
    // Reads both settings again, whichever was switched.
    _showMarks();
}

}
