#pragma once

#include "engine/core/Message.h"

#include <map>
#include <string>
#include <utility>

namespace Fluvo {

// Keeps the player's rows from one run to the next. It hears every saved row; endFrame() writes those of the
// frame in one go, so that a program that dies at any moment keeps whole frames and loses at most the last.
class ProgressStore : Tessaro::MessageReceiver {
public:
    static constexpr const char* kFile = "/progress.db";   // in the player's library

    // Made when it is missing; a damaged one is put aside, and what can be read of it goes on. What is lost
    // comes from a copy, as old as the last start. On a disk that is full or can't be written, the game goes
    // on with what the file holds, and changes wait until they can be kept. One that is deleted while the
    // game runs is made again, with all that was in it.
    explicit ProgressStore(const std::string& path);
    ~ProgressStore() override;

    // Puts all rows into their tables, once those and the content databases are there. What a new player
    // starts with comes from the content's FirstRunRows.
    void restore();
    void endFrame();
    void clear();                                     // of all but the player's settings
    bool hasToWait() const { return mNextTry > 0; }   // changes are there that the disk refuses

private:
    using RowName = std::pair<std::string, std::string>;   // table, key
    using Rows = std::map<RowName, Tessaro::PropertyList>;

    bool messageRx(Tessaro::Message& message) override;
    bool _open();
    bool _write();
    Rows _salvage();
    bool _writeOnce();
    void _followFile();
    void _readPlayer(Rows& rows);
    static void _read(int database, const char* table, Rows& rows);

    const std::string mPath;
    Rows mChanged;                  // since they were last written
    bool mIsNewBeginning = false;   // which isn't written yet
    double mNextTry = 0;
};

}
