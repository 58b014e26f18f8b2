/*
 * Asks the gating system to open the way to a node, handing over the needs of that node and a
 * callback. The current node changes only in that callback, so while a gate waits, or after a
 * refusal, CurrentNodePath still tells the old place.
 */
#include "ContentNavigationService.h"

#include "game/content/needs/DependencyPriorityManager.h"
#include "game/content/needs/VirtualDependencyGenerators.h"

static std::string EntryNameOf(const std::string& node) { return node + "_Entry"; }

VirtualContentDependency ContentNavigationService::GetEntryDependencies(const std::string& path) const {
    VirtualContentDependency needs(EntryNameOf(path));
    if (path == matchGameNode) VirtualDependencyGenerators::AddMatchGame(needs);
    generators.AddRoot(needs);
    if (!currentNode) generators.AddSelectedKitchen(needs);  // once home is there, its room shows them as they come
    return needs;
}

bool ContentNavigationService::AttemptMoveToNode(const std::string& path, std::function<void()> onEntered,
                                                 const std::string& gateUIParameters) {
    auto enter = [this, path, onEntered = std::move(onEntered)] {
        // Must come before the assignment below, which overwrites the old node. A move to the same
        // node removes nothing, since its new need bears the same name.
        if (currentNode && *currentNode != path) priorities.RemoveDependency(EntryNameOf(*currentNode));
        currentNode = path;
        onEntered();
    };
    return gatingSystem.TryOpenGate({path, GetEntryDependencies(path), std::move(enter), nullptr, gateUIParameters});
}
