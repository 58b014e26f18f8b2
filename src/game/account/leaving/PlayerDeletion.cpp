#include "PlayerDeletion.h"

#include "packages/FileManagement/FileSystem.h"

namespace fs = std::filesystem;

static constexpr auto markFile = "player-deleted";

bool PlayerDeletion::Mark(const fs::path& playerFolder) {
    auto saved = UnencryptedFileSystem(playerFolder).SaveFile(markFile, "The server has forgotten this player.");
    if (!saved) Log(LogLevel::Error, saved.error().ToText());
    return saved.has_value();
}

// The mark goes last.  Links are removed, and not followed.
void PlayerDeletion::Finish(const fs::path& playerFolder) {
    if (playerFolder.empty() || !fs::exists(playerFolder / markFile)) return;
    std::error_code error;
    fs::remove_all(FileSystem::GetCanonicalPath(playerFolder) + ".reports", error);  // of crashes, with his id in them
    for (auto& entry : fs::directory_iterator(playerFolder))
        if (entry.path().filename() != markFile && !error) fs::remove_all(entry.path(), error);
    if (!error) fs::remove(playerFolder / markFile, error);
    if (error) Log(LogLevel::Error, "not everything about the deleted player could be removed: " + error.message());
}
