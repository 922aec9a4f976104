/*
 * Fills two databases in memory from the shipped SQL scripts and gives tests the table manager
 * through operator->. The destructor closes both databases, so code that reads them has to run
 * while the instance exists.
 */
#pragma once

#include "engine/data/AchievementManager.h"
#include "engine/data/DatabaseManager.h"
#include "engine/files/FileHelper.h"
#include "game/data/DataTableManager.h"

#include <gtest/gtest.h>

#include <string>

// The game's tables in memory, with the content as it ships and a new player. SOURCE_FOLDER is the project's
// folder.
class TestTables {
public:
    // mTables is constructed before this body and destroyed after the destructor's body, so both
    // happen while this instance has no database open.
    TestTables() {
        _open(Fluvo::kGameDatabase, "odwin");
        _open(Fluvo::kLevelDatabase, "levelinfo");
    }
    ~TestTables() {
        Tessaro::AchievementManager::getInstancePtr()->forgetAchievements();
        for (int database : {Fluvo::kGameDatabase, Fluvo::kLevelDatabase})
            Tessaro::DatabaseManager::closeDatabase(database);
    }
    Fluvo::DataTableManager* operator->() { return &mTables; }

private:
    static void _open(int database, const std::string& name) {
        std::string script = SOURCE_FOLDER "/content/Fluvo/Data/" + name + ".db.sql";
        EXPECT_TRUE(Tessaro::DatabaseManager::openDatabase(":memory:", database));
        EXPECT_TRUE(
            Tessaro::DatabaseManager::runScript(database, *Tessaro::FileHelper::readFile(script)).empty());
    }

    Fluvo::DataTableManager mTables;
};
