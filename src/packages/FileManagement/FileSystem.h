#pragma once
// Files below one base folder, by paths relative to it.  Contents, also binary ones, are std::string.
struct FileError {
    std::string path;
    std::error_code code;

    // Also where a folder lies in its place, or a file in that of a folder above it: no such file can be read there.
    bool IsMissing() const {
        return code == std::errc::no_such_file_or_directory || code == std::errc::is_a_directory
               || code == std::errc::not_a_directory;
    }
    std::string ToText() const { return path + ": " + code.message(); }
    bool operator==(const FileError&) const = default;
};
template<class T = void> using FileResult = std::expected<T, FileError>;

// Every operation may be called from any thread, and waits for the disk: from the main thread use a FileSaver, or
// RunOnWorker.  A file is written in one go under a temporary name and then renamed: whatever happens meanwhile, it has
// its old contents or the new ones.  Of two writers at once, the later one wins.  A folder in the place of a file, or a
// file in that of a folder, is set aside by whoever saves there.
class FileSystem {
public:
    explicit FileSystem(std::string baseFolder) : persistentDataPath(std::move(baseFolder)) {}
    virtual ~FileSystem() = default;

    [[nodiscard]] virtual FileResult<> SaveFile(const std::string& path, std::string_view contents) const = 0;
    virtual FileResult<std::string> LoadFile(const std::string& path) const = 0;

    const std::string& GetBasePath() const { return persistentDataPath; }
    std::string GetPath(const std::string& path) const { return CombinePath(persistentDataPath, path); }
    std::string ConvertToRelativePath(const std::string& absolutePath) const;
    // For names that a server or an archive gave: nothing when they lead out of the base folder.
    std::optional<std::string> GetPathInside(const std::string& path) const;

    bool FileExists(const std::string& path) const;
    bool DirectoryExists(const std::string& path) const;
    FileResult<> DeleteFile(const std::string& path) const;  // harmless when there is none
    FileResult<> MoveFile(const std::string& source, const std::string& destination) const;  // never over another
    // Keeps a file or a folder beside its place, as "<name>.<reason>-1" or the next number that is free.
    FileResult<> SetAside(const std::string& path, const char* reason = "unreadable") const;
    FileResult<> CopyFileAndOverwrite(const std::string& source, const std::string& destination) const;
    FileResult<std::string> CalculateFileChecksum(const std::string& path) const;  // MD5 in hexadecimal digits

    static std::string NewTemporaryPath(const std::string& path);  // beside it, and different for each writer
    void DeleteTemporaryFiles() const;  // those that killed writers left; only while nobody writes

    bool IsDiskFull() const;  // there is hardly room for another save

    FileResult<> CreateDirectory(const std::string& path) const;
    FileResult<> DeleteDirectory(const std::string& path) const;  // with all that is in it

    // Absolute paths, in no certain order.
    FileResult<std::vector<std::string>> GetFilesInDirectory(const std::string& folder) const;
    FileResult<std::vector<std::string>> GetDirectoriesInDirectory(const std::string& folder) const;
    static FileResult<std::vector<std::string>> GetAllFilesRecursively(const std::string& absoluteFolder);

    // Deletes what the filter picks, and waits for `yield` after each file or folder, so that frames stay short.
    using Filter = std::function<bool(const std::string& name, const std::string& absolutePath)>;
    using Yield = std::function<Task<>()>;
    Task<FileResult<>> DeleteFilteredFilesInDirectory(std::string folder, Filter filter, Yield yield = {}) const;
    Task<FileResult<>> DeleteFilteredDirectoriesInDirectory(std::string folder, Filter filter, Yield yield = {}) const;

    // The stream works like read(): it fills a part of the buffer, and gives 0 at its end and less when it fails.
    using Stream = std::function<std::int64_t(char* buffer, std::size_t size)>;
    static FileResult<> CopyStreamToPath(const Stream& stream, const std::string& absolutePath);
    static FileResult<> Flush(const std::string& absolutePath);  // what others have written is on the disk after this

    // Paths as texts; a "\" in them counts as "/", and a NUL as U+FFFD.
    static std::string SanitisePath(std::string path);
    static std::string CombinePath(const std::string& base, const std::string& path);  // an absolute path stands alone
    static std::string GetFullPath(const std::string& path);
    static std::string GetCanonicalPath(const std::string& path);  // one spelling: no links, no "/" at the end
    static std::string GetDirectoryName(const std::string& path);
    static std::string GetFileNameFromPath(const std::string& path);
    static std::string GetFileNameWithoutExtension(const std::string& path);
    static std::string GetFileExtension(const std::string& path);  // with its dot

protected:
    enum class Kind { File, Folder };
    bool ClearPlaceOf(Kind wanted, const std::string& path) const;  // false: nothing was in the way

private:
    std::string persistentDataPath;
};

class UnencryptedFileSystem : public FileSystem {
public:
    using FileSystem::FileSystem;
    [[nodiscard]] FileResult<> SaveFile(const std::string& path, std::string_view contents) const override;
    FileResult<std::string> LoadFile(const std::string& path) const override;
};
