/*
 * Holds the packs in use under their names and raises an event for each that comes or goes.
 * Folders are compared in normalised form.
 */
#include "ContentPackManager.h"

#include "engine/Resources.h"

namespace fs = std::filesystem;

bool ContentPackManager::AddPackWithPath(const fs::path& folder) {
    auto isThere = [&](const auto& named) { return named.second->FileSystemPath == Resources::Normalised(folder); };
    if (std::ranges::any_of(packs, isThere)) return true;
    auto pack = std::make_unique<const Pack>(folder);
    if (!pack->IsValid()) {
        Log(LogLevel::Error, "Couldn't create a valid pack object from data at path " + folder.string());
        return false;
    }
    // The old pack has to leave, and listeners have to hear of it, before its name is taken again.
    Remove(pack->Name());
    const Pack& added = *(packs[pack->Name()] = std::move(pack));
    OnPackAdded.RaiseGuarded("a new pack", added);
    return true;
}

bool ContentPackManager::RemovePackWithPath(const fs::path& folder, bool logError) {
    // The name is copied because the original belongs to the entry that Remove takes out.
    // Returning at once avoids stepping on from that entry.
    for (auto& [name, pack] : packs)
        if (pack->FileSystemPath == Resources::Normalised(folder)) return Remove(auto(name)), true;
    if (logError)
        Log(LogLevel::Error,
            fmt::format("Couldn't remove pack with path {} as it isn't tracked by the manager", folder.string()));
    return false;
}

void ContentPackManager::Remove(const std::string& name) {
    // The extracted node keeps the pack alive during the event, though GetPack no longer finds it.
    auto node = packs.extract(name);
    if (node) OnPackRemoved.RaiseGuarded("a pack that goes", *node.mapped());
}

const Pack* ContentPackManager::GetPack(const std::string& name) const {
    auto found = packs.find(name);
    return found == packs.end() ? nullptr : found->second.get();
}
