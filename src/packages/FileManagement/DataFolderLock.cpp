/*
 * Takes an exclusive lock on a file named after the data folder, and holds it through an open
 * descriptor until it is destroyed.
 */
#include "DataFolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

DataFolderLock::DataFolderLock(const std::string& folder) {
    if (folder.empty()) return;
    // Two spellings of one folder must lead to one lock file, or both games would get their lock.
    UnencryptedFileSystem files(FileSystem::GetCanonicalPath(folder));
    std::string path = files.GetBasePath() + ".lock";
    (void)files.CreateDirectory(FileSystem::GetDirectoryName(path));
    descriptor = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (descriptor >= 0 && flock(descriptor, LOCK_EX | LOCK_NB) == 0) {
        // Only under the lock is it certain that no other game is still writing these.
        files.DeleteTemporaryFiles();
    } else if (errno == EWOULDBLOCK) {
        close(descriptor);
        throw std::runtime_error(fmt::format("Another game is using {}. Close it, or give this one a folder of its own "
                                             "with BREVLIN_DATA_FOLDER.",
                                             files.GetBasePath()));
    } else {
        Log(LogLevel::Warn,
            "The data folder can't be locked: " + FileError{path, {errno, std::generic_category()}}.ToText());
    }
}

DataFolderLock::~DataFolderLock() {
    // Closing the descriptor gives up the lock; the file itself stays.
    if (descriptor >= 0) close(descriptor);
}
