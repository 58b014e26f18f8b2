#pragma once
#include "OTAContentManager.h"
#include "game/framework/time/TimeUtils.h"

// Where the over-the-air files of one feature are installed.  A request stands for the whole run, so each file is asked
// for once.
class OTAFolders {
public:
    OTAFolders(OTAContentManager& downloads, std::string item, std::string file)  // what the log calls them
        : downloads(downloads),
          item(std::move(item)),
          file(std::move(file)) {}
    OTAFolders(const OTAFolders&) = delete;  // the downloads tell this one

    void Request(const std::string& name, const std::string& itemId) {  // nothing for an empty one
        if (name.empty()) return;
        const auto [known, isNew] = folders.try_emplace(name);
        if (!isNew) return;
        std::string& folder = known->second;
        downloads.RequestDownload(
            {.name = name,
             .isPartOf = false,
             .installationCallback =
                 [this, &folder](const std::string&, const std::string& path) {
                     folder = path;
                     lastInstalled = TimeUtils::GetDateTimeUtcNow();
                 },
             .removalCallback = [&folder](const std::string&, const std::string&) { folder.clear(); },
             .complaint = fmt::format("Could not find matching OTA file for {} filename: {}. {} id: {}", file, name,
                                      item, itemId)});
    }
    std::optional<DateTime> LastInstalled() const { return lastInstalled; }  // nothing: none in this run
    std::string PathOf(const std::string& name) const {                      // empty: not installed
        auto found = folders.find(name);
        return found != folders.end() ? found->second : "";
    }

private:
    OTAContentManager& downloads;
    const std::string item, file;
    std::map<std::string, std::string> folders;  // by the files' names
    std::optional<DateTime> lastInstalled;
};
