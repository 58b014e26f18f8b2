/*
 * Installs an archive as a folder of files, with a list of them stored inside, which tells later
 * runs whether the folder is complete. Unpack builds the folder under a temporary name and renames
 * it near the end. LookAtDisk reads the list at each start and decides between installed, archive
 * at hand, nothing there, and damaged. The base class runs both on a worker thread, and checks the
 * archive before Unpack.
 */
#include "DLCFileZip.h"

#include "DLCFileNames.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/FileManagement/FileSystem.h"
#include "packages/FileManagement/ZipArchive.h"

namespace fs = std::filesystem;

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.DLCService.DLCFileZip");

namespace {
struct DLCFileZipManifest {
    static constexpr auto fileName = "zip_manifest.data";
    static constexpr auto dummyChecksum = "dummy-checksum";  // of a file that is only looked for
    struct File {
        std::string filePath, checksum;
        void Describe(Fields& fields) {
            fields("filePath", filePath);
            fields("sha512Checksum", checksum);  // MD5, whatever its name says
        }
    };
    std::vector<File> files;
    void Describe(Fields& fields) { fields("files", files); }

    static DLCFileZipManifest Load(const fs::path& folder);
    static DLCFileZipManifest Of(const fs::path& folder, bool useChecksum);
    void Save(const fs::path& folder) const;
    DLCFileError CheckIntegrity(const fs::path& folder, bool useChecksum) const;
};
}

// ---- The list of the files ----

DLCFileZipManifest DLCFileZipManifest::Load(const fs::path& folder) {
    DLCFileZipManifest manifest;
    auto text = UnencryptedFileSystem(folder).LoadFile(fileName);
    if (!text) return manifest;
    try {
        FromJson(ParseJson(*text), manifest);
    } catch (const DataError& error) {
        debug.Error("[DLCService] Impossible to load the zip manifest of '{}': {}", folder.string(), error.what());
        // A half-read list must not get out. An empty one counts as nothing installed.
        return {};
    }
    return manifest;
}

DLCFileZipManifest DLCFileZipManifest::Of(const fs::path& folder, bool useChecksum) {
    DLCFileZipManifest manifest;
    UnencryptedFileSystem files(folder);
    // Paths are kept relative, so "pack.temp/a/b.png" is listed as "a/b.png" and still holds after
    // the folder is renamed. The list itself isn't in it, being saved afterwards.
    for (const std::string& path : files.GetAllFilesRecursively(folder).value())
        manifest.files.push_back({fs::path(path).lexically_relative(folder).generic_string(),
                                  useChecksum ? files.CalculateFileChecksum(path).value() : dummyChecksum});
    return manifest;
}

void DLCFileZipManifest::Save(const fs::path& folder) const {
    auto saved = UnencryptedFileSystem(folder).SaveFile(fileName, PrintJson(ToJson(*this)));
    if (!saved) throw std::system_error(saved.error().code, saved.error().path);
}

DLCFileError DLCFileZipManifest::CheckIntegrity(const fs::path& folder, bool useChecksum) const {
    // Ends at the first fault. An empty list passes, so the caller must rule that out before, and
    // files that aren't listed go unnoticed.
    for (const File& file : files) {
        bool isThere = fs::is_regular_file(folder / file.filePath);
        // Files listed with the dummy were unpacked without checksums, and presence is enough for
        // them even if useChecksum is on by now.
        if (isThere
            && (!useChecksum || file.checksum == dummyChecksum || HasChecksum(folder / file.filePath, file.checksum)))
            continue;
        debug.Error("[DLCService] Integrity check of '{}' failed: '{}' is {}", folder.string(), file.filePath,
                    isThere ? "changed" : "missing");
        return isThere ? DLCFileError::VerificationFailure : DLCFileError::MissingFiles;
    }
    return DLCFileError::None;
}

// ---- The archive ----

DLCFileZip::DLCFileZip(DLCFileManifest manifest, fs::path archive, fs::path folder, const Options& options)
    : DLCFile(std::move(manifest), std::move(archive), options),
      installPath(std::move(folder)) {}

DLCFile::Outcome DLCFileZip::LookAtDisk() const {
    DeleteLeftover(DLCFileNames::Unfinished(destinationFilePath));
    DeleteLeftover(DLCFileNames::Unfinished(installPath));
    auto installed = DLCFileZipManifest::Load(installPath);
    if (!installed.files.empty()) {
        DLCFileError problem = installed.CheckIntegrity(installPath, options.useChecksum);
        if (problem == DLCFileError::None) {
            // Left over if the game was killed after Unpack had renamed the folder but before it
            // deleted the archive.
            DeleteLeftover(destinationFilePath);
            return {DLCFileState::Installed};
        }
        // A changed file is an error to report, while a missing one leads to a new install.
        if (problem != DLCFileError::MissingFiles) return {DLCFileState::CriticalError, problem};
        DeleteInstalledFiles();  // no game may have to wait for what ships with it
    }
    bool isArchiveThere = fs::is_regular_file(destinationFilePath) || TryToTakeFromDevice();
    return {isArchiveThere ? DLCFileState::ReadyToInstall : DLCFileState::ReadyToDownload};
}

// The folder takes its place when all is in it, the list too.
DLCFile::Outcome DLCFileZip::Unpack() const {
    fs::path unfinished = DLCFileNames::Unfinished(installPath);
    // Anything left in there would be listed as part of the archive.
    fs::remove_all(unfinished);
    UnpackZipArchive(destinationFilePath, unfinished);
    auto manifest = DLCFileZipManifest::Of(unfinished, options.useChecksum);
    // Installed with no files, it would look absent at the next start.
    if (manifest.files.empty()) throw DataError("the archive is empty");
    manifest.Save(unfinished);
    // A rename can't replace a folder with files in it. A kill between the two loses nothing,
    // because the archive is deleted last and can be unpacked again.
    DeleteInstalledFiles();
    fs::rename(unfinished, installPath);
    DeleteLeftover(destinationFilePath);
    return {DLCFileState::Installed};
}

void DLCFileZip::DeleteAllFiles() const {
    DeleteInstalledFiles();
    fs::remove_all(DLCFileNames::Unfinished(installPath));
    DLCFile::DeleteAllFiles();
}

// The list first: what is left of the folder after a kill then counts as nothing.
void DLCFileZip::DeleteInstalledFiles() const {
    if (fs::is_directory(installPath)) fs::remove(installPath / DLCFileZipManifest::fileName);
    fs::remove_all(installPath);
}
