#pragma once
#include "OTAContentManager.h"

// Where over-the-air files are installed.  A request stands for the whole run, so each file is asked for once.
class OTAFolders {
public:
    explicit OTAFolders(OTAContentManager& downloads) : downloads(downloads) {}
    OTAFolders(const OTAFolders&) = delete;  // the downloads tell this one

    void Request(const std::string& name) {  // nothing for an empty one
        if (name.empty()) return;
        const auto [known, isNew] = folders.try_emplace(name);
        if (!isNew) return;
        std::string& folder = known->second;
        downloads.RequestDownload(
            {.name = name,
             .isPartOf = false,
             .installationCallback = [&folder](const std::string&, const std::string& path) { folder = path; },
             .removalCallback = [&folder](const std::string&, const std::string&) { folder.clear(); }});
    }
    std::string PathOf(const std::string& name) const {  // empty: not installed
        auto found = folders.find(name);
        return found != folders.end() ? found->second : "";
    }

private:
    OTAContentManager& downloads;
    std::map<std::string, std::string> folders;  // by the files' names
};
