#pragma once
#include "game/match/MatchGameController.h"

#include <filesystem>

// Plays a level by taps, and tells as JSON how it stands after each.
class LevelRunner : IPlayback {
public:
    // Throws DataError when the level is refused, and std::runtime_error when its first resolution fails.
    LevelRunner(std::shared_ptr<const MatchContent> content, LevelSetup setup, bool isResolvedBesideTheGame = false);

    Json Loaded() const { return Describe({{"event", "loaded"}}); }
    Json Tap(GridIndex cell);  // throws std::runtime_error when the move fails
    void Resolve();            // what was tapped otherwise
    Json Describe(Json line = Json::object()) const;

private:
    void Show(const ResolutionWorker::Stages& stages) override { closedStages = (int)stages.size() - 1; }
    void OnResolutionFailed(std::exception_ptr error) override { failure = error; }

    int closedStages = 0;
    std::exception_ptr failure;

public:
    MatchGameController controller;
};

// Data files as the game ships them.  Those of the directory, if one is given, take their place.
std::shared_ptr<const MatchContent> ReadMatchContent(const std::string& directory = "");
std::filesystem::path ShippedData();
std::optional<std::string> ReadFile(const std::string& path);
