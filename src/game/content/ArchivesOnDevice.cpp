/*
 * Lists the ZIP files of one folder by their file names and unpacks an archive on a worker when a
 * priority is set for it. The map of states carries an id from None over Installing to Installed
 * or CriticalError. It starts empty in each run, so an archive is unpacked anew after a restart,
 * over whatever folder was there.
 */
#include "ArchivesOnDevice.h"

#include <fstream>
#include <zip.h>

namespace fs = std::filesystem;

static constexpr zip_uint64_t mostBytes = 64 << 20;  // of all that an archive holds: a small one can claim any size

// The name decides where a file is written, and it comes from outside.
static bool IsLevelOrTutorial(const std::string& name) {
    std::vector<std::string> parts = Split(name, "/");
    // "levels/12.json" passes; "levels/../12.json" has three parts and "maps/12.json" the wrong
    // folder.
    return parts.size() == 2 && (parts[0] == "levels" || parts[0] == "tutorials") && name.ends_with(".json")
           && !name.contains('\\');
}

static std::string ReadEntry(zip_t* archive, const zip_stat_t& entry) {
    std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(archive, entry.index, 0), zip_fclose);
    std::string text(entry.size + 1, '\0');  // only a read beyond the end tests the checksum
    // For an entry of 10 bytes there is room for 11, and the read must still give exactly 10.
    if (!file || zip_fread(file.get(), text.data(), text.size()) != zip_int64_t(entry.size))
        throw DataError(std::string(entry.name) + " is damaged");
    text.pop_back();
    return text;
}

static void Unpack(const fs::path& from, const fs::path& to) {
    std::unique_ptr<zip_t, decltype(&zip_discard)> archive(zip_open(from.c_str(), ZIP_RDONLY, nullptr), zip_discard);
    if (!archive) throw DataError("it is no ZIP archive");
    // Comes after the archive has been opened, so that a file that is no archive leaves the
    // earlier folder alone.
    fs::remove_all(to);
    zip_uint64_t room = mostBytes;
    zip_stat_t entry;
    for (zip_uint64_t index = 0; zip_stat_index(archive.get(), index, 0, &entry) == 0; ++index) {
        if (!IsLevelOrTutorial(entry.name)) continue;
        // Compared before subtracting, because room is unsigned and would wrap around. With 4 MiB
        // left, an entry of 5 MiB ends the unpacking; skipped entries use up nothing.
        if (entry.size > room) throw DataError("it is too large");
        room -= entry.size;
        fs::path file = to / entry.name;
        fs::create_directories(file.parent_path());
        // The flush brings a failed write to light while the stream is still being tested.
        if (!(std::ofstream(file, std::ios::binary) << ReadEntry(archive.get(), entry) << std::flush))
            throw DataError("cannot write " + file.string());
    }
}

std::vector<std::string> ArchivesOnDevice::GetAllOtaFileIds() const {
    std::vector<std::string> names;
    if (installed.empty()) return names;
    std::error_code noSuchFolder;
    for (const fs::path& file : fs::directory_iterator(archives, noSuchFolder))
        if (file.extension() == ".zip") names.push_back(file.filename());
    // A directory is iterated in no particular order; sorting gives the same manifest each time.
    std::ranges::sort(names);
    return names;
}

DLCFileState ArchivesOnDevice::GetDLCFileState(const std::string& id) const {
    auto found = states.find(id);
    return found == states.end() ? DLCFileState::None : found->second;
}

void ArchivesOnDevice::SetDLCFileDownloadPriority(const std::string& id, float) {
    // The emplace succeeds for the first call only. Later ones do nothing, also after a failure,
    // and the priority itself plays no part.
    if (states.emplace(id, DLCFileState::Installing).second) (void)Install(id);
}

Task<> ArchivesOnDevice::Install(std::string id) {
    DLCFileState state = DLCFileState::Installed;
    try {
        co_await RunOnWorker([from = archives / id, to = installed / id] { Unpack(from, to); });
    } catch (const std::exception& error) {
        Log(LogLevel::Error, "Could not install " + id + ": " + error.what());
        state = DLCFileState::CriticalError;
    }
    states[id] = state;
}
