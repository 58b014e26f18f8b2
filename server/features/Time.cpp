/*
 * Answers anyone who asks for the time with the world's own clock, written as text.
 */
#include "server/World.h"

static Answer GetTime(World& world, const Call&) {
    return {200, "application/vnd.vantrel.time.now-utc.v1+json", {{"data", {{"time", world.Now().ToText()}}}}};
}

extern const ServerFeature timeFeature = {
    .name = "time",
    .routes = {{"GET /time/now/utc", &GetTime, Access::Anyone}},
};
