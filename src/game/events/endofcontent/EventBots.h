#pragma once
#include "base/RandomNumberProvider.h"
#include "game/settings/records/QJEventDefinition.h"

// A competitor that the device makes up.  It plays in visits, which are spread over the days of the event.
struct EventBot {
    struct Visit {
        int start = 0, end = 0;  // seconds after the event's start
        int score = 0;           // that it earns in between
    };
    std::vector<Visit> Behaviour;

    int ScoreAt(std::int64_t time, std::int64_t eventStart, int scorePerAction) const;
};

namespace EventBotBuilder {
// The same seed gives the same competitors with the same plans.  An event of less than two days has none.
std::vector<EventBot> CreateBots(const QJEventDefinition& event, RandomNumberProvider& random);
}
