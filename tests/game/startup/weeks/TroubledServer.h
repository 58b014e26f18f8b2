#pragma once
#include "packages/FileManagement/TemporaryFolder.h"
#include "server/TestServer.h"

#include <random>

// A server whose clock follows the player's, and that has something else go wrong at each of his visits.
class TroubledServer : public TestServer {
public:
    using TestServer::TestServer;

    void Follow(std::int64_t time);  // the player's, in Unix seconds
    std::int64_t Now() const { return now; }

    void MakeTrouble(std::mt19937& random);  // or none, for a third of all visits
    void EndTrouble();
    bool HasTrouble() const { return hasTrouble; }

    void PublishNewPacksAt(std::int64_t time) { newPacksDue = time; }

private:
    void PublishNewPacks();

    std::int64_t now = DateTime::UtcNow().ToEpochSeconds();
    std::optional<std::int64_t> endOfTrouble, newPacksDue;
    bool hasTrouble = false;
    TemporaryFolder packs;
    int editions = 0;
};
