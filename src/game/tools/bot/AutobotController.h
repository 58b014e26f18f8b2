#pragma once
#include "AutobotBootFlowController.h"
#include "AutobotGameplayController.h"
#include "AutobotRegularProgression.h"
#include "AutobotTransitionController.h"

// Binds the play-testing bot to this game: it owns the AutobotService, registers it, and gives it the action map "Main
// Progression".  It exists only where the testers' tools do.
class AutobotController : public Tracked {
public:
    AutobotController(AutobotGameplaySettings settings, LevelServices& services, Console& console);

    AutobotSlots slots;
    AutobotService& Service() { return autobotService; }
    AutobotGameplayController& Gameplay() { return autobotGameplayController; }

private:
    void AddRegularProgressionModel();
    void TryProgressToGameplay();
    int GetLevelCount() const;
    void OnStarted();
    void OnStopped();

    LevelServices& services;
    AutobotService autobotService;
    AutobotRegularProgression progression;
    AutobotTransitionController autobotTransitionController;
    AutobotBootFlowController autobotBootFlowController;
    AutobotGameplayController autobotGameplayController;
};
