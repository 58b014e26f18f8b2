// The manifest of the packs that the build has made (packs/README.md), and for testers a newer one with more packs.
#include "packages/FileManagement/FileSystem.h"
#include "server/World.h"

static constexpr auto offersNewer = "offers newer game content";

static Json Manifest(World& world) {
    const char* file = world.Recall(offersNewer) == "true" ? "NewerManifest.json" : "Manifest.json";
    auto text = UnencryptedFileSystem(world.packs).LoadFile(file);
    if (world.packs.empty() || !text) throw Refusal{404, "there are no packs"};
    return ParseJson(*text);
}

static Answer FindVersion(World& world, const Call& call) {
    Json manifest = Manifest(world), found = Json::array();
    // A name that does not match gives status 200 with an empty list, whereas GetVersion answers
    // an unknown id with a 404.
    if (manifest["version-name"] == call.Query("filter[version_name]")) found.push_back(manifest);
    return {200, "application/vnd.vantrel.versioned.manifest-list.v1+json", {{"versioned-manifests", found}}};
}

static Answer GetVersion(World& world, const Call& call) {
    Json manifest = Manifest(world);
    if (manifest["uuid"] != call.parts.at("id")) throw Refusal{404, "no such version"};
    return {200, "application/vnd.vantrel.versioned.manifest.v1+json", {{"versioned-manifest", manifest}}};
}

static Answer OfferNewerContent(World& world, const Call& call) {
    world.Remember(offersNewer, call.Member<bool>("newer") ? "true" : "false");
    return {204};
}

extern const ServerFeature gameContentFeature = {
    .name = "game content",
    .routes = {{"GET /dlc/versions", &FindVersion},
               {"GET /dlc/versions/{id}", &GetVersion},
               {"POST /tester/content", &OfferNewerContent, Access::Tester}},
};
