/*
 * Brings up the game's content: applies the settings to the download service, starts it, and waits
 * until the catalogue is ready. While files are fetched, IsNeededAtStart tells the service which
 * packs the start depends on, by comparing each pack's name with the requests of the "Start" root.
 */
#include "QJContentSystem.h"

#include "engine/Engine.h"
#include "game/content/downloads/QJDLCServiceInitializer.h"

QJContentSystem::QJContentSystem(DLCService& files, const GlobalRemoteSettingsProvider& settings,
                                 UpdateController& updateController, const std::filesystem::path& dataFolder,
                                 const std::filesystem::path& playersFolder)
    : files(files),
      settings(settings),
      ClientQualityResolver(playersFolder, Engine::Current().resources, Engine::Current().preferences),
      BuildInfoProvider(dataFolder),
      ContentGatingSystem(ContentCatalogManager, ContentAvailabilityManager, ContentPriorityProcessor,
                          updateController) {}

bool QJContentSystem::IsNeededAtStart(const std::string& file) const {
    // A file whose name yields no pack, or whose permutations don't suit the active ones, is not
    // needed.
    auto name = QJContentDownloader::PackOf(file);
    auto pack = name ? PackUtils::GetPermutationsAndDesignationsFromPackName(*name) : std::nullopt;
    if (!pack || !pack->Permutations.CompatibleWith(ClientPermutationSetManager.ActivePermutations)) return false;
    VirtualContentDependency root("Start");
    DependencyGenerators.AddRoot(root);
    return std::ranges::any_of(root.Requests(), [&](const VirtualPackDependency& need) {
        return RequestUtils::ParseContentRequest(need.Request).CompatibleWith(pack->Designations);
    });
}

Task<> QJContentSystem::Initialise() {
    QJDLCServiceInitializer::ApplySettings(files, settings, BuildInfoProvider,
                                           ClientQualityResolver.GetClientQuality());
    // Settings and this hook have to be in place before files.Initialise runs.
    files.gameContentRequest.isNeededAtStart = std::bind_front(&QJContentSystem::IsNeededAtStart, this);
    auto isReady = [this] { return ContentDownloader.IsCatalogReady(); };
    Task<> starting = files.Initialise();
    // Whichever comes first: a ready catalogue is enough, even if the service is still starting.
    co_await Until([&] { return isReady() || starting.IsEnded(); });
    if (isReady()) co_return;
    co_await starting;  // throws what went wrong
    if (files.gameContentStatus.manifestSource == GameContentManifestSource::None)
        throw DataError("there is no manifest of the game's content");
    // The service has started and has a manifest, but the catalogue may be filled a little later.
    co_await Until(isReady);
}
