#pragma once

namespace Fluvo::GameSettings {

// Registers the fonts "normal" and "outlined" with the letters of the current language, and the small
// pictures that texts contain. False: they were loaded already, so labels needn't be laid out again.
bool loadFonts();

}
