/*
 * Keeps one entry for each pack, sorted by priority, and tells listeners only when an entry was
 * added or raised. Equal or lower wishes are passed over.
 */
#include "PackPriorityManager.h"

float PackPriorityManager::GetPackPriority(const std::string& name) const {
    auto found = std::ranges::find(packs, name, &PrioritizedPack::Name);
    return found == packs.end() ? 0 : found->Priority;
}

void PackPriorityManager::RaisePriorities(const std::map<std::string, float>& wanted) {
    bool hasChanged = false;
    for (auto& [name, priority] : wanted) {
        auto found = std::ranges::find(packs, name, &PrioritizedPack::Name);
        if (found == packs.end())
            packs.push_back({name, priority});
        else if (found->Priority < priority)
            found->Priority = priority;
        else
            continue;
        hasChanged = true;
    }
    if (!hasChanged) return;
    // Stable, so equal priorities keep their order. It comes before the event, so that listeners
    // find the list sorted.
    std::ranges::stable_sort(packs, std::greater(), &PrioritizedPack::Priority);
    OnPackPriorityListReordered.Raise();
}
