#pragma once

#include <string>
#include <vector>

namespace Tessaro {

// The languages that the game's tables name; the numbers stand in saved rows.
enum Language {
    kEnglish = 0,
    kFrench = 2,
    kItalian = 5,
    kGerman = 6,
    kSpanish = 7,
    kJapanese = 11,
    kKorean = 12,
    kSimplifiedChinese = 13,
    kTraditionalChinese = 14,
    kRussian = 15,
    kPortuguese = 19,
    kUnknownLanguage = 20
};

// Every text that the player reads, by key and language.
namespace TextManager {

// In the current language, or the one given. What is missing shows as its key: "KEY*L*" when the language has
// no table, "KEY*S*" when its table lacks the key.
std::string getString(const std::string& key);
std::string getString(const std::string& key, int language);
bool hasString(const std::string& key);

bool hasLanguage(int language);   // texts for it were read
int getCurrentLanguage();
void setCurrentLanguage(int language);

// Adds a table's texts to those already there: tab-separated, "TEXT_ID" and the languages' names in the first
// line. Only the given languages are kept; a single one becomes the current one.
bool loadScriptFile(const std::string& path, const std::vector<int>& languages = {});
bool readScript(std::string_view table, const std::vector<int>& languages = {});
void clearAllTexts();

bool getLanguageFromName(const std::string& name, int& language);   // as tables name it, "frenchna"
int getLanguageFromCode(const std::string& code);                   // as devices name it, "fr"
std::string getLanguageName(int language);                          // "FRENCHNA"
std::string getLanguageCode(int language);
std::string getCurrentLanguageCode();

}

}
