#include "server/World.h"

// The switches that the game fetches during its start-up.  Every version and store gets the same ones.
static Answer GetRemoteConfig(World& world, const Call&) {
    const ServerContent::File* file = world.content.Find("remote-config.json");
    if (!file) throw Refusal{404, "there is no remote-config.json"};
    return {200, "application/json", file->json};
}

extern const ServerFeature remoteConfigFeature = {
    .name = "remote-config",
    .routes = {{"POST /remote-config/{environment}", &GetRemoteConfig, Access::Anyone}},
};
