#pragma once

#include "engine/data/DatabaseManager.h"

#include <string>
#include <vector>

namespace Tessaro {

// A database ships with the game and is used as a copy in the player's library folder. When the game brings a
// newer one, the copy keeps its rows and is led up to it by numbered scripts, one for each version:
// UpdateScripts/update_db_5_6.sql beside the shipped database, and vrax_update_5_6.xml for files. A script
// finds the shipped one's tables under "shipped": INSERT INTO Ducks SELECT * FROM shipped.Ducks.
class DatabaseInstaller {
public:
    DatabaseInstaller(int database, const std::string& folder, const std::string& name);   // "/Fluvo/Data/"

    // The shipped one, fresh, and open; in memory where the disk takes no copy. False, and the old copy
    // stays, when there is none.
    bool replace();

    // The copy, made when it is missing or can't be read, led up to the shipped version, and open. A step
    // that fails leaves it at the version before; its errors are answered.
    std::vector<FailedStatement> update();

    bool open();
    int getInstalledVersion() const;

private:
    std::vector<FailedStatement> _runStep(int version);

    int mDatabase;
    std::string mFolder;
    std::string mName;
    std::string mInstalled;
};

}
