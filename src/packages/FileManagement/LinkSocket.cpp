/*
 * Passes links between two starts of the game over a Unix datagram socket that lies beside the
 * data folder. The constructor binds it, Receive empties its queue, and the destructor removes it.
 * HandOver is the other end and sends one link as one datagram. Both ends take the path from
 * PathFor, so different spellings of a folder lead to the same socket.
 */
#include "LinkSocket.h"

#include "FileSystem.h"

#include <fcntl.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/un.h>
#include <unistd.h>

static constexpr std::size_t longestLink = 4096;

namespace {
// An address holds only 107 letters, so it leads through the open folder, however long that folder's name is.
struct SocketAddress {
    explicit SocketAddress(const std::string& path)
        : folder(open(FileSystem::GetDirectoryName(path).c_str(), O_PATH | O_DIRECTORY | O_CLOEXEC)) {
        // The path works only while the folder is open, so this object has to live until bind or
        // sendto returns.
        std::string name = fmt::format("/proc/self/fd/{}/{}", folder, FileSystem::GetFileNameFromPath(path));
        // copy adds no terminator; the zeroed array and the byte kept free supply it.
        name.copy(address.sun_path, sizeof address.sun_path - 1);
    }
    ~SocketAddress() {
        if (folder >= 0) close(folder);
    }
    const sockaddr* Get() const { return reinterpret_cast<const sockaddr*>(&address); }

    int folder;
    sockaddr_un address = {.sun_family = AF_UNIX, .sun_path = {}};
};
}

static std::string PathFor(const std::string& folder) { return FileSystem::GetCanonicalPath(folder) + ".link"; }

LinkSocket::LinkSocket(const std::string& folder) {
    if (folder.empty()) return;
    path = PathFor(folder);
    unlink(path.c_str());  // of a game that was killed: whoever makes a socket holds the folder's lock
    descriptor = socket(AF_UNIX, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    // Gives the socket file mode 0600. The mask holds for the whole process, so it is put back
    // right after bind.
    const mode_t before = umask(0177);
    const bool isBound = bind(descriptor, SocketAddress(path).Get(), sizeof(sockaddr_un)) == 0;
    const std::error_code error(errno, std::generic_category());
    umask(before);
    if (!isBound) Log(LogLevel::Warn, "No links from later starts: " + FileError{path, error}.ToText());
}

LinkSocket::~LinkSocket() {
    if (descriptor < 0) return;
    close(descriptor);
    unlink(path.c_str());
}

std::vector<std::string> LinkSocket::Receive() {
    std::vector<std::string> links;
    // The spare byte shows what is too long: of 5000 bytes recv returns 4097, which is dropped
    // rather than cut.
    std::string link(longestLink + 1, '\0');
    for (ssize_t size; descriptor >= 0 && (size = recv(descriptor, link.data(), link.size(), 0)) >= 0;)
        if (size > 0 && std::size_t(size) <= longestLink) links.push_back(link.substr(0, std::size_t(size)));
    return links;
}

bool LinkSocket::HandOver(const std::string& folder, const std::string& link) {
    if (folder.empty() || link.size() > longestLink) return false;
    const int descriptor = socket(AF_UNIX, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    const SocketAddress address(PathFor(folder));
    // With no socket bound there, or with its queue full, sendto returns -1, which gives false.
    const bool isSent =
        sendto(descriptor, link.data(), link.size(), 0, address.Get(), sizeof(sockaddr_un)) == ssize_t(link.size());
    close(descriptor);
    return isSent;
}
