#pragma once
#include "ContentDependency.h"

class PackPriorityManager;

// Turns the urgency of each need into priorities of its packs.
class DependencyPriorityManager : public Tracked {
public:
    explicit DependencyPriorityManager(PackPriorityManager& packPriorities) : packPriorities(packPriorities) {}

    void SetDependencyPriority(const ContentDependency& dependency, float priority);  // replaces one of the same name
    void RemoveDependency(const std::string& name);  // its packs keep the priority that they have

    struct PrioritizedDependency {
        float Priority = 0;
        std::vector<PackDependency> Packs;
        bool operator==(const PrioritizedDependency&) const = default;
    };
    const std::map<std::string, PrioritizedDependency>& Dependencies() const { return dependencies; }

private:
    void ApplyPrioritiesToPacks();
    PackPriorityManager& packPriorities;
    std::map<std::string, PrioritizedDependency> dependencies;
};
