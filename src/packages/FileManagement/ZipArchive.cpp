/*
 * Unpacks ZIP archives to disk and builds them in memory with libzip. Unpacking takes the entries
 * in order and hands the number of bytes still allowed from one UnpackEntry to the next, so the
 * limit covers all of them together; one sync at the end puts them on the disk. Packing lets
 * WriteArchive fill a memory buffer that ReadBytes then copies out. There libzip takes over a
 * source or closes an archive only when its call succeeds, so release comes after the check.
 */
#include "ZipArchive.h"

#include "base/Paths.h"

#include <fcntl.h>
#include <fstream>
#include <unistd.h>
#include <zip.h>

namespace fs = std::filesystem;

// ---- Unpacking ----

// Returns how much room is left.
static std::uint64_t UnpackEntry(zip_t* archive, const zip_stat_t& entry, const fs::path& path, std::uint64_t room) {
    std::unique_ptr<zip_file_t, decltype(&zip_fclose)> from(zip_fopen_index(archive, entry.index, 0), zip_fclose);
    if (!from) throw DataError(std::string(entry.name) + " can't be read");
    fs::create_directories(path.parent_path());
    std::ofstream to(path, std::ios::binary);
    std::vector<char> buffer(1 << 16);
    // 0 is the end; a negative count is an error and still enters the loop.
    while (auto count = zip_fread(from.get(), buffer.data(), buffer.size())) {
        if (count < 0) throw DataError(std::string(entry.name) + " is damaged");
        // Counts what really comes out, before it is written. With 100000 bytes of room, the first
        // 65536 leave 34464, and a second full piece throws.
        if (std::uint64_t(count) > room) throw DataError("it is too large");
        room -= std::uint64_t(count);
        to.write(buffer.data(), count);
    }
    // A failed open or write only marks the stream, so it comes to light here.
    if (!to.flush()) throw std::system_error(errno, std::generic_category(), path);
    return room;
}

// One call for all files: to flush each would take far longer than to write it.
static void FlushDisk(const fs::path& folder) {
    int descriptor = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    bool isFlushed = descriptor >= 0 && syncfs(descriptor) == 0;
    // Kept because close may change errno.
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
        // Names without a safe path are passed over, as are folder entries such as "a/";
        // UnpackEntry makes the folders that files need.
        auto inside = SafeRelativePath(entry.name);
        if (inside && inside->has_filename()) room = UnpackEntry(from.get(), entry, folder / *inside, room);
    }
    FlushDisk(folder);
}

// ---- Packing ----

using ZipSource = std::unique_ptr<zip_source_t, void (*)(zip_source_t*)>;

static void AddFile(zip_t* archive, const std::string& name, const std::string& contents) {
    // Years count from 1980: 46 << 9 is 23552, and 32 for January and 1 for the day make 23585.
    static constexpr zip_uint16_t newYear2026 = 46 << 9 | 1 << 5 | 1;  // any day, but always the same
    // The final 0 leaves the bytes with the caller. libzip reads them as late as zip_close, so
    // contents must live until then.
    ZipSource source(zip_source_buffer(archive, contents.data(), contents.size(), 0), zip_source_free);
    auto index = source ? zip_file_add(archive, name.c_str(), source.get(), ZIP_FL_ENC_GUESS) : -1;
    if (index < 0) throw std::runtime_error(name + ": " + zip_strerror(archive));
    (void)source.release();
    zip_file_set_dostime(archive, zip_uint64_t(index), 0, newYear2026, 0);
}

static void WriteArchive(const std::map<std::string, std::string>& files, zip_source_t* target) {
    std::unique_ptr<zip_t, void (*)(zip_t*)> archive(zip_open_from_source(target, ZIP_TRUNCATE, nullptr), zip_discard);
    if (!archive) throw std::runtime_error("an archive can't be begun");
    // Without a second reference, closing the archive would free the buffer that MakeZipArchive
    // still has to read.
    zip_source_keep(target);  // the archive has taken the caller's reference
    for (const auto& [name, contents] : files) AddFile(archive.get(), name, contents);
    // A failed close leaves the archive allocated, so zip_discard still has to free it.
    if (zip_close(archive.get()) < 0) throw std::runtime_error(zip_strerror(archive.get()));
    (void)archive.release();
}

static std::string ReadBytes(zip_source_t* source) {
    zip_stat_t stat;
    if (zip_source_stat(source, &stat) == 0 && zip_source_open(source) == 0) {
        std::string bytes(stat.size, '\0');
        bool isWhole = zip_source_read(source, bytes.data(), bytes.size()) == zip_int64_t(bytes.size());
        zip_source_close(source);
        if (isWhole) return bytes;
    }
    throw std::runtime_error(zip_error_strerror(zip_source_error(source)));
}

std::string MakeZipArchive(const std::map<std::string, std::string>& files) {
    // The signature's 4 bytes and 18 zeros make the record's full 22 bytes.
    if (files.empty()) return "PK\5\6" + std::string(18, '\0');  // only the end record; libzip writes no empty archive
    ZipSource buffer(zip_source_buffer_create(nullptr, 0, 0, nullptr), zip_source_free);
    WriteArchive(files, buffer.get());
    return ReadBytes(buffer.get());
}
