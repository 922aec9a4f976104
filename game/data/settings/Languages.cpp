/*
 * Fills the TextManager with the texts of the languages and decides which language is current.
 * Texts are read in layers: the game's tables first, then additional scripts from the download
 * folder. chooseLanguage() and selectNextLanguage() ask which languages have texts, so loadTexts()
 * has to run before them. A change through selectLanguage() is saved and then announced to the
 * rest of the game.
 */
#include "game/data/settings/Languages.h"

#include "engine/core/Logger.h"
#include "engine/core/Message.h"
#include "engine/files/FileHelper.h"
#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/Messages.h"
#include "game/data/settings/PlayerSettings.h"
#include "host/Clock.h"
#include "host/Device.h"
#include "host/Folders.h"

#include <algorithm>
#include <filesystem>
#include <iterator>
#include <set>

namespace Fluvo::GameSettings {

namespace {

using namespace Tessaro;

// English has to be first: selectNextLanguage() returns to the start of this list and relies on
// stopping there.
constexpr int kOrder[] = {kEnglish, kSpanish,           kFrench,  kJapanese,           kItalian,   kKorean,
                          kGerman,  kSimplifiedChinese, kRussian, kTraditionalChinese, kPortuguese};

// A download may be incomplete, so the game's own table is read first and fills the gaps.
void loadTable(const std::string& name) {
    FileManager* files = FileManager::getInstancePtr();
    const std::string own = Host::folders().bundle + "/Content/Fluvo/Script/" + name;
    const FileReadResult table = files->readFile("/Fluvo/Script/" + name);
    // If readFile() has found the game's own file, the names are equal and the table is read only
    // once, below.
    if (table.name != own && files->fileExists(own))
        TextManager::loadScriptFile(own);
    if (table)
        TextManager::readScript(table.bytes);
}

// Returns the one that the player prefers among those that the game has.
int getLanguageOfDevice() {
    // The first match wins. Converting the language back must give the same code, which rejects
    // codes that were merely mapped to some other language.
    for (const std::string& code : Host::Device::languages())
        if (const int language = TextManager::getLanguageFromCode(code);
            TextManager::getLanguageCode(language) == code && TextManager::hasLanguage(language))
            return language;
    return kEnglish;
}

}

void loadTexts() {
    TextManager::clearAllTexts();
    // Must be read first, since the loop below asks hasLanguage() to find out which tables are
    // still needed.
    loadTable("WC.txt");
    for (int language : kOrder)   // languages that aren't in WC.txt have their own tables
        if (!TextManager::hasLanguage(language))
            loadTable("WC-" + TextManager::getLanguageCode(language) + ".txt");
    std::set<std::string> downloads;   // sorted, so that the same file always wins
    std::error_code error;
    const std::string folder = Host::folders().library + "/RVT/RVTAssets/Content/Fluvo/Scripts";
    // Because of `error`, a folder that doesn't exist gives an empty loop instead of an exception.
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder, error))
        if (file.path().extension() == ".txt")
            downloads.insert(file.path());
    for (const std::string& path : downloads) {
        Logger::printf("Odwin", Logger::Info, "loading additional script: %s\n", path.c_str());
        TextManager::readScript(FileHelper::readFile(path).value_or(""));
    }
}

void chooseLanguage() {
    DataTableRow& chosen = DataTableManager::getInstance()->getPlayerDataRow("PreferredLanguage");
    // A new row means that no choice is stored. The device's language isn't saved here, so the
    // device is asked again at the next start unless a choice has been saved by then.
    int language = chosen.isNew() ? getLanguageOfDevice() : getPlayerValue("PreferredLanguage").asInt();
    // The stored language may have no texts now, so English replaces it.
    TextManager::setCurrentLanguage(TextManager::hasLanguage(language) ? language : int(kEnglish));
}

std::span<const int> getLanguages() { return kOrder; }

bool isSupportedLanguage(int language) {
    return std::ranges::count(kOrder, language) != 0 && TextManager::hasLanguage(language);
}

// The order matters: savePreferredLanguage() stores whatever is current, and receivers of the
// message should find the new language in place.
void selectLanguage(int language) {
    TextManager::setCurrentLanguage(language);
    savePreferredLanguage();
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kLanguageChanged);
}

void selectNextLanguage() {
    const int* next = std::ranges::find(kOrder, TextManager::getCurrentLanguage());
    // Moves at least one step. After the last language, or from one that isn't in kOrder, it
    // continues at the start. It accepts English even without texts, so the loop ends.
    do
        next = next == std::end(kOrder) || next + 1 == std::end(kOrder) ? kOrder : next + 1;
    while (*next != kEnglish && !TextManager::hasLanguage(*next));
    selectLanguage(*next);
}

void savePreferredLanguage() {
    // The number is the language, and the text holds the local time of the choice.
    setPlayerValue("PreferredLanguage", TextManager::getCurrentLanguage(),
                   std::to_string(Host::Clock::localTime()));
}

}
