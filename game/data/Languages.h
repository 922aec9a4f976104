#pragma once

namespace Fluvo::GameSettings {

// Reads all texts and goes on in the language that the player chose, else that of the device, else English.
void loadTexts();

// The languages that have texts, in the order in which the settings screen goes through them. Labels change
// with Messages::kLanguageChanged.
void selectNextLanguage();
bool isSupportedLanguage(int language);
void savePreferredLanguage();

}
