#include "ZipArchive.h"

#include "base/Paths.h"

#include <fcntl.h>
#include <fstream>
#include <unistd.h>
#include <zip.h>

namespace fs = std::filesystem;

// Returns how much room is left.
static std::uint64_t UnpackEntry(zip_t* archive, const zip_stat_t& entry, const fs::path& path, std::uint64_t room) {
    std::unique_ptr<zip_file_t, decltype(&zip_fclose)> from(zip_fopen_index(archive, entry.index, 0), zip_fclose);
    if (!from) throw DataError(std::string(entry.name) + " can't be read");
    fs::create_directories(path.parent_path());
    std::ofstream to(path, std::ios::binary);
    std::vector<char> buffer(1 << 16);
    while (auto count = zip_fread(from.get(), buffer.data(), buffer.size())) {
        if (count < 0) throw DataError(std::string(entry.name) + " is damaged");
        if (std::uint64_t(count) > room) throw DataError("it is too large");
        room -= std::uint64_t(count);
        to.write(buffer.data(), count);
    }
    if (!to.flush()) throw std::system_error(errno, std::generic_category(), path);
    return room;
}

// One call for all files: to flush each would take far longer than to write it.
static void FlushDisk(const fs::path& folder) {
    int descriptor = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    bool isFlushed = descriptor >= 0 && syncfs(descriptor) == 0;
    int error = errno;
    if (descriptor >= 0) close(descriptor);
    if (!isFlushed) throw std::system_error(error, std::generic_category(), folder);
}

void UnpackZipArchive(const fs::path& archive, const fs::path& folder, ZipLimits limits) {
    std::unique_ptr<zip_t, decltype(&zip_discard)> from(zip_open(archive.c_str(), ZIP_RDONLY, nullptr), zip_discard);
    if (!from) throw DataError("it is no ZIP archive");
    if (std::uint64_t(zip_get_num_entries(from.get(), 0)) > limits.mostEntries)
        throw DataError("it has too many files");
    fs::create_directories(folder);
    std::uint64_t room = limits.mostBytes;
    zip_stat_t entry;
    for (zip_uint64_t index = 0; zip_stat_index(from.get(), index, 0, &entry) == 0; ++index) {
        auto inside = SafeRelativePath(entry.name);
        if (inside && inside->has_filename()) room = UnpackEntry(from.get(), entry, folder / *inside, room);
    }
    FlushDisk(folder);
}
