#pragma once

namespace Fluvo::GameSettings {

void loadTexts();        // all of them, also those of downloads; the language stays
void chooseLanguage();   // at the start: what the player chose, else that of the device, else English

// The languages that have texts, in the order in which the settings screen goes through them. Labels change
// with Messages::kLanguageChanged.
void selectNextLanguage();
bool isSupportedLanguage(int language);
void savePreferredLanguage();

}
