/*
 * Chooses the manifest of game content to start with and then follows the server for newer ones.
 * Initialise weighs the shipped copy against the cached one, asks the server once and leaves
 * KeepRefreshing running. AskServer passes each usable answer to TakeOver, which either loads it
 * at once or lets KeepForNextStart prepare it. The cached file is the link between runs: a
 * manifest saved there is what the next start finds. `newest` is what later answers are compared
 * with, and the service's manifestSource tells whether anything is loaded yet.
 */
#include "GameContentManifestProvider.h"

#include "DLCService.h"
#include "packages/CommunicationServices/Utils/BackOff.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/gamemanager/GameManagerService.h"
#include "packages/serialisation/Serialisation.h"

using Source = GameContentManifestSource;

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.DLCService.GameContentManifestProvider");

GameContentManifestProvider::GameContentManifestProvider(Ref<DLCService> dlcService,
                                                         Ref<GameManagerService> gameManagerService,
                                                         UnencryptedFileSystem fileSystem,
                                                         std::optional<std::string> builtIn)
    : dlcService(dlcService),
      gameManagerService(gameManagerService),
      fileSystem(std::move(fileSystem)),
      builtIn(std::move(builtIn)) {}

Task<> GameContentManifestProvider::Initialise() {
    const bool startsLocally =
        dlcService->gameContentRequest.startupPolicy == ManifestProviderStartupPolicy::LocalOverRemote;
    GameContentManifest local = ChooseLocalManifest();
    const bool isMock = local.source == Source::EmbeddedMock;
    // With LocalOverRemote the local copy is loaded before the server is asked, so under
    // NextSession the answer only counts from the next start. Otherwise the answer comes first,
    // and the local copy is loaded below if there was no usable one.
    if (isMock || startsLocally) co_await Load(local);
    // With the mock the server is never asked, neither now nor later.
    if (isMock) co_return;

    co_await AskServer();
    if (dlcService->gameContentStatus.manifestSource == Source::None) co_await Load(local);
    (void)KeepRefreshing();
}

// ---- The copies on the device ----

GameContentManifest GameContentManifestProvider::ChooseLocalManifest() const {
    // The mock wins over any cached copy. If nothing readable ships, `shipped` is empty with the
    // source None, and Load later passes over it.
    GameContentManifest shipped = ReadBuiltIn();
    if (shipped.source == Source::EmbeddedMock) return shipped;
    auto cached = ReadCached();
    return cached && !IsOutdated(*cached, shipped) ? *cached : shipped;
}

// An older build of the game has cached it.  The packs of the new one ship.
bool GameContentManifestProvider::IsOutdated(const GameContentManifest& cached,
                                             const GameContentManifest& shipped) const {
    // The shipped copy can displace the cached one only if it is for the requested version. With
    // "2" requested and shipped, a cached "1" is outdated, and so is a cached "2" with an earlier
    // date; at equal dates the cached one stays. If "1" ships while "2" is requested, the cached
    // one is kept whatever it is.
    if (shipped.version_name != dlcService->gameContentRequest.version) return false;
    return cached.version_name != shipped.version_name || cached.updated_at < shipped.updated_at;
}

GameContentManifest GameContentManifestProvider::ReadBuiltIn() const {
    if (builtIn) try {
            auto manifest = GameContentManifest::Read(*builtIn, Source::Embedded);
            if (manifest.version_name == GameContentManifest::MockManifestVersion)
                manifest.source = Source::EmbeddedMock;
            return manifest;
        } catch (const DataError& error) {
            debug.Error("[DLCService] Deserialisation failed! Malformed data! Error: '{0}'", error.what());
        }
    debug.Warn("[DLCService] There is no fallback game content asset manifest");
    return {};
}

std::optional<GameContentManifest> GameContentManifestProvider::ReadCached() const {
    auto text = fileSystem.LoadFile(cachedFile);
    if (!text) {
        // A missing file is normal on a first start, so only other failures are logged.
        if (!text.error().IsMissing()) debug.Error("[DLCService] {0}", text.error().ToText());
        return std::nullopt;
    }
    try {
        return GameContentManifest::Read(*text, Source::RemoteCached);
    } catch (const DataError& error) {
        // The file goes, so that the next start doesn't stumble over the same data.
        debug.Error("[DLCService] Deserialisation failed! Malformed data! Deleting the file... Error: '{0}'",
                    error.what());
    }
    (void)fileSystem.DeleteFile(cachedFile);
    return std::nullopt;
}

// ---- The server ----

Task<> GameContentManifestProvider::AskServer() {
    const GameContentRequest& request = dlcService->gameContentRequest;
    // The filter takes one text for each setting: the first if several flags are set, an empty one
    // if none is.
    auto first = [](std::vector<std::string> texts) { return texts.empty() ? "" : texts[0]; };
    const GameDLCFilter filter{first(DLCFileFlags::PlatformFlagsToStrings(request.platform)),
                               first(DLCFileFlags::LanguageFlagsToStrings(request.language)),
                               first(DLCFileFlags::QualityLevelFlagsToStrings(request.qualityLevel))};
    auto answer = co_await gameManagerService->GameDLCService.GetDLCManifestDataAsync(request.version, filter);
    // An answer that can't be used is turned into an error with the status code 0. From here on it
    // is treated like a failed request, and the manifest in force stays.
    if (!answer.WasError && !answer.versionedManifest.allFilesProcessed)
        answer = BuildErrorResponse<GameDLCManifestResponse>(
            0, "The server has not finished processing all files yet, the manifest is ready but cannot be used. "
               "Please retry later.");
    GameContentManifest served(answer.versionedManifest);
    // This looks at the converted list, from which incomplete entries are already gone. A manifest
    // without a single usable file thus never replaces a working one.
    if (!answer.WasError && served.dlc_manifest_list.empty())
        answer = BuildErrorResponse<GameDLCManifestResponse>(0, "The manifest lists no files.");
    dlcService->gameContentStatus.lastRemoteRefreshResult = {answer.WasError, answer.StatusCode, answer.ErrorMessage};
    if (!answer.WasError) co_return co_await TakeOver(std::move(served));
    // Without a login or a connection a failure is to be expected, so it is only recorded in the
    // status and not logged.
    if (gameManagerService->AuthenticatedAndOnline())
        debug.Warn("[DLCService] There has been an error while getting the game content manifest from GM! Error: {0}",
                   MaskSecrets(answer.ErrorMessage));
}

bool GameContentManifestProvider::IsNewer(const GameContentManifest& manifest) const {
    // Another version name counts as newer whatever its date; under the same name the date must be
    // later. An unchanged answer to a refresh therefore has no effect.
    return manifest.version_name != newest.version_name || manifest.updated_at > newest.updated_at;
}

Task<> GameContentManifestProvider::TakeOver(GameContentManifest manifest) {
    if (isNextStartReady || !IsNewer(manifest)) co_return;
    debug.Verbose("[DLCService] Caching a new manifest! Versions: {0} > {1} - Updated: {2} > {3}", newest.version_name,
                  manifest.version_name, newest.updated_at, manifest.updated_at);
    newest = std::move(manifest);
    // The former routine was fetching files for a manifest that is now superseded. Left running,
    // it could save that one over the newer.
    keepingForNextStart.Stop();
    // As long as nothing is loaded there is no running content to protect, so the first manifest
    // counts at once even under NextSession.
    const bool isFirst = dlcService->gameContentStatus.manifestSource == Source::None;
    const bool countsAtOnce = dlcService->gameContentRequest.reloadPolicy == ManifestProviderReloadPolicy::Immediately;
    if (isFirst || countsAtOnce) {
        co_await Save(newest);
        co_await Load(newest);
    } else
        keepingForNextStart = KeepForNextStart(newest);
}

Task<> GameContentManifestProvider::Save(GameContentManifest manifest) {
    // The text is made before the worker starts, which then has its own text and its own copy of
    // the file system and shares nothing with this object.
    auto isSaved = co_await RunOnWorker(
        [text = Serialize(manifest), files = fileSystem] { return files.SaveFile(cachedFile, text); });
    if (!isSaved) debug.Error("[DLCService] Could not save the manifest! {0}", isSaved.error().ToText());
}

// Until all is there, a start goes by the former manifest, whose packs are still on the device.
Routine GameContentManifestProvider::KeepForNextStart(GameContentManifest manifest) {
    DLCManifest needed{.type = ManifestType::NextGameContent};
    const auto& isNeeded = dlcService->gameContentRequest.isNeededAtStart;
    const auto inUse = dlcService->GetAllDLCFileIds({.type = ManifestType::GameContent});
    for (DLCFileManifest& file : manifest.ToDLCManifest().files) {
        // Files that this run already lists are left out. Their state would be read from the
        // catalog of GameContent, which is searched first. Without `isNeededAtStart` the list
        // stays empty, and the manifest is saved without waiting for any file.
        if (!isNeeded || !isNeeded(file.sourceURL) || std::ranges::count(inUse, file.sourceURL) > 0) continue;
        file.type = DLCFileType::Asset;  // the next start unpacks it
        needed.files.push_back(std::move(file));
    }
    co_await FetchForNextStart(std::move(needed));
    // Set before the save suspends. From here on TakeOver returns before it reaches the line that
    // stops this routine, so a newer answer can't cut the save short.
    isNextStartReady = true;
    co_await Save(std::move(manifest));
}

Routine GameContentManifestProvider::FetchForNextStart(DLCManifest manifest) {
    static constexpr float afterAllElse = 0.01f;
    // Copied because the manifest is moved away in the next step, while the addresses are still
    // needed afterwards.
    const auto files = manifest.files;
    co_await dlcService->LoadDLCManifest(std::move(manifest));
    for (const DLCFileManifest& file : files) {
        // The files are fetched one at a time: the next keeps the priority 0 until this one is
        // installed. At 0.01 it is just above the limit for downloading and yields to anything
        // more urgent. There is no time limit; a file that fails is waited for until a retry
        // brings it in.
        dlcService->SetDLCFileDownloadPriority(file.sourceURL, afterAllElse);
        while (dlcService->GetDLCFileState(file.sourceURL) != DLCFileState::Installed) co_await RealSeconds(1);
    }
}

Task<> GameContentManifestProvider::Load(GameContentManifest manifest) {
    if (manifest.source == Source::None) co_return;
    debug.Verbose("[DLCService] Loading a new manifest! Version: {0} - Updated: {1} - Source: {2}",
                  manifest.version_name, manifest.updated_at, manifest.source);
    newest = manifest;
    // Set before the files are loaded, so that listeners to OnContentManifestUpdated already see
    // the new source.
    dlcService->gameContentStatus.manifestSource = manifest.source;
    co_await dlcService->LoadDLCManifest(manifest.ToDLCManifest());
}

Task<> GameContentManifestProvider::KeepRefreshing() {
    while (true) {
        // The wait comes first, since Initialise has only just asked.
        co_await RealSeconds(SecondsUntilRefresh());
        co_await AskServer();
    }
}

// Many games must not ask at the same moment.  Before the login there is nothing to ask, only to look again soon.
double GameContentManifestProvider::SecondsUntilRefresh() {
    const GameContentRequest& request = dlcService->gameContentRequest;
    // This short wait doesn't raise attemptsCount, so time spent before the login doesn't lengthen
    // later pauses.
    if (!gameManagerService->Authenticated() || request.version.empty()) return 5;
    auto within = [](std::int64_t seconds) { return std::clamp(seconds, std::int64_t(1), std::int64_t(3600)); };
    const std::int64_t least = within(request.minSecondsForRefresh);
    const DateTime now = DateTime::UtcNow();
    const DateTime due =
        BackOffFunctions::FullJitterBackOff(now, attemptsCount++, least, within(request.maxSecondsForRefresh));
    // The least wait is added to the random part. With 120 seconds as the minimum and a due time
    // 90 seconds after `now`, the result is 210.
    return double(least) + std::chrono::duration<double>(due - now).count();
}
