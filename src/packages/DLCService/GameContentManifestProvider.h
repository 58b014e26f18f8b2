#pragma once
#include "GameContentManifest.h"
#include "packages/FileManagement/FileSystem.h"

class DLCService;
class GameManagerService;

// Decides which manifest of game content counts: the copy that ships, the last one that the server has sent, or a newer
// one.  It keeps asking the server as long as the game runs.  Which version it asks for, and whether an answer counts
// at once or from the next start, stands in the service's `gameContentRequest`.  That start may have no connection, so
// what it can't do without is fetched before.
class GameContentManifestProvider : public IDlcManifestProvider {
public:
    static constexpr auto cachedFile = "DLC/GameContentManifest.json";

    // `builtIn`: the text of the copy that ships.
    GameContentManifestProvider(Ref<DLCService> dlcService, Ref<GameManagerService> gameManagerService,
                                UnencryptedFileSystem fileSystem, std::optional<std::string> builtIn);

    Task<> Initialise() override;  // ends when the server has answered for the first time

private:
    GameContentManifest ReadBuiltIn() const;
    GameContentManifest ChooseLocalManifest() const;
    std::optional<GameContentManifest> ReadCached() const;
    bool IsOutdated(const GameContentManifest& cached, const GameContentManifest& shipped) const;
    bool IsNewer(const GameContentManifest& manifest) const;

    Task<> Load(GameContentManifest manifest);
    Task<> AskServer();
    Task<> TakeOver(GameContentManifest manifest);
    Routine KeepForNextStart(GameContentManifest manifest);
    Routine FetchForNextStart(DLCManifest manifest);
    Task<> Save(GameContentManifest manifest);
    Task<> KeepRefreshing();
    double SecondsUntilRefresh();

    const Ref<DLCService> dlcService;
    const Ref<GameManagerService> gameManagerService;
    const UnencryptedFileSystem fileSystem;
    const std::optional<std::string> builtIn;
    GameContentManifest newest;  // that is known; under NextSession it may count only from the next start
    Routine keepingForNextStart;
    bool isNextStartReady = false;  // with a newer one than this run has; those that come later wait for the next run
    unsigned attemptsCount = 0;
};
