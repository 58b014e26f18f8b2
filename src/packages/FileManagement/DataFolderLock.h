#pragma once
#include "FileSystem.h"

// Keeps a second game out of a data folder for as long as it lives.  The lock is on a file beside the folder, and the
// system releases it when the process ends, however it ends.
class DataFolderLock {
public:
    // Throws, with a message for the player, if another game has the folder.  Otherwise it clears away the temporary
    // files of a game that was killed.  Nothing is locked for an empty name, or where the lock's file can't be made.
    explicit DataFolderLock(const std::string& folder);
    ~DataFolderLock();
    DataFolderLock(const DataFolderLock&) = delete;

private:
    int descriptor = -1;
};
