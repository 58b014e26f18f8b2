// Any bytes, as a downloaded archive.
#include "packages/FileManagement/TemporaryFolder.h"
#include "packages/FileManagement/ZipArchive.h"

#include <cstdlib>
#include <fstream>

namespace fs = std::filesystem;

// Stores the input in a temporary folder, unpacks it under small limits and then walks the whole
// folder. It aborts on a path that is not expected there, on a symbolic link, or when the unpacked
// files are larger together than the limit.
extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size) {
    static constexpr ZipLimits limits{.mostBytes = 1 << 20, .mostEntries = 100};
    static const TemporaryFolder folder;
    const fs::path archive = folder.path + "/archive", unpacked = folder.path + "/unpacked";
    std::ofstream(archive, std::ios::binary).write(data, std::streamsize(size));
    // The folder is static and serves every run, so files from the last input must go first, or
    // their bytes would count here.
    fs::remove_all(unpacked);
    try {
        UnpackZipArchive(archive, unpacked, limits);
    } catch (const std::exception&) {}  // it is no archive, or a file and a folder have one name

    // The walk follows a failed unpacking too, so the checks also cover what was written before
    // the exception.
    std::uint64_t bytes = 0;
    for (auto& entry : fs::recursive_directory_iterator(folder.path)) {
        bool isOurs = entry.path() == archive || entry.path().string().starts_with(unpacked.string());
        if (!isOurs || entry.is_symlink()) std::abort();
        if (entry.path() != archive && entry.is_regular_file()) bytes += entry.file_size();
    }
    if (bytes > limits.mostBytes) std::abort();
    return 0;
}
