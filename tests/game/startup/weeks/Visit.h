#pragma once
#include "packages/CommunicationServices/NetworkSettings.h"

// One run of the game, in a process of its own that may be killed.  Whoever begins it hands it this, and hears what
// happens as lines of JSON.
struct Visit {
    std::string player;  // the folder of the device
    NetworkSettings network;
    std::int64_t begins = 0;  // by the game's clock, in Unix seconds
    int seconds = 0;          // of the game, until the player has had enough
    unsigned seed = 0;

    void Describe(Fields& fields) {
        fields("player", player);
        fields("network", network);
        fields("begins", begins);
        fields("seconds", seconds);
        fields("seed", seed);
    }

    // Runs it as the disabled test `name` of this program.  `hear` says whether it may go on; else it is killed.
    // Returns how the process ended, as waitpid() tells it.
    int Run(const std::string& name, const std::function<bool(const Json& line)>& hear) const;

    // For that test.
    static Visit Ordered();
    static void Tell(const Json& line);
};
