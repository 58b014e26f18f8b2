#pragma once
#include <filesystem>

// Removes everything about the player from this device, once the server has forgotten him or a tester wants it.  The
// files go when no game is using them: whatever ends the game after the mark was left, the next start finishes the
// work.
namespace PlayerDeletion {
void NoteRequest(const std::filesystem::path& playerFolder);  // before the server is asked: its answer may never come
bool WasRequested(const std::filesystem::path& playerFolder);
bool Mark(const std::filesystem::path& playerFolder);    // false: the disk refused, and everything stays
void Finish(const std::filesystem::path& playerFolder);  // nothing without a mark
}
