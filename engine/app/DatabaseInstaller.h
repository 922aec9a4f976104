#pragma once

#include "engine/data/DatabaseManager.h"

#include <string>
#include <vector>

namespace Tessaro {

// A database ships with the game, and the game uses a copy of it in the player's library folder. When a new
// version is shipped, numbered scripts update the copy, so that it keeps its rows. The folder UpdateScripts
// beside the shipped database has one script for each version, such as update_db_5_6.sql. A version may also
// have a file such as vrax_update_5_6.xml, which ArchiveDescription loads after the script.
//
// Scripts can read the shipped database as "shipped": INSERT INTO Ducks SELECT * FROM shipped.Ducks.
class DatabaseInstaller {
public:
    // `database` is the number under which the copy is opened. `folder` contains the shipped database, and
    // ends with a slash.
    DatabaseInstaller(int database, const std::string& folder, const std::string& name);

    // Replaces the copy by the shipped database and opens it, in memory if the copy can't be written. False
    // if the shipped database is missing or damaged; the old copy then stays.
    bool replace();

    // Updates the copy to the shipped version and opens it. A copy that is missing or can't be read is
    // replaced. If a script fails, the copy stays at the version before that script, and the script's errors
    // are returned.
    std::vector<FailedStatement> update();

    bool open();
    int getInstalledVersion() const;

private:
    bool _install(const std::string& bytes);   // opens them in memory if the copy can't be written
    std::vector<FailedStatement> _runStep(int version);

    int mDatabase;
    std::string mFolder;
    std::string mName;
    std::string mInstalled;
};

}
