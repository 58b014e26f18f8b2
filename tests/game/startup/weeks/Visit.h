#pragma once
#include "packages/CommunicationServices/NetworkSettings.h"

// One run of the game, in a process of its own that may be killed.
struct Visit {
    std::string player;  // the folder of the device
    NetworkSettings network;
    std::int64_t begins = 0;  // by the game's clock, in Unix seconds
    int seconds = 0;          // of the game, until the player has had enough
    unsigned seed = 0;
    bool neverPays = false;  // money

    void Describe(Fields& fields) {
        fields("player", player);
        fields("network", network);
        fields("begins", begins);
        fields("seconds", seconds);
        fields("seed", seed);
        fields("neverPays", neverPays);
    }
};
