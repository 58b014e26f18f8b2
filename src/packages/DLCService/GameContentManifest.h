#pragma once
#include "DLCManifest.h"
#include "packages/gamemanager/GameDLCManifestResponses.h"

struct GameContentFileManifest {
    std::string asset_id, source_url, checksum;
    std::int64_t size = 0;
    DLCFileType type = DLCFileType::None;

    bool IsValid() const;
    void Describe(Fields& fields);
};

// The downloadable files that belong to one version of the game's content.  This is also the format of the copy that
// ships, and of the one that the device keeps.
struct GameContentManifest {
    static constexpr auto MockManifestVersion = "MOCK.MANIFEST.VERSION";  // ships in place of the server's manifests

    std::vector<GameContentFileManifest> dlc_manifest_list;
    std::string version_name;
    DateTime updated_at;
    int manifestType = int(ManifestType::GameContent);                   // stored, and always this one
    GameContentManifestSource source = GameContentManifestSource::None;  // not stored

    GameContentManifest() = default;
    explicit GameContentManifest(const GameDLCManifestResponse::ManifestDataModel& served);
    static GameContentManifest Read(std::string_view text, GameContentManifestSource source);  // throws DataError
    DLCManifest ToDLCManifest() const;
    void Describe(Fields& fields);
};
