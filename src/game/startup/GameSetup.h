#pragma once
#include "game/startup/routine/Benchmarker.h"
#include "packages/BuildManager/Build.h"
#include "packages/CommunicationServices/NetworkSettings.h"

#include <filesystem>

class ITimeProvider;

// What a game is handed by whoever starts it.  With the defaults it touches nothing of a real player's: it keeps its
// files in a temporary folder, and is offline.
struct GameSetup {
    std::filesystem::path data = "data";  // what ships
    std::filesystem::path art = {};       // baked pictures and sounds; without them names are drawn, and all is silent
    std::filesystem::path packs = {};     // the packs that ship; empty: those of this build
    std::filesystem::path player = {};    // what the device keeps; empty: a temporary folder
    std::filesystem::path reportsBeside = {};  // the folder beside which crash reports lie; empty: the player's
    std::string passPhrase = {};               // of the encrypted files; empty: the key file beside the player's folder
    std::filesystem::path sharedSave = {};     // a tester's ZIP, with a copy of which this player begins

    NetworkSettings network = {.offline = true};
    std::vector<std::string> locales = {};  // that the player prefers: "de-AT", "zh-Hant-TW"
    LogLevel logLevel = LogLevel::Warn;     // the least that is printed

    std::filesystem::path serverContent = "server/content";  // of the local game server, for samples of its events
    std::string testersEvent = {};  // which the local game server begins now, for a time: "chain-offer:30"

    // Whether a new player is asked for the terms, the age and the partners.  Tests and tools go on without.
    bool greetsNewPlayers = false;
    bool hasFirstHour = false;  // else they begin behind it, and home and kitchen explain nothing

    // ---- For tests and benchmarks ----
    std::optional<GameManagerEnvironment> environment = {};  // in place of the build's
    Ref<ITimeProvider> clock = {};                           // in place of the TimeService, as the game's clock
    BenchmarkRunner::Factory createBenchmarker = CreateBenchmarker;
};
