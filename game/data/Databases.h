#pragma once

namespace Fluvo {

// Installs and opens the two content databases: the levels always as they ship, the game's own copy upgraded.
// False when one of them can't be opened.
bool openDatabases();

// The game's own one as it ships; the player keeps what he has reached. False when there is none.
bool resetGameDatabase();

}
