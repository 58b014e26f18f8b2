/*
 * Holds the models of two answers, one listing manifests by version and one giving a single
 * manifest with its assets. Each answer carries the media type to ask for it with, and a Describe
 * that names its fields.
 */
#pragma once
// What the game server answers about the downloadable files that belong to a version of the game.
#include "Responses.h"

struct GameDLCManifestListResponse : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.versioned.manifest-list.v1+json";
    struct ManifestDataModel {
        DateTime updatedAt;
        std::string gameCode, uuid, versionName;
        void Describe(Fields& fields);
    };
    std::vector<ManifestDataModel> versionedManifests;
    void Describe(Fields& fields);
};

struct GameDLCManifestResponse : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.versioned.manifest.v1+json";
    struct AssetDataModel {
        std::vector<std::string> deviceType, language, contentScale;
        std::string fileName, gameCode, link, md5, uuid;
        std::int64_t size = 0;
        bool processed = false;
        void Describe(Fields& fields);
    };
    // Extends the entry of the list, so the shared fields are declared once. Describe isn't
    // virtual here: it hides the base's, and the static type decides which of them runs.
    struct ManifestDataModel : GameDLCManifestListResponse::ManifestDataModel {
        std::vector<AssetDataModel> dlcList;
        bool allFilesProcessed = false;
        void Describe(Fields& fields);
    };
    ManifestDataModel versionedManifest;
    void Describe(Fields& fields);
};
