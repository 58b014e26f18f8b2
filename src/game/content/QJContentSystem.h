#pragma once
#include "QJBuildInfoProvider.h"
#include "game/content/downloads/ContentAvailabilityManager.h"
#include "game/content/downloads/QJContentDownloader.h"
#include "game/content/downloads/QJDownloadSlotManager.h"
#include "game/content/gates/ContentNavigationService.h"
#include "game/content/gates/QJContentNavigationSceneTransitionHandler.h"
#include "game/content/names/ClientPermutationSetManager.h"
#include "game/content/needs/DependencyPriorityManager.h"
#include "game/content/needs/PackPriorityManager.h"
#include "game/content/needs/QJBackgroundContentPrioritizer.h"
#include "game/content/needs/QJContentPriorityProcessor.h"
#include "game/content/packs/ContentAbstractionSystem.h"
#include "game/content/packs/ContentPackManager.h"

class GlobalRemoteSettingsProvider;

// The game's content, shipped and downloaded.  Files are found by their virtual paths (CAS); a feature whose packs may
// be missing asks whether they are there, raises their priority, or opens a gate.  README.md shows how.
class QJContentSystem : public Tracked {
public:
    QJContentSystem(DLCService& files, const GlobalRemoteSettingsProvider& settings, UpdateController& updateController,
                    const std::filesystem::path& dataFolder, const std::filesystem::path& playersFolder);

    // Ends when the catalogue is filled, and it is known of each pack whether it is on this device.  The server is then
    // still being asked for newer content.  Throws without a manifest: the game would have no levels.
    Task<> Initialise();

private:
    bool IsNeededAtStart(const std::string& file) const;

    DLCService& files;
    const GlobalRemoteSettingsProvider& settings;

public:
    // Each is made from those above it.
    QJClientQualityResolver ClientQualityResolver;
    ::ClientPermutationSetManager ClientPermutationSetManager{ClientQualityResolver};
    QJBuildInfoProvider BuildInfoProvider;

    ::ContentPackManager ContentPackManager;
    ContentAbstractionSystem CAS{ContentPackManager};
    ::ContentCatalogManager ContentCatalogManager{ClientPermutationSetManager.ActivePermutations, ContentPackManager};
    QJContentDownloader ContentDownloader{ContentCatalogManager, files};

    VirtualDependencyGenerators DependencyGenerators;
    ::PackPriorityManager PackPriorityManager;
    ::DependencyPriorityManager DependencyPriorityManager{PackPriorityManager};
    QJDownloadSlotManager DownloadSlotManager{ContentDownloader, PackPriorityManager};
    QJContentPriorityProcessor ContentPriorityProcessor{DependencyPriorityManager, ContentDownloader};
    QJBackgroundContentPrioritizer BackgroundContentPrioritizer{ContentCatalogManager, DependencyPriorityManager,
                                                                DependencyGenerators};

    ::ContentAvailabilityManager ContentAvailabilityManager{ContentCatalogManager, PackPriorityManager,
                                                            ContentDownloader, files};
    ::ContentGatingSystem ContentGatingSystem;
    ::ContentNavigationService ContentNavigationService{DependencyGenerators, ContentGatingSystem,
                                                        DependencyPriorityManager};
    QJContentNavigationSceneTransitionHandler SceneTransitionHandler{ContentNavigationService};
};
