#include "engine/app/DatabaseInstaller.h"

#include "engine/app/ArchiveDescription.h"
#include "engine/core/Logger.h"
#include "engine/core/StringHelper.h"
#include "engine/files/FileHelper.h"
#include "engine/files/FileManager.h"
#include "host/Folders.h"

#include <filesystem>

namespace Tessaro {

namespace {

constexpr const char* kTag = "Tessaro.DatabaseInstaller";
constexpr int kUnreadable = -1;
// A connection number that no other code uses.
constexpr int kPrivateConnection = 1 << 30;

int versionOf(int database) {
    DatabaseIterator found(database, "SELECT Value FROM Settings WHERE Name = 'DatabaseVersion'");
    return found.next() ? found.getIntAtIndex(0) : kUnreadable;
}

bool isSound(int database) {
    DatabaseIterator check(database, "PRAGMA quick_check(1)");
    return check.next() && check.getStringAtIndex(0) == "ok";
}

FileReadResult readShipped(const std::string& path) {
    return FileManager::getInstancePtr()->readFile(path, [](const std::string& bytes) {
        const bool isWhole = !bytes.empty() && DatabaseManager::openCopy(bytes, kPrivateConnection) &&
                             isSound(kPrivateConnection);
        DatabaseManager::closeDatabase(kPrivateConnection);
        return isWhole;
    });
}

bool exists(const std::string& path) {
    std::error_code error;   // without access to the folder, the file counts as missing
    return std::filesystem::exists(path, error);
}

int versionOf(const std::string& path) {
    if (!exists(path) || !DatabaseManager::openDatabase(path, kPrivateConnection))
        return kUnreadable;
    int version = isSound(kPrivateConnection) ? versionOf(kPrivateConnection) : kUnreadable;
    DatabaseManager::closeDatabase(kPrivateConnection);
    return version;
}

// A script may add a column or table that already exists. These errors are ignored; others, such as a full
// disk, aren't.
bool isForgiven(const FailedStatement& failed) {
    constexpr int kDoesNotFit = 1;   // SQLITE_ERROR
    return failed.code == kDoesNotFit && (StringHelper::contains(failed.statement, "ALTER") ||
                                          StringHelper::contains(failed.statement, "CREATE"));
}

}

DatabaseInstaller::DatabaseInstaller(int database, const std::string& folder, const std::string& name)
    : mDatabase(database), mFolder(folder), mName(name),
      mInstalled(StringHelper::appendPath(Host::folders().library, name)) {}

bool DatabaseInstaller::open() { return DatabaseManager::openDatabase(mInstalled, mDatabase); }

int DatabaseInstaller::getInstalledVersion() const { return versionOf(mInstalled); }

bool DatabaseInstaller::replace() {
    const FileReadResult shipped = readShipped(mFolder + mName);
    return shipped && _install(shipped.bytes);
}

bool DatabaseInstaller::_install(const std::string& bytes) {
    DatabaseManager::closeDatabase(mDatabase);
    // Unfinished changes of the old file must not be applied to the new one.
    std::error_code error;
    for (const char* rest : {"-journal", "-wal", "-shm"})
        std::filesystem::remove(mInstalled + rest, error);
    // The file may still be unreadable, because some network drives have no locks.
    return (FileHelper::writeFile(mInstalled, bytes) && open() && isSound(mDatabase)) ||
           DatabaseManager::openCopy(bytes, mDatabase);
}

std::vector<FailedStatement> DatabaseInstaller::update() {
    int installed = getInstalledVersion();
    if (installed == kUnreadable) {
        if (exists(mInstalled))
            Logger::printf(kTag, Logger::Error, "updateDatabaseAt: version comparison failure\n");
        replace();
        return {};
    }
    const FileReadResult file = readShipped(mFolder + mName);
    const bool canRead = file && DatabaseManager::openCopy(file.bytes, kPrivateConnection);
    const int shipped = canRead ? versionOf(kPrivateConnection) : kUnreadable;
    DatabaseManager::closeDatabase(kPrivateConnection);

    std::vector<FailedStatement> failed;
    open();
    if (installed >= shipped)
        return failed;
    if (DatabaseManager::isReadOnly(mDatabase))
        _install(DatabaseManager::readBytes(mDatabase));   // the folder may be writable
    const char* const kShipped = "shipped";
    DatabaseManager::attachCopy(file.bytes, mDatabase, kShipped);
    for (int version = installed; version < shipped && failed.empty(); ++version)
        failed = _runStep(version);
    DatabaseManager::detach(mDatabase, kShipped);
    return failed;
}

std::vector<FailedStatement> DatabaseInstaller::_runStep(int version) {
    std::string step = std::to_string(version) + "_" + std::to_string(version + 1);
    std::string scripts = mFolder + "UpdateScripts/";
    FileReadResult script = FileManager::getInstancePtr()->readFile(scripts + "update_db_" + step + ".sql");

    DatabaseManager::executeQuery(mDatabase, "BEGIN");
    std::vector<FailedStatement> failed = DatabaseManager::runScript(mDatabase, script.bytes, true);
    std::erase_if(failed, isForgiven);
    if (failed.empty() && versionOf(mDatabase) != version + 1)
        failed.push_back({step, "the script doesn't set the new version"});
    DatabaseManager::executeQuery(mDatabase, failed.empty() ? "COMMIT" : "ROLLBACK");

    std::string files = scripts + "vrax_update_" + step + ".xml";
    if (failed.empty() && FileManager::getInstancePtr()->fileExists(files))
        ArchiveDescription::load(files, Host::folders().library + "/VRAX/Content");
    Logger::printf(kTag, failed.empty() ? Logger::Info : Logger::Error, "%s: update %s %s\n", mName.c_str(),
                   step.c_str(), failed.empty() ? "done" : "failed");
    return failed;
}

}
