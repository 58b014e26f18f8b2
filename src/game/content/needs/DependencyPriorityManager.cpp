#include "DependencyPriorityManager.h"

#include "PackPriorityManager.h"

void DependencyPriorityManager::SetDependencyPriority(const ContentDependency& dependency, float priority) {
    PrioritizedDependency wanted{priority, dependency.Packs};
    PrioritizedDependency& held = dependencies[dependency.Name];
    if (held == wanted) return;
    held = std::move(wanted);
    ApplyPrioritiesToPacks();
}

void DependencyPriorityManager::RemoveDependency(const std::string& name) {
    if (dependencies.erase(name)) ApplyPrioritiesToPacks();
}

// A pack that is hardly wanted within its need gets the lower end, and one that is wanted fully the need's own urgency.
void DependencyPriorityManager::ApplyPrioritiesToPacks() {
    static constexpr float lowerEnd = 0.25f, nobodysPack = 0.1f;
    std::map<std::string, float> wanted;
    for (auto& pack : packPriorities.GetPrioritizedPackList()) wanted[pack.Name] = nobodysPack;
    for (auto& [name, need] : dependencies)
        for (const PackDependency& pack : need.Packs) {
            float& priority = wanted.try_emplace(pack.Name).first->second;
            priority = std::max(priority, std::lerp(lowerEnd, need.Priority, pack.Priority));
        }
    packPriorities.RaisePriorities(wanted);
}
