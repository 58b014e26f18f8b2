#pragma once
#include "game/save/models/economy/StoredRewards.h"
#include "game/save/models/social/ServerPlayerProfile.h"
#include "game/settings/records/QJEventDefinition.h"

struct EventPlayer {
    ServerPlayerProfile Profile;
    int CurrentScore = 0;

    void Describe(Fields& fields) {
        fields("Profile", Profile);
        fields("CurrentScore", CurrentScore);
    }
};

// The standings of an event, with the definition that says what each place wins.
struct EventLeaderboard {
    std::vector<EventPlayer> Players;  // the best first
    QJEventDefinition Definition;

    void Describe(Fields& fields) {
        fields("Players", Players);
        DescribeAs(fields, "Definition", Definition, withStoredRewards<QJEventDefinition>);
    }
};
