/*
 * Ties the fields of the server's manifest answers to their JSON names, for the list of versions
 * and for a single manifest with its files. Each Describe hands its members to Fields and marks
 * them all as required, while the outer answers name only the member that holds the nested models.
 */
#include "GameDLCManifestResponses.h"

void GameDLCManifestListResponse::ManifestDataModel::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("updatedAt", updatedAt).Required();
    fields("gameCode", gameCode).Required();
    fields("uuid", uuid).Required();
    fields("versionName", versionName).Required();
}

void GameDLCManifestListResponse::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("versionedManifests", versionedManifests).Required();
}

void GameDLCManifestResponse::AssetDataModel::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("deviceType", deviceType).Required();
    fields("language", language).Required();
    fields("contentScale", contentScale).Required();
    fields("fileName", fileName).Required();
    fields("gameCode", gameCode).Required();
    fields("link", link).Required();
    fields("md5", md5).Required();
    fields("size", size).Required();
    fields("uuid", uuid).Required();
    fields("processed", processed).Required();
}

void GameDLCManifestResponse::ManifestDataModel::Describe(Fields& fields) {
    // The base names its four fields and sets Hyphenated as well, so only the two additional
    // fields are left to name here.
    GameDLCManifestListResponse::ManifestDataModel::Describe(fields);
    fields("dlcList", dlcList).Required();
    fields("allFilesProcessed", allFilesProcessed).Required();
}

void GameDLCManifestResponse::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("versionedManifest", versionedManifest).Required();
}
