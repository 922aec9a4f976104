/*
 * Hands the asset list, which is compiled in as a string literal, to the asset manager.
 */
#include "game/data/AssetPathTable.h"

#include "engine/data/AssetManager.h"

namespace Fluvo::AssetPathTable {

void registerAssets() {
    static constexpr char kAssets[] =
#include "content/assets.txt"
        ;
    Tessaro::AssetManager::addAssets(kAssets);
}

}
