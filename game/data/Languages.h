#pragma once

#include <span>

namespace Fluvo::GameSettings {

void loadTexts();        // all of them, also those of downloads; the language stays
void chooseLanguage();   // at the start: what the player chose, else that of the device, else English

// All languages of the game, in the order in which the settings show them.
std::span<const int> getLanguages();

// Saved; labels change with Messages::kLanguageChanged.
void selectLanguage(int language);
void selectNextLanguage();   // that has texts
bool isSupportedLanguage(int language);
void savePreferredLanguage();

}
