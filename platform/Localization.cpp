/*
 * Picks the device's language if the game supports it, else English, and replaces all texts with
 * those of that language; init() must set the language before loadScripts() reads it back.
 */
#include "platform/Localization.h"

#include "engine/files/TextManager.h"
#include "game/data/PlayerSettings.h"
#include "host/Device.h"

namespace Fluvo {

using namespace Tessaro;

void Localization::init() {
    const int language = TextManager::getLanguageFromCode(Host::Device::language());
    TextManager::setCurrentLanguage(GameSettings::isSupportedLanguage(language) ? language : kEnglish);
    loadScripts();
}

void Localization::loadScripts() {
    const int language = TextManager::getCurrentLanguage();
    TextManager::clearAllTexts();
    TextManager::loadScriptFile("/Fluvo/Script/WC.txt", {language});
}

}
