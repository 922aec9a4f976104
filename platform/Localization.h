#pragma once

// Which language the game speaks, and its texts.
namespace Fluvo::Localization {

void init();          // the language of the device, or English
void loadScripts();   // the texts of the current language, with those of downloaded content

}
