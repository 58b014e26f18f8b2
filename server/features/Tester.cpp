// The tester's commands: `build/play/server NAME JSON` posts to /tester/NAME.  No trouble befalls them.
#include "server/World.h"

static Answer AddTrouble(World& world, const Call& call) {
    try {
        ReadsAs<Trouble>(call.Read<Json>());  // a misspelt member would be a trouble that does nothing
    } catch (const DataError& error) { throw Refusal{422, error.what()}; }
    world.troubles.push_back(call.Read<Trouble>());
    return {204};
}

static Answer EndTroubles(World& world, const Call&) {
    world.troubles.clear();
    return {204};
}

extern const ServerFeature testerFeature = {
    .name = "tester",
    .routes =
        {
            {"POST /tester/trouble", &AddTrouble, Access::Tester},
            {"POST /tester/calm", &EndTroubles, Access::Tester},
        },
};
