#pragma once
#include "packages/DLCService/DLCFile.h"

// Whoever fetches the archives that the manifest of over-the-air content lists, and unpacks them.
class IDLCService : public Tracked {
public:
    Event<> OnOtaManifestUpdated;
    virtual std::vector<std::string> GetAllOtaFileIds() const = 0;  // in the order of the manifest
    virtual std::string GetDLCFileName(const std::string& id) const = 0;
    virtual DLCFileState GetDLCFileState(const std::string& id) const = 0;
    virtual std::filesystem::path GetDLCFileInstallationPath(const std::string& id) const = 0;
    virtual void SetDLCFileDownloadPriority(const std::string& id, float priority) = 0;
};
