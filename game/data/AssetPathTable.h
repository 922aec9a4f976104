#pragma once

namespace Fluvo::AssetPathTable {

// Tells the AssetManager which files the game refers to by number.
void registerAssets();

}
