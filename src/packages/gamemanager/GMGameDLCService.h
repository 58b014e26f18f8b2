#pragma once
#include "GameDLCManifestResponses.h"
#include "ServiceBase.h"

// Which device the files of a manifest are for.  An empty member fits all.
struct GameDLCFilter {
    std::string platform, language, assetQuality;
};

// Finds the manifest of the files that belong to one version of the game's content.
class GMGameDLCService {
public:
    GMGameDLCService(Ref<ServiceBase> gmService, Ref<IOnlineAuthenticator> onlineAuthenticator)
        : gmService(gmService),
          onlineAuthenticator(onlineAuthenticator) {}

    Task<GameDLCManifestResponse> GetDLCManifestDataAsync(std::string contentVersion, GameDLCFilter filter);

private:
    Task<std::string> FindManifestId(std::string contentVersion);  // empty when there is not exactly one
    Task<GameDLCManifestResponse> GetDLCManifest(const std::string& id, const GameDLCFilter& filter);

    Ref<ServiceBase> gmService;
    Ref<IOnlineAuthenticator> onlineAuthenticator;
};
