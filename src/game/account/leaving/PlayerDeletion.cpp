#include "PlayerDeletion.h"

#include "packages/FileManagement/FileSystem.h"

namespace fs = std::filesystem;

static constexpr auto markFile = "player-deleted", requestFile = "player-leaving";

static bool Write(const fs::path& playerFolder, const char* file, const char* text) {
    auto saved = UnencryptedFileSystem(playerFolder).SaveFile(file, text);
    if (!saved) Log(LogLevel::Error, saved.error().ToText());
    return saved.has_value();
}

void PlayerDeletion::NoteRequest(const fs::path& playerFolder) {
    Write(playerFolder, requestFile, "The server is asked to forget this player.");
}

// A mark that is still there could not be finished, and would only bring the same again.
bool PlayerDeletion::WasRequested(const fs::path& playerFolder) {
    return fs::exists(playerFolder / requestFile) && !fs::exists(playerFolder / markFile);
}

bool PlayerDeletion::Mark(const fs::path& playerFolder) {
    return Write(playerFolder, markFile, "Everything about this player is to be removed.");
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
