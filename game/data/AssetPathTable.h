#pragma once

namespace Fluvo::AssetPathTable {

// Tells the AssetManager which files the game names by number.
void registerAssets();

}
