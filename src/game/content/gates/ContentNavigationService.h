#pragma once
#include "ContentGatingSystem.h"

class DependencyPriorityManager;
class VirtualDependencyGenerators;

// Where the player is, as far as content goes: at the root, which is all of the game outside levels, or below it in a
// level.  The way to either leads through a gate.
class ContentNavigationService : public Tracked {
public:
    static constexpr auto rootNode = "", matchGameNode = "MatchGame";

    ContentNavigationService(const VirtualDependencyGenerators& generators, ContentGatingSystem& gatingSystem,
                             DependencyPriorityManager& priorities)
        : generators(generators),
          gatingSystem(gatingSystem),
          priorities(priorities) {}

    // False, and no callback, while another gate is active.
    bool AttemptMoveToNode(const std::string& path, std::function<void()> onEntered,
                           const std::string& gateUIParameters = "");
    const std::optional<std::string>& CurrentNodePath() const { return currentNode; }  // none before the first move
    void ResetIterator() { currentNode.reset(); }  // the player has changed: what is there must be looked at anew

private:
    VirtualContentDependency GetEntryDependencies(const std::string& path) const;
    const VirtualDependencyGenerators& generators;
    ContentGatingSystem& gatingSystem;
    DependencyPriorityManager& priorities;
    std::optional<std::string> currentNode;
};
