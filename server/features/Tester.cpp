// The tester's commands: `build/play/server NAME JSON` posts to /tester/NAME.  No trouble befalls them.
#include "server/World.h"

static Answer AddTrouble(World& world, const Call& call) {
    try {
        ReadsAs<Trouble>(call.Read<Json>());  // a misspelt member would be a trouble that does nothing
    } catch (const DataError& error) { throw Refusal{422, error.what()}; }
    auto trouble = call.Read<Trouble>();
    if (trouble.times < 1) throw Refusal{422, "times: expected 1 or more"};
    if (trouble.status && (trouble.status < 200 || trouble.status > 599))
        throw Refusal{422, "status: expected a number from 200 to 599"};
    world.troubles.push_back(std::move(trouble));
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
