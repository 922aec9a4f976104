#pragma once

#include <span>

namespace Fluvo::GameSettings {

void loadTexts();        // also from downloads; doesn't change the current language
void chooseLanguage();   // at the start: the player's choice, else the device's language, else English

// All languages of the game, in the order in which the settings show them.
std::span<const int> getLanguages();

// These two save the choice and send Messages::kLanguageChanged, which updates all labels.
void selectLanguage(int language);
void selectNextLanguage();   // skips languages without texts
bool isSupportedLanguage(int language);
void savePreferredLanguage();

}
