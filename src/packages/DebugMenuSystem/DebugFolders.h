#pragma once
#include "packages/services/ServiceManager.h"

#include <filesystem>

// Tells the testers' tools where to read and write.
struct DebugFolders : IService {
    DebugFolders(std::filesystem::path player, std::filesystem::path project)
        : player(std::move(player)),
          project(std::move(project)) {}
    static const DebugFolders& Current() { return *ServiceManager::Get<DebugFolders>(); }

    // A new file beside the player's folder, which keeps it out of the saves: "<player>_Screenshot_<ticks>.png".
    std::string NewFileBesidePlayer(std::string_view kind, std::string_view extension) const {
        return fmt::format("{}_{}_{}{}", player.string(), kind, DateTime::UtcNow().ticks, extension);
    }

    std::filesystem::path player;
    std::filesystem::path project;  // holds data/
};
