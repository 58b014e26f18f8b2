/*
 * Keeps the locks as record locks on single bytes of one file, and the server's notice as JSON
 * beside it. All changes of a lock go through Set, which never waits; WaitFor repeats it until a
 * deadline.
 */
#include "ServerFolder.h"

#include "packages/FileManagement/FileSystem.h"

#include <fcntl.h>
#include <filesystem>
#include <thread>

static constexpr auto noticeFile = "running.json";

ServerFolder::ServerFolder(std::string given) : path(std::filesystem::absolute(given)) {
    // Only a folder made just now gets its permissions set; an existing one keeps its own.
    if (std::filesystem::create_directories(path))
        std::filesystem::permissions(path, std::filesystem::perms::owner_all);
    descriptor = open((path + "/locks").c_str(), O_RDWR | O_CREAT, 0600);
    if (descriptor < 0) throw std::system_error(errno, std::generic_category(), path);
}

std::string ServerFolder::DefaultPath() {
    auto variable = [](const char* name) { return std::string(std::getenv(name) ? std::getenv(name) : ""); };
    if (std::string given = variable("BREVLIN_SERVER_FOLDER"); !given.empty()) return given;
    std::string share = variable("XDG_DATA_HOME"), home = variable("HOME");
    return (!share.empty() ? share : (home.empty() ? "." : home) + "/.local/share") + "/brevlin-server";
}

// Each lock is the one byte at its enum value, so Server at 0 and Games at 1 are held apart. The
// file may stay empty: bytes beyond its end can be locked.
static struct flock RangeOf(ServerFolder::Lock lock, short kind) {
    return {.l_type = kind, .l_whence = SEEK_SET, .l_start = off_t(lock), .l_len = 1};
}

bool ServerFolder::Set(Lock lock, short kind) {
    struct flock range = RangeOf(lock, kind);
    return fcntl(descriptor, F_SETLK, &range) == 0;
}

void ServerFolder::WaitFor(Lock lock, short kind) {
    auto end = std::chrono::steady_clock::now() + 30s;
    while (!Set(lock, kind)) {
        if (std::chrono::steady_clock::now() > end)
            throw std::runtime_error(fmt::format("process {} does not let go of {}", HolderOf(lock).value_or(0), path));
        std::this_thread::sleep_for(2ms);
    }
}

bool ServerFolder::TryTake(Lock lock) { return Set(lock, F_WRLCK); }
void ServerFolder::Take(Lock lock) { WaitFor(lock, F_WRLCK); }
void ServerFolder::Share(Lock lock) { WaitFor(lock, F_RDLCK); }
void ServerFolder::Release(Lock lock) { Set(lock, F_UNLCK); }

std::optional<int> ServerFolder::HolderOf(Lock lock) const {
    // Asks as if for an exclusive lock, so a holder that shares it is found too. Locks of this
    // same process are not reported.
    struct flock range = RangeOf(lock, F_WRLCK);
    if (fcntl(descriptor, F_GETLK, &range) < 0 || range.l_type == F_UNLCK) return std::nullopt;
    return range.l_pid;
}

void ServerFolder::Publish(const Notice& notice) const {
    if (auto saved = UnencryptedFileSystem(path).SaveFile(noticeFile, PrintJson(ToJson(notice), true)); !saved)
        throw std::runtime_error(saved.error().ToText());
}

std::optional<ServerFolder::Notice> ServerFolder::ReadNotice() const {
    try {
        Notice notice;
        FromJson(ParseJson(UnencryptedFileSystem(path).LoadFile(noticeFile).value_or("")), notice);
        return notice;
    } catch (const DataError&) { return std::nullopt; }
}
