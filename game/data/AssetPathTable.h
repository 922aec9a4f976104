#pragma once

namespace Fluvo::AssetPathTable {

// Gives the files in content/assets.txt their numbers. The game's own code uses paths instead.
void registerAssets();

}
