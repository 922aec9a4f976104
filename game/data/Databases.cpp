#include "game/data/Databases.h"

#include "engine/app/DatabaseInstaller.h"
#include "game/data/DataTableManager.h"
#include "game/data/FluvoGame.h"

namespace Fluvo {

bool openDatabases() {
    const char* const kFolder = "/Fluvo/Data/";
    Tessaro::DatabaseInstaller levels(kLevelDatabase, kFolder, "levelinfo.db");
    Tessaro::DatabaseInstaller game(kGameDatabase, kFolder, "odwin.db");
    bool opened = levels.replace() || levels.open();
    for (const Tessaro::FailedStatement& failed : game.update())
        FluvoGame::getInstancePtr()->logEvent(
            "game_action", {{"context", "update_script"}, {"action", "error"}, {"message", failed.error}});
    return Tessaro::DatabaseManager::isOpen(kGameDatabase) && opened;
}

}
