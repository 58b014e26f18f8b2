#pragma once
#include "IDLCService.h"

// Stands in for downloads: its manifest is the ZIP files that lie in a folder, and it unpacks those that are asked for.
// Of an archive it takes levels and tutorials, and nothing else.
class ArchivesOnDevice : public IDLCService {
public:
    ArchivesOnDevice(std::filesystem::path archives, std::filesystem::path installed)
        : archives(std::move(archives)),
          installed(std::move(installed)) {}

    std::vector<std::string> GetAllOtaFileIds() const override;
    std::string GetDLCFileName(const std::string& id) const override { return id; }
    DLCFileState GetDLCFileState(const std::string& id) const override;
    std::filesystem::path GetDLCFileInstallationPath(const std::string& id) const override { return installed / id; }
    void SetDLCFileDownloadPriority(const std::string& id, float priority) override;

private:
    Task<> Install(std::string id);
    const std::filesystem::path archives, installed;  // without the second nothing is listed
    std::map<std::string, DLCFileState> states;
};
