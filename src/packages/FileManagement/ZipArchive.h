#pragma once
#include <filesystem>

struct ZipLimits {
    std::uint64_t mostBytes = 512 << 20;  // of all files together: a small archive can hold any size
    std::uint64_t mostEntries = 20'000;
};

// Unpacks an archive from outside into a new folder, piece by piece; call it from a worker thread.  What would lie
// outside the folder is left out, and links become plain files.  Throws DataError or std::system_error, and then leaves
// what it has written so far.
void UnpackZipArchive(const std::filesystem::path& archive, const std::filesystem::path& folder, ZipLimits limits = {});

// An archive of these contents, by their paths.  The same ones always give the same bytes.
std::string MakeZipArchive(const std::map<std::string, std::string>& files);
