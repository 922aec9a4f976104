#include "game/data/Databases.h"

#include "engine/app/DatabaseInstaller.h"
#include "engine/core/Message.h"
#include "engine/data/DataTable.h"
#include "game/data/DataTableManager.h"
#include "game/data/FluvoGame.h"

namespace Fluvo {

namespace {

constexpr const char* kFolder = "/Fluvo/Data/";
constexpr const char* kGame = "odwin.db";

// The game must not write to its content; progress belongs to the player's tables.
void forbidChanges() { Tessaro::DatabaseManager::executeQuery(kGameDatabase, "PRAGMA query_only = ON"); }

}

bool resetGameDatabase() {
    const bool isReset = Tessaro::DatabaseInstaller(kGameDatabase, kFolder, kGame).replace();
    forbidChanges();
    Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGameMessages, Tessaro::kReloadContent);
    return isReset;
}

bool openDatabases() {
    Tessaro::DatabaseInstaller levels(kLevelDatabase, kFolder, "levelinfo.db");
    Tessaro::DatabaseInstaller game(kGameDatabase, kFolder, kGame);
    bool opened = levels.replace() || levels.open();
    for (const Tessaro::FailedStatement& failed : game.update())
        FluvoGame::getInstancePtr()->logEvent(
            "game_action", {{"context", "update_script"}, {"action", "error"}, {"message", failed.error}});
    forbidChanges();
    return Tessaro::DatabaseManager::isOpen(kGameDatabase) && opened;
}

}
