#pragma once

#include "engine/core/Message.h"

#include <map>
#include <string>
#include <utility>

namespace Fluvo {

// Saves the player's progress in a file. Each changed table row arrives as a message, and endFrame() writes
// all rows that changed in the frame in one transaction. If the program is killed, at most the last frame is
// lost.
class ProgressStore : Tessaro::MessageReceiver {
public:
    static constexpr const char* kFile = "/progress.db";   // in Host::folders().library

    // A missing or empty file is filled from the last backup. A damaged file is renamed, and everything
    // readable is copied to a new one; the rest comes from the backup. If the disk is full or read-only, the
    // game goes on with what the file holds, and changes wait until they can be written. If the file is
    // deleted while the game runs, it is created again with all its rows.
    explicit ProgressStore(const std::string& path);
    ~ProgressStore() override;

    // Fills the player's data tables from the file. The tables must exist and the game database must be open.
    // Rows that the player doesn't have yet come from that database's table FirstRunRows.
    void restore();
    void endFrame();
    void makeBackup();   // also made at the start and at the end
    void clear();        // keeps only the settings, the language and the nickname
    bool hasToWait() const { return mNextTry > 0; }   // the disk refuses changes

private:
    using RowName = std::pair<std::string, std::string>;   // table, key
    using Rows = std::map<RowName, Tessaro::PropertyList>;

    bool messageRx(Tessaro::Message& message) override;
    bool _open();
    bool _write();
    Rows _salvage();
    bool _writeOnce();
    void _noteWritten();
    void _followFile();
    void _readPlayer(Rows& rows);
    static void _read(int database, const char* table, Rows& rows);

    const std::string mPath;
    Rows mChanged;           // since the last write
    Rows mWritten;           // since the last backup, in case the file gets lost or damaged
    bool mIsReset = false;   // clear() hasn't been written yet
    double mNextTry = 0;
};

}
