#pragma once
#include "DLCFile.h"

// An archive.  Clients read the folder into which it is unpacked; the archive itself goes then.  A list in the folder
// tells later starts whether all of its files are still there.
class DLCFileZip : public DLCFile {
public:
    DLCFileZip(DLCFileManifest manifest, std::filesystem::path archive, std::filesystem::path folder,
               const Options& options);
    std::string InstallationFilePath() const override { return installPath; }

private:
    Outcome LookAtDisk() const override;
    Outcome Unpack() const override;
    void DeleteAllFiles() const override;
    void DeleteInstalledFiles() const;

    const std::filesystem::path installPath;
};
