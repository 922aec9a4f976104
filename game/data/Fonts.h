#pragma once

namespace Fluvo::GameSettings {

// Registers "normal" and "outlined", with the letters of the current language and the small pictures that
// stand in texts. False when they are there already: then no label needs to be laid out anew.
bool loadFonts();

}
