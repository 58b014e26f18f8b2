#pragma once
#include "AutobotSlots.h"
#include "MinimisedTimings.h"
#include "game/match/AutobotGameplaySettings.h"
#include "packages/Autobot/AutobotService.h"

class MatchGameSceneController;
struct LevelServices;

// The bot inside a level: it prepares the level for unattended play, takes one action whenever the service asks, and
// tells the service when the level is over.
class AutobotGameplayController : public Tracked {
public:
    AutobotGameplayController(AutobotGameplaySettings settings, AutobotService& autobotService,
                              const AutobotSlots& slots, LevelServices& services, Console& console);

    AutobotGameplaySettings settings;
    Event<> levelStuck;  // and is given up

    bool InGameplay() const { return inGameplay; }
    void OnGameplayFinished();  // only the first call for a level counts

    void PerformDebugWin();
    void TryPerformBestMove();

    std::optional<AutobotLevelAttempt> GetLastAttempt() const;  // none unless the level was won or lost
    const std::string& GetLastMoveDescriptor() const { return lastMoveDescription; }

private:
    void OnGameplayStarted();
    void OnServiceStopped();
    void ForgetLevel();
    void MinimiseTimings(MatchGameSceneController& scene);
    Ref<MatchGameSceneController> SceneReadyForAction();
    void GiveUpIfStuck();

    AutobotService& autobotService;
    const AutobotSlots& slots;
    LevelServices& services;
    Console& console;

    bool inGameplay = false, startCalled = false;
    std::optional<double> lastTimeLevelStarted;  // in real time; none once the level is given up
    std::string lastMoveDescription;
    std::optional<MinimisedTimings> minimisedTimings;
};
