#pragma once

// What the editors and the shell tell each other, beside game/data/Messages.h.
namespace Fluvo::Messages {

enum EditorId {
    kListFiles = 1004,      // "extension", "dir" or "FolderSize", "Folder0" ...; answered with kFilesListed
    kFetchLevel = 1005,     // "levelfile", "FolderSize", "Folder0" ...; answered by the next one
    kLevelFetched = 1009,   // "Level", "MetaFile"
    kShapeSaved = 1012,     // "src", "path", "fileName"
    kLevelSaved = 1013,     // "metafile"
    kLocationSaved = 1014   // "fileID", "fileName"
};

constexpr int kLeaveEditorQuestion = 516;   // beside those in game/data/Messages.h

}
