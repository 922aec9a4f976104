/*
 * Loads the texts, sets the language they are read in, and steps to the next one on request. The
 * language is the saved one, or the device's while the player's row is new.
 */
#include "game/data/Languages.h"

#include "engine/core/Message.h"
#include "engine/files/TextManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/Messages.h"
#include "game/data/PlayerSettings.h"
#include "host/Clock.h"
#include "host/Device.h"

#include <algorithm>
#include <iterator>

namespace Fluvo::GameSettings {

namespace {

using namespace Tessaro;

// The ring that selectNextLanguage walks; a language left out of it isn't supported, even if it
// has texts.
constexpr int kOrder[] = {kEnglish, kSpanish,           kFrench,  kJapanese,           kItalian,   kKorean,
                          kGerman,  kSimplifiedChinese, kRussian, kTraditionalChinese, kPortuguese};

}

void loadTexts() {
    TextManager::clearAllTexts();
    TextManager::loadScriptFile("/Fluvo/Script/WC.txt");
    DataTableRow& chosen = DataTableManager::getInstance()->getPlayerDataRow("PreferredLanguage");
    int language = chosen.isNew() ? TextManager::getLanguageFromCode(Host::Device::language())
                                  : getPlayerValue("PreferredLanguage").asInt();
    // English also stands in for a saved language whose texts are gone.
    TextManager::setCurrentLanguage(TextManager::hasLanguage(language) ? language : int(kEnglish));
}

bool isSupportedLanguage(int language) {
    return std::ranges::count(kOrder, language) != 0 && TextManager::hasLanguage(language);
}

void selectNextLanguage() {
    // A language outside the ring yields its end, and the step then leads to the first entry, as
    // it does from Portuguese. English stops the loop even without texts, so it can't run for
    // ever.
    const int* next = std::ranges::find(kOrder, TextManager::getCurrentLanguage());
    do
        next = next == std::end(kOrder) || next + 1 == std::end(kOrder) ? kOrder : next + 1;
    while (*next != kEnglish && !TextManager::hasLanguage(*next));
    TextManager::setCurrentLanguage(*next);
    savePreferredLanguage();
    // Sent last, so that receivers find the new language already set and saved.
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kLanguageChanged);
}

void savePreferredLanguage() {
    setPlayerValue("PreferredLanguage", TextManager::getCurrentLanguage(),
                   std::to_string(Host::Clock::localTime()));
}

}
