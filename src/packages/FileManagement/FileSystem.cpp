/*
 * Resolves paths against the base folder and carries out the work on files and folders, returning
 * failures as values with the path and the system's code. SaveFile and the copying functions meet
 * in Replace, the one place that writes contents. If a save, a move or a new folder fails,
 * ClearPlaceOf looks for something of the wrong kind in the way and has it renamed by SetAside;
 * only then is the operation tried a second time. Beyond the base path no state is kept between
 * calls.
 */
#include "FileSystem.h"

#include "base/Paths.h"

#include "Cipher.h"

#include <fcntl.h>
#include <filesystem>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {
struct OpenFile {
    int descriptor;
    OpenFile(const std::string& path, int flags) : descriptor(open(path.c_str(), flags | O_CLOEXEC, 0666)) {}
    ~OpenFile() {
        if (descriptor >= 0) close(descriptor);
    }
    OpenFile(const OpenFile&) = delete;

    // Tries again when a signal came before any byte was read. The count may be less than asked
    // for, so callers loop until 0.
    std::int64_t Read(char* buffer, std::size_t size) const {
        while (true)
            if (auto count = read(descriptor, buffer, size); count >= 0 || errno != EINTR) return count;
    }
    // The system may take only a part, so the rest is offered again until nothing is left.
    bool Write(std::string_view part) const {
        while (!part.empty()) {
            auto count = write(descriptor, part.data(), part.size());
            if (count >= 0)
                part.remove_prefix(count);
            else if (errno != EINTR)
                return false;
        }
        return true;
    }
};

std::unexpected<FileError> Failure(const std::string& path, int error = errno) {
    return std::unexpected(FileError{path, {error, std::generic_category()}});
}
FileResult<> ResultOf(const std::string& path, const std::error_code& code) {
    if (code) return std::unexpected(FileError{path, code});
    return {};
}

constexpr auto temporaryExtension = ".saving";
constexpr std::size_t temporaryIdBytes = 6;

// Writes a file anew.  Its old contents stay until the new ones are safe on the disk.
FileResult<> Replace(const std::string& path, const std::function<bool(const OpenFile& file)>& write) {
    std::error_code code;
    fs::create_directories(fs::path(path).parent_path(), code);
    if (code) return ResultOf(path, code);
    // Lies in the folder of the target, because rename can't cross from one file system to
    // another.
    std::string temporary = FileSystem::NewTemporaryPath(path);
    OpenFile file(temporary, O_WRONLY | O_CREAT | O_EXCL);
    if (file.descriptor < 0) return Failure(path);
    // The callback may fail without a system error, as when a stream reports a failure. With errno
    // cleared, that shows as EIO and not as some older error.
    errno = 0;
    // The order matters: if the rename came before the fsync, a power cut could leave the final
    // name with contents that never reached the disk.
    if (write(file) && fsync(file.descriptor) == 0 && rename(temporary.c_str(), path.c_str()) == 0) return {};
    // Made before unlink, which may change errno.
    auto failure = Failure(path, errno ? errno : EIO);
    unlink(temporary.c_str());
    return failure;
}

// Links are followed, so a link to a file is listed as a file. An error in opening or walking the
// folder is returned in place of the paths found so far.
template<class Iterator> FileResult<std::vector<std::string>> List(const std::string& folder, fs::file_type type) {
    std::vector<std::string> paths;
    std::error_code code;
    for (Iterator entry(folder, code), end; !code && entry != end; entry.increment(code))
        if (entry->status(code).type() == type) paths.push_back(entry->path().string());
    if (code) return std::unexpected(FileError{folder, code});
    return paths;
}
}

// ---- Whole files ----

FileResult<> UnencryptedFileSystem::SaveFile(const std::string& path, std::string_view contents) const {
    auto save = [&] { return Replace(GetPath(path), [&](const OpenFile& file) { return file.Write(contents); }); };
    const FileResult<> saved = save();
    // The first attempt makes no checks, so an ordinary save pays nothing for them. If nothing was
    // set aside, a second one would fail alike, and the first error is returned.
    return saved || !ClearPlaceOf(Kind::File, path) ? saved : save();
}

FileResult<std::string> UnencryptedFileSystem::LoadFile(const std::string& path) const {
    static constexpr std::int64_t most = 1 << 30;
    OpenFile file(GetPath(path), O_RDONLY);
    struct stat status;
    if (file.descriptor < 0 || fstat(file.descriptor, &status) < 0) return Failure(GetPath(path));
    // Refused before the buffer is made: exactly 1 << 30 bytes still pass, one more gives EFBIG.
    if (status.st_size > most) return Failure(GetPath(path), EFBIG);
    std::string contents(status.st_size, 0);
    std::size_t size = 0;
    while (size < contents.size()) {
        auto count = file.Read(contents.data() + size, contents.size() - size);
        if (count < 0) return Failure(GetPath(path));
        // The file became shorter after its size was taken; the resize below cuts off the zeros
        // that were not filled.
        if (count == 0) break;
        size += count;
    }
    contents.resize(size);
    return contents;
}

FileResult<> FileSystem::CopyStreamToPath(const Stream& stream, const std::string& absolutePath) {
    return Replace(SanitisePath(absolutePath), [&](const OpenFile& file) {
        std::string buffer(1 << 16, 0);
        // A negative count or a failed write makes Replace drop its temporary file, so the
        // destination keeps its old contents.
        while (auto count = stream(buffer.data(), buffer.size()))
            if (count < 0 || !file.Write({buffer.data(), (std::size_t)count})) return false;
        return true;
    });
}

FileResult<> FileSystem::Flush(const std::string& absolutePath) {
    OpenFile file(absolutePath, O_RDONLY);
    if (file.descriptor < 0 || fsync(file.descriptor) < 0) return Failure(absolutePath);
    return {};
}

FileResult<> FileSystem::CopyFileAndOverwrite(const std::string& source, const std::string& destination) const {
    OpenFile file(GetPath(source), O_RDONLY);
    if (file.descriptor < 0) return Failure(GetPath(source));
    // The destination is replaced only after the last byte was read, so a file can even be copied
    // onto itself.
    return CopyStreamToPath([&](char* buffer, std::size_t size) { return file.Read(buffer, size); },
                            GetPath(destination));
}

FileResult<std::string> FileSystem::CalculateFileChecksum(const std::string& path) const {
    OpenFile file(GetPath(path), O_RDONLY);
    if (file.descriptor < 0) return Failure(GetPath(path));
    Md5 md5;
    // Reads in parts of 64 KiB, so the memory needed doesn't grow with the file.
    std::string buffer(1 << 16, 0);
    while (auto count = file.Read(buffer.data(), buffer.size())) {
        if (count < 0) return Failure(GetPath(path));
        md5.Add({buffer.data(), (std::size_t)count});
    }
    return ToHex(md5.Finish());
}

FileResult<> FileSystem::DeleteFile(const std::string& path) const {
    if (unlink(GetPath(path).c_str()) < 0 && errno != ENOENT) return Failure(GetPath(path));
    return {};
}

FileResult<> FileSystem::MoveFile(const std::string& source, const std::string& destination) const {
    // Comes first because rename would replace an existing file without a word. A folder in that
    // place passes this check, makes rename fail, and is then set aside.
    if (FileExists(destination)) return Failure(GetPath(destination), EEXIST);
    auto move = [&] { return rename(GetPath(source).c_str(), GetPath(destination).c_str()) == 0; };
    if (move() || (ClearPlaceOf(Kind::File, destination) && move())) return {};
    return Failure(GetPath(source));
}

FileResult<> FileSystem::SetAside(const std::string& path, const char* reason) const {
    std::error_code code;
    std::string aside;
    // With "a.dat.unreadable-1" already there, the second round gives "a.dat.unreadable-2". The
    // test for an empty name lets the first round begin.
    for (int number = 1; aside.empty() || fs::exists(aside, code); ++number)
        aside = fmt::format("{}.{}-{}", GetPath(path), reason, number);
    if (rename(GetPath(path).c_str(), aside.c_str()) < 0) return Failure(GetPath(path));
    Log(LogLevel::Error, fmt::format("{} can't be used: it is kept as {}", GetPath(path), aside));
    return {};
}

// Only below the base folder: what lies above it, or elsewhere, is not the game's to move.
bool FileSystem::ClearPlaceOf(Kind wanted, const std::string& path) const {
    // With the base "/data", "/data/a/b" becomes "a/b", while "/other" becomes "../other" and is
    // turned down by the next line, as is the base itself.
    const fs::path whole = fs::path(GetPath(path)).lexically_relative(persistentDataPath);
    if (whole.empty() || whole == "." || *whole.begin() == "..") return false;
    fs::path place;
    // Goes down from the base. For a file "a/b/c", a file at "a" or "a/b" is in the way, and so is
    // a folder at "a/b/c". The first obstacle ends the search, as nothing can lie below a file.
    for (const fs::path& part : whole) {
        place /= part;
        const bool needsFolder = wanted == Kind::Folder || place != whole;
        if (needsFolder ? FileExists(place) : DirectoryExists(place)) return SetAside(place).has_value();
    }
    return false;
}

bool FileSystem::FileExists(const std::string& path) const {
    std::error_code code;
    return fs::is_regular_file(GetPath(path), code);
}

std::string FileSystem::NewTemporaryPath(const std::string& path) {
    // Six random bytes are twelve digits, so "a.dat" becomes something like
    // "a.dat.0123456789ab.saving". IsTemporaryPath relies on this form.
    return path + "." + ToHex(RandomBytes(temporaryIdBytes)) + temporaryExtension;
}

static bool IsTemporaryPath(const fs::path& path) {
    return path.extension() == temporaryExtension
           && path.stem().extension().string().size() == 1 + 2 * temporaryIdBytes;
}

void FileSystem::DeleteTemporaryFiles() const {
    // If the folders can't be listed, nothing is deleted.
    for (const std::string& path : GetAllFilesRecursively(persistentDataPath).value_or(std::vector<std::string>()))
        if (IsTemporaryPath(path)) unlink(path.c_str());
}

bool FileSystem::IsDiskFull() const {
    static constexpr std::uintmax_t roomForSave = 1 << 20;
    // The base folder may not exist before the first save, and free space can only be asked for a
    // path that exists. So this climbs to the nearest folder above that does.
    fs::path folder = GetCanonicalPath(persistentDataPath);
    std::error_code code;
    while (!fs::exists(folder, code) && folder.has_relative_path()) folder = folder.parent_path();
    const fs::space_info space = fs::space(folder, code);
    // Less than 1 MiB counts as full. If the space can't be found out, the answer is false.
    return !code && space.available < roomForSave;
}

// ---- Folders ----

bool FileSystem::DirectoryExists(const std::string& path) const {
    std::error_code code;
    return fs::is_directory(GetPath(path), code);
}

FileResult<> FileSystem::CreateDirectory(const std::string& path) const {
    std::error_code code;
    fs::create_directories(GetPath(path), code);
    // The second attempt overwrites the error code, so a success after clearing the way is
    // returned as one.
    if (code && ClearPlaceOf(Kind::Folder, path)) fs::create_directories(GetPath(path), code);
    return ResultOf(GetPath(path), code);
}

FileResult<> FileSystem::DeleteDirectory(const std::string& path) const {
    // remove_all takes a missing folder for a success. This makes it an error, and also keeps a
    // plain file from being deleted here.
    if (!DirectoryExists(path)) return Failure(GetPath(path), ENOENT);
    std::error_code code;
    fs::remove_all(GetPath(path), code);
    return ResultOf(GetPath(path), code);
}

FileResult<std::vector<std::string>> FileSystem::GetFilesInDirectory(const std::string& folder) const {
    return List<fs::directory_iterator>(GetPath(folder), fs::file_type::regular);
}
FileResult<std::vector<std::string>> FileSystem::GetDirectoriesInDirectory(const std::string& folder) const {
    return List<fs::directory_iterator>(GetPath(folder), fs::file_type::directory);
}
FileResult<std::vector<std::string>> FileSystem::GetAllFilesRecursively(const std::string& absoluteFolder) {
    return List<fs::recursive_directory_iterator>(SanitisePath(absoluteFolder), fs::file_type::regular);
}

// A coroutine keeps its parameters for as long as it runs, but only if they are values: references
// could dangle after the first wait.
static Task<FileResult<>> DeleteFiltered(FileResult<std::vector<std::string>> paths, FileSystem::Filter filter,
                                         FileSystem::Yield yield) {
    if (!paths) co_return std::unexpected(paths.error());
    for (const std::string& path : *paths) {
        // Fresh for each path, so one that the filter passes over counts as no error. The first
        // failure ends the run, and what was deleted before it stays deleted.
        std::error_code code;
        if (filter(FileSystem::GetFileNameFromPath(path), path)) fs::remove_all(path, code);
        if (code) co_return ResultOf(path, code);
        if (yield) co_await yield();
    }
    co_return FileResult<>();
}

// Not a coroutine itself: the folder is listed at the call, and the task gets the finished list
// and no longer needs this object.
Task<FileResult<>> FileSystem::DeleteFilteredFilesInDirectory(std::string folder, Filter filter, Yield yield) const {
    return DeleteFiltered(GetFilesInDirectory(folder), std::move(filter), std::move(yield));
}
Task<FileResult<>> FileSystem::DeleteFilteredDirectoriesInDirectory(std::string folder, Filter filter,
                                                                    Yield yield) const {
    return DeleteFiltered(GetDirectoriesInDirectory(folder), std::move(filter), std::move(yield));
}

// ---- Paths ----

std::string FileSystem::ConvertToRelativePath(const std::string& absolutePath) const {
    // The slash keeps a base of "/data" from matching "/database/a".
    std::string front = persistentDataPath + "/";
    return absolutePath.starts_with(front) ? absolutePath.substr(front.size()) : absolutePath;
}

std::optional<std::string> FileSystem::GetPathInside(const std::string& path) const {
    auto inside = SafeRelativePath(path);
    return inside ? std::optional(GetPath(inside->string())) : std::nullopt;
}

std::string FileSystem::SanitisePath(std::string path) {
    // The system would end the path at a NUL, and so reach another file than the one that was checked.
    if (path.contains('\0')) path = Replaced(std::move(path), std::string_view("\0", 1), "\uFFFD");
    std::ranges::replace(path, '\\', '/');
    return path;
}
std::string FileSystem::CombinePath(const std::string& base, const std::string& path) {
    // Joining an empty path would add a "/" at the end, so the base is returned by itself.
    return path.empty() ? SanitisePath(base) : SanitisePath((fs::path(base) / SanitisePath(path)).string());
}
std::string FileSystem::GetFullPath(const std::string& path) {
    // Resolves "." and ".." by the text alone, without a look at the disk or at links.
    return fs::absolute(SanitisePath(path)).lexically_normal().string();
}
std::string FileSystem::GetCanonicalPath(const std::string& path) {
    std::error_code code;
    // Resolves links in the part that exists and takes the rest by its text, so a folder that is
    // yet to be made has a canonical path too. On an error the textual form takes over.
    fs::path canonical = fs::weakly_canonical(fs::absolute(SanitisePath(path)), code);
    if (code) canonical = GetFullPath(path);
    // A path that ends in "/" has no file name, and its parent is the same path without the slash:
    // "/data/" becomes "/data".
    return canonical.has_filename() ? canonical : canonical.parent_path();
}
std::string FileSystem::GetDirectoryName(const std::string& path) { return fs::path(SanitisePath(path)).parent_path(); }
std::string FileSystem::GetFileNameFromPath(const std::string& path) { return fs::path(SanitisePath(path)).filename(); }
std::string FileSystem::GetFileNameWithoutExtension(const std::string& path) {
    // Only the last extension goes: "a.tar.gz" gives "a.tar", and GetFileExtension gives ".gz". A
    // name such as ".lock" is all stem, with no extension.
    return fs::path(SanitisePath(path)).stem();
}
std::string FileSystem::GetFileExtension(const std::string& path) { return fs::path(SanitisePath(path)).extension(); }
