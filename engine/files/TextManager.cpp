/*
 * Holds the game's texts by language and key, and reads them from tab-separated tables. The
 * table's header decides which language each column fills; the cells after it then go into one
 * shared map, which the lookups read. Lookups without a language use the current one, which is set
 * directly or by loading a table for exactly one language. Loading adds to the texts already there
 * and replaces those with the same key.
 */
#include "engine/files/TextManager.h"

#include "engine/core/Logger.h"
#include "engine/core/StringHelper.h"
#include "engine/files/FileManager.h"

#include <algorithm>
#include <map>

namespace Tessaro::TextManager {

namespace {

struct LanguageEntry {
    const char* name;
    const char* code;
    // Names in both lists must be in lower case, since findLanguage() converts only the name it
    // looks for.
    std::vector<const char*> headers;   // names of its column in text tables
    std::vector<const char*> devices;   // device languages that select it
};

const char* const kNoName = "UNKNOWN LANGUAGE";

// The index is the language's number. 3 and 8 are columns of old tables and can't be selected.
const LanguageEntry kLanguages[] = {
    {"ENGLISH_NTSC", "en", {"english", "english_ntsc", "dialogue", "text_string"}, {"en"}},
    {"ENGLISH_PAL", "en", {"english_pal"}, {}},
    {"FRENCHNA", "fr", {"frenchna"}, {"fr"}},
    {kNoName, "en", {"french", "french_ntsc"}, {}},
    {"FRENCH_PAL", "fr", {"french_pal"}, {}},
    {"ITALIAN", "it", {"italian"}, {"it"}},
    {"GERMAN", "de", {"german"}, {"de"}},
    {"SPANISHLATINAMERICA", "es", {"spanishlatinamerica"}, {"es"}},
    {kNoName, "en", {"spanish", "spanish_ntsc"}, {}},
    {"CASTILIANSPANISH", "es-sp", {"castilianspanish", "spanish_pal"}, {"es-sp"}},
    {"AMERICAN", "en", {"american"}, {}},
    {"JAPANESE", "ja", {"japanese"}, {"ja"}},
    {"KOREAN", "ko", {"korean"}, {"ko"}},
    {"CHINESE - SIMPLIFIED", "zh-Hans", {"chinesesimple", "chinese - simplified"}, {"zh-hans"}},
    {"CHINESE - TRADITIONAL", "zh-Hant", {"chinesetraditional", "chinese - traditional"}, {"zh-hant"}},
    {"RUSSIAN", "ru", {"russian"}, {"ru"}},
    {"DUTCH", "nl", {"dutch"}, {"nl"}},
    {"CZECH", "cs", {"czech"}, {"cs"}},
    {"POLISH", "pl", {"polish"}, {"pl"}},
    {"PORTUGUESE_BRAZILIAN", "pt", {"brazilianportuguese", "portuguese_brazilian"}, {"pt", "pt-pt"}},
};

const LanguageEntry& entryOf(int language) {
    static const LanguageEntry sUnknown = {kNoName, "en", {}, {}};
    return language >= 0 && language < int(std::size(kLanguages)) ? kLanguages[language] : sUnknown;
}

// The member pointer selects the list to search, so headers and device codes share this code. The
// first match wins, and `missing` is returned if there is none.
int findLanguage(std::vector<const char*> LanguageEntry::*names, const std::string& name, int missing) {
    std::string lower = StringHelper::toLowerCase(name);
    for (const LanguageEntry& language : kLanguages)
        if (std::ranges::count(language.*names, lower))
            return int(&language - kLanguages);
    return missing;
}

using Texts = std::map<std::string, std::string>;
std::map<int, Texts> sTexts;
int sCurrentLanguage = kEnglish;

// Uses find() instead of [], which would create an empty language that hasLanguage() then reports
// as loaded. The pointer is valid until the texts are cleared.
const std::string* findText(const std::string& key, int language) {
    auto texts = sTexts.find(language);
    if (texts == sTexts.end())
        return nullptr;
    auto text = texts->second.find(key);
    return text == texts->second.end() ? nullptr : &text->second;
}

}

std::string getString(const std::string& key) { return getString(key, sCurrentLanguage); }

std::string getString(const std::string& key, int language) {
    if (key.empty())
        return {};
    if (const std::string* text = findText(key, language))
        return *text;
    // The mark shows on screen what is absent: "PLAY*S*" means that the language is loaded but
    // lacks the text, "PLAY*L*" that the language has no texts at all.
    return key + (hasLanguage(language) ? "*S*" : "*L*");
}

bool hasString(const std::string& key) { return !key.empty() && findText(key, sCurrentLanguage); }

bool hasLanguage(int language) { return sTexts.count(language) != 0; }
int getCurrentLanguage() { return sCurrentLanguage; }
// The language needn't be loaded; until it is, getString() returns marked keys.
void setCurrentLanguage(int language) { sCurrentLanguage = language; }

bool loadScriptFile(const std::string& path, const std::vector<int>& languages) {
    FileReadResult file = FileManager::getInstancePtr()->readFile(path);
    return file && readScript(file.bytes, languages);
}

bool readScript(std::string_view table, const std::vector<int>& languages) {
    std::size_t headerEnd = std::min(table.find_first_of("\r\n"), table.size());
    std::string_view header = table.substr(0, headerEnd);
    // Some editors put a byte order mark first, which would spoil the comparison with TEXT_ID.
    if (header.starts_with("\xEF\xBB\xBF"))
        header.remove_prefix(3);
    std::vector<std::string> cells = StringHelper::split(header, '\t');
    if (cells.empty() || cells[0] != "TEXT_ID") {
        Logger::printf("Tessaro", Logger::Error, "the first cell of a text table isn't TEXT_ID\n");
        return false;
    }
    constexpr int kSkipped = -1;   // a column that isn't read
    // Column 0 holds the keys, so its entry is only a placeholder that keeps the indexes equal to
    // those of the header.
    std::vector<int> columns = {kSkipped};
    for (std::size_t i = 1; i < cells.size(); ++i) {
        int language = kUnknownLanguage;
        getLanguageFromName(cells[i], language);
        bool wanted = languages.empty() || std::ranges::count(languages, language);
        columns.push_back(wanted ? language : kSkipped);
    }

    // Cells end with a tab, since a text may contain line breaks. Line breaks before a text don't belong to
    // it.
    std::string_view body = table.substr(std::min(headerEnd + 1, table.size()));
    // Happens before the cells are read, so the language changes even if no text follows.
    if (languages.size() == 1 && !body.empty())
        sCurrentLanguage = languages[0];
    std::string key;
    // With two columns, "PLAY\tPlay\t\nQUIT\tQuit\t" gives PLAY as key, "Play" as text, and then
    // "\nQUIT", which loses its line break and becomes the next key. Rows are told apart only by
    // counting cells, so a missing tab shifts all that follow. Anything after the last tab is
    // dropped.
    for (std::size_t column = 0, tab; (tab = body.find('\t')) != body.npos; body.remove_prefix(tab + 1)) {
        std::string cell(body.substr(0, tab));
        std::erase(cell, '\r');
        cell.erase(0, std::min(cell.find_first_not_of('\n'), cell.size()));
        if (column == 0)
            key = std::move(cell);
        else if (columns[column] != kSkipped)
            sTexts[columns[column]][key] = std::move(cell);
        column = (column + 1) % columns.size();
    }
    return true;
}

// The current language stays selected.
void clearAllTexts() { sTexts.clear(); }

bool getLanguageFromName(const std::string& name, int& language) {
    // Also written on failure, when it becomes kUnknownLanguage.
    language = findLanguage(&LanguageEntry::headers, name, kUnknownLanguage);
    return language != kUnknownLanguage;
}

int getLanguageFromCode(const std::string& code) {
    // The whole code has to match, in upper or lower case; one that isn't listed selects kEnglish.
    return findLanguage(&LanguageEntry::devices, code, kEnglish);
}

std::string getLanguageName(int language) { return entryOf(language).name; }
// Several languages share a code, such as "en" for 0 and 1, so a code can't be turned back into
// the same number.
std::string getLanguageCode(int language) { return entryOf(language).code; }
std::string getCurrentLanguageCode() { return getLanguageCode(sCurrentLanguage); }

}
