#pragma once
#include "DLCFileFlags.h"

// The last one holds archives of game content that only the next start will unpack.
ENUM(ManifestType, GameContent, OTAContent, EventContent, NextGameContent);
ENUM(DLCFileType, None = -1, Asset, Zip);

// A file as a manifest lists it.
struct DLCFileManifest {
    std::string assetId;            // the name by which clients ask for it
    std::string sourceURL;          // its address, which is also its id
    std::string checksum;           // MD5; empty when unknown
    std::int64_t downloadSize = 0;  // in bytes; 0 when unknown
    DLCFileType type = DLCFileType::Asset;
};

// All files of one kind that are to be on this device.  Each kind of manifest has records of its own, and is turned
// into this.
struct DLCManifest {
    ManifestType type = ManifestType::GameContent;
    std::vector<DLCFileManifest> files;
};

// Hands each manifest that it accepts to DLCService::LoadDLCManifest.
class IDlcManifestProvider : public Tracked {
public:
    virtual Task<> Initialise() = 0;  // ends when the first manifest is loaded
};

// ---- The manifest of game content ----

ENUM(ManifestProviderStartupPolicy, RemoteOverLocal, LocalOverRemote);
ENUM(ManifestProviderReloadPolicy, NextSession, Immediately);
ENUM(GameContentManifestSource, None, EmbeddedMock, Embedded, Remote, RemoteCached);

// What its provider asks the game server for, and when an answer counts.
struct GameContentRequest {
    std::string version;
    DLCPlatform platform = DLCPlatform::None;
    DLCLanguage language = DLCLanguage::None;
    DLCQualityLevel qualityLevel = DLCQualityLevel::None;
    ManifestProviderStartupPolicy startupPolicy = ManifestProviderStartupPolicy::RemoteOverLocal;
    ManifestProviderReloadPolicy reloadPolicy = ManifestProviderReloadPolicy::NextSession;
    std::int64_t minSecondsForRefresh = 120, maxSecondsForRefresh = 480;  // each counts as 1 to 3600
    // Whether the game can't begin without that file, by its address.  Unset: it needs none.
    std::function<bool(const std::string& file)> isNeededAtStart = nullptr;
};

struct GameContentManifestProviderRemoteRefreshResult {
    bool WasError = false;
    int StatusCode = 0;
    std::string ErrorMessage;
};

// What came of it.
struct GameContentStatus {
    GameContentManifestSource manifestSource = GameContentManifestSource::None;
    GameContentManifestProviderRemoteRefreshResult lastRemoteRefreshResult;
};
