/*
 * Collects requests without duplicates and resolves them to packs of the catalogue. One request
 * can fit several packs and one pack several requests, so TryResolve lists each pack once, in the
 * order of its first match, with the strongest demand on it.
 */
#include "ContentDependency.h"

#include "game/content/downloads/ContentCatalogManager.h"

bool VirtualContentDependency::AddRequest(VirtualPackDependency request) {
    // The request added first keeps its priority and flags, even if a later one is more urgent.
    if (std::ranges::count(requests, request.Request, &VirtualPackDependency::Request)) return false;
    request.Priority = std::clamp(request.Priority, 0.0f, 1.0f);
    requests.push_back(std::move(request));
    return true;
}

std::optional<ContentDependency> VirtualContentDependency::TryResolve(const ContentCatalogManager& catalog) const {
    if (!catalog.Ready()) return std::nullopt;
    ContentDependency resolved{.Name = Name};
    for (const VirtualPackDependency& request : requests) {
        std::vector<std::string> names = catalog.GetPackNamesForLocalPackRequest(request.Request);
        if (names.empty()) resolved.MissingContentInManifest.push_back(request);
        for (const std::string& name : names) {
            auto known = std::ranges::find(resolved.Packs, name, &PackDependency::Name);
            if (known == resolved.Packs.end()) {
                resolved.Packs.push_back({name, request.Priority, request.MayComeLater});
                continue;
            }
            // A pack wanted at 0.4 that may come later, and again at 0.9 that may not, ends with
            // 0.9 and must not come later.
            known->Priority = std::max(known->Priority, request.Priority);
            known->MayComeLater &= request.MayComeLater;
        }
    }
    return resolved;
}
