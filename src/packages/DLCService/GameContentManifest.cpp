/*
 * Turns the server's answer or a stored text into one common manifest of game content, and that
 * into the list that DLCService loads. The constructor takes what the server sent, Read takes
 * stored text, and both note the source. Describe names the stored fields for reading and writing
 * alike.
 */
#include "GameContentManifest.h"

#include "packages/serialisation/Serialisation.h"

bool GameContentFileManifest::IsValid() const {
    const bool isComplete = !asset_id.empty() && !source_url.empty() && !checksum.empty();
    return isComplete && size > 0 && type != DLCFileType::None;
}

// These names are the stored format. If one changes, copies written before no longer match it.
void GameContentFileManifest::Describe(Fields& fields) {
    fields("asset_id", asset_id);
    fields("source_url", source_url);
    fields("checksum", checksum);
    fields("size", size);
    fields("type", type);
}

GameContentManifest::GameContentManifest(const GameDLCManifestResponse::ManifestDataModel& served)
    : version_name(served.versionName),
      updated_at(served.updatedAt),
      source(GameContentManifestSource::Remote) {
    for (const auto& asset : served.dlcList) {
        // The ending is compared exactly: "a.zip" is an archive, "a.ZIP" a plain asset.
        const bool isZip = asset.fileName.ends_with(".zip");
        GameContentFileManifest file{asset.fileName, asset.link, asset.md5, asset.size,
                                     isZip ? DLCFileType::Zip : DLCFileType::Asset};
        // Incomplete entries are dropped silently, so the list can end up empty though the server
        // sent some. The caller has to check for that.
        if (file.IsValid()) dlc_manifest_list.push_back(std::move(file));
    }
}

GameContentManifest GameContentManifest::Read(std::string_view text, GameContentManifestSource source) {
    auto manifest = Deserialize<GameContentManifest>(text);
    // An empty list counts as damaged data, so that the caller falls back to another copy.
    if (manifest.dlc_manifest_list.empty()) throw DataError("it lists no files");
    // The source isn't part of the text, so it must be set after reading.
    manifest.source = source;
    return manifest;
}

DLCManifest GameContentManifest::ToDLCManifest() const {
    DLCManifest manifest{.type = ManifestType::GameContent};
    for (const auto& file : dlc_manifest_list)
        manifest.files.push_back({file.asset_id, file.source_url, file.checksum, file.size, file.type});
    return manifest;
}

void GameContentManifest::Describe(Fields& fields) {
    fields("dlc_manifest_list", dlc_manifest_list);
    fields("version_name", version_name);
    fields("updated_at", updated_at);
    fields("ManifestType", manifestType);
}
