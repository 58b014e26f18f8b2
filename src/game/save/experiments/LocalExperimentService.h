#pragma once
#include "LocalSegmentationService.h"
#include "game/save/Player.h"
#include "game/settings/GameSettingsDataModelProvider.h"

// Keeps the player in one local experiment, which their save remembers, and loads that experiment's settings.
class LocalExperimentService : public Tracked {
public:
    LocalExperimentService(Player& player, LocalSegmentationService& segmentation,
                           GameSettingsDataModelProvider& provider)
        : player(player),
          segmentation(segmentation),
          provider(provider) {}

    // Applies the saved experiment; without one, or when it no longer exists, draws one.  At the start, and after a
    // change of account.
    void Initialise();
    void ChangeExperiment(const std::string& experimentName);  // for testers

    // The overrides in an experiment's data file, which has the old form of a save.  Throws DataError.
    static std::optional<RemoteLevelSettingsOverride> ReadExperimentData(const std::string& text);

private:
    void JoinExperiment(const std::string& experimentName);
    void LoadExperimentDataFromDisk();

    Player& player;
    LocalSegmentationService& segmentation;
    GameSettingsDataModelProvider& provider;
};
