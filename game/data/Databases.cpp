/*
 * Installs, upgrades and replaces the content databases. Opening and resetting both end by making
 * the game database read-only again, and a reset then tells the tables to read their content anew.
 */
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

}

void allowContentChanges(bool allowed) {
    // Applies to the game database only. The level database stays writable, which addLevelRow()
    // needs to save levels from location files.
    Tessaro::DatabaseManager::executeQuery(kGameDatabase,
                                           allowed ? "PRAGMA query_only = OFF" : "PRAGMA query_only = ON");
}

bool resetGameDatabase() {
    const bool isReset = Tessaro::DatabaseInstaller(kGameDatabase, kFolder, kGame).replace();
    allowContentChanges(false);
    Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGameMessages, Tessaro::kReloadContent);
    return isReset;
}

bool openDatabases() {
    Tessaro::DatabaseInstaller levels(kLevelDatabase, kFolder, "levelinfo.db");
    Tessaro::DatabaseInstaller game(kGameDatabase, kFolder, kGame);
    // open() is called only if replace() fails, so a copy installed earlier can still serve.
    bool opened = levels.replace() || levels.open();
    // A failed statement is logged but doesn't stop the start; the result depends only on whether
    // both databases are open.
    for (const Tessaro::FailedStatement& failed : game.update())
        FluvoGame::getInstancePtr()->logEvent(
            "game_action", {{"context", "update_script"}, {"action", "error"}, {"message", failed.error}});
    allowContentChanges(false);
    return Tessaro::DatabaseManager::isOpen(kGameDatabase) && opened;
}

}
