#pragma once

namespace Fluvo {

// Installs and opens the two content databases. The level database is always replaced by the shipped one, the
// game database is upgraded. False: one of them can't be opened.
bool openDatabases();

// Replaces the game database by the shipped one. The player's progress is kept. False: there is no shipped
// one.
bool resetGameDatabase();

// The game itself must not write to its content, because progress belongs to the player's tables. Only
// downloads may change it.
void allowContentChanges(bool allowed);

}
