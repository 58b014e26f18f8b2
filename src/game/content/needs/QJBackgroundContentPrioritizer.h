#pragma once
#include "VirtualDependencyGenerators.h"

class DependencyPriorityManager;

// Lets content that the player needs later arrive in the background, once the start-up has permitted it.
class QJBackgroundContentPrioritizer : public Tracked {
public:
    QJBackgroundContentPrioritizer(ContentCatalogManager& catalog, DependencyPriorityManager& priorities,
                                   const VirtualDependencyGenerators& generators);

    void OnPermissionToDownloadGranted();
    void CheckAndUpdate();  // after the player's progress, which decides what comes next

private:
    std::vector<std::string> RequestsOfPlayersProgress() const;
    ContentCatalogManager& catalog;
    DependencyPriorityManager& priorities;
    const VirtualDependencyGenerators& generators;
    const std::vector<std::string> shippedRequests;
    bool permissionToDownloadGranted = false;
};
