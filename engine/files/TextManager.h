#pragma once

#include <string>
#include <vector>

namespace Tessaro {

// The languages of the game's text tables. Their numbers are saved in databases, so they must not change.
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

// All texts that the player can see, by key and language.
namespace TextManager {

// The text in the current language, or in the given one. If it is missing, the result is "KEY*L*" (no texts
// in that language) or "KEY*S*" (none with that key). StringHelper::replaceTokens fills in numbers and names.
std::string getString(const std::string& key);
std::string getString(const std::string& key, int language);
bool hasString(const std::string& key);

bool hasLanguage(int language);   // whether texts in it have been loaded
int getCurrentLanguage();
void setCurrentLanguage(int language);

// Adds the texts of a tab-separated table to those already there. Its first line contains "TEXT_ID" and the
// names of the languages. Only the given languages are read, or all if none are given. If exactly one is
// given, it becomes the current language.
bool loadScriptFile(const std::string& path, const std::vector<int>& languages = {});
bool readScript(std::string_view table, const std::vector<int>& languages = {});
void clearAllTexts();

// Finds a language by the name of its column in text tables, such as "frenchna".
bool getLanguageFromName(const std::string& name, int& language);
int getLanguageFromCode(const std::string& code);   // "fr" gives kFrench, unknown codes kEnglish
std::string getLanguageName(int language);          // such as "FRENCHNA"
std::string getLanguageCode(int language);
std::string getCurrentLanguageCode();

}

}
