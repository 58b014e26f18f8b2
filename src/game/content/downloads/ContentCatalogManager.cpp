/*
 * Keeps one entry for each pack name, together with the designations parsed from that name, and
 * hands installed folders on to the pack manager. A bulk fill runs in slices, then sets the ready
 * flag and raises the event; single updates may arrive before, during or after it, and they win
 * over the bulk list. Lookups read the same map.
 */
#include "ContentCatalogManager.h"

#include "game/content/packs/ContentPackManager.h"
#include "packages/DLCService/YieldAlarmClock.h"

bool ContentCatalogManager::AddOrUpdatePackInCatalog(const ContentCatalogPack& pack) {
    auto name = PackUtils::GetPermutationsAndDesignationsFromPackName(pack.Name);
    if (!name || !name->Permutations.CompatibleWith(client)) return true;
    Entry& entry = entries[pack.Name];
    // A folder that has changed or gone leaves the pack manager before the entry is overwritten,
    // since the old path is known only from that entry.
    if (!entry.pack.InstalledPath.empty() && entry.pack.InstalledPath != pack.InstalledPath)
        packManager.RemovePackWithPath(entry.pack.InstalledPath, false);
    // The entry is stored before the folder is tried, so a pack whose folder is refused stays in
    // the catalogue.
    entry = {pack, std::move(name->Designations)};
    return pack.InstalledPath.empty() || packManager.AddPackWithPath(pack.InstalledPath);
}

// The list is taken by value because the coroutine suspends between packs, and a reference might
// outlive the caller's list.
Task<> ContentCatalogManager::PopulateFromContentCatalogPackList(std::vector<ContentCatalogPack> packs) {
    if (isReady) co_return;
    YieldAlarmClock clock;
    for (const ContentCatalogPack& pack : packs) {
        if (!entries.contains(pack.Name)) AddOrUpdatePackInCatalog(pack);  // else it has changed while this waited
        co_await clock.YieldIfDue();
    }
    isReady = true;
    OnCatalogReady.RaiseGuarded("the content catalogue");
}

std::optional<std::string> ContentCatalogManager::TryGetRequestKeyForPack(const std::string& name) const {
    auto found = entries.find(name);
    return found == entries.end() ? std::nullopt : std::optional(found->second.pack.RequestKey);
}

std::vector<std::string> ContentCatalogManager::GetAllPackNames() const {
    auto names = entries | std::views::keys;
    return {names.begin(), names.end()};
}

std::vector<std::string> ContentCatalogManager::GetPackNamesForLocalPackRequest(const std::string& request) const {
    DesignationList wanted = RequestUtils::ParseContentRequest(request);
    std::vector<std::string> names;
    for (auto& [name, entry] : entries)
        if (wanted.CompatibleWith(entry.designations)) names.push_back(name);
    return names;
}
