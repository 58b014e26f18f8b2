// The local experiments, and the predicted spender.
#include "LinkedAccount.h"
#include "game/analytics/PredictedSpenderEvaluator.h"
#include "game/level/LevelConfigurationDataProvider.h"
#include "game/save/experiments/LocalExperimentService.h"
#include "game/startup/routine/Startup.h"
#include "packages/gamemanager/GameManagerService.h"

STARTUP_STEP(CreateGameSettingsDataModelProvider) {
    // The level configuration and the experiments share this one provider, so both see the same
    // player settings.
    Project().LevelConfigurationDataProvider->playerSettings = Project().GameSettingsDataModelProvider =
        &startup.Make<GameSettingsDataModelProvider>();
}

STARTUP_STEP(CreateLocalSegmentationService) {
    Project().LocalSegmentationService =
        &startup.Make<LocalSegmentationService>(Engine::Current().resources, startup.Get<UnencryptedFileSystem>());
}

STARTUP_STEP(CreateLocalExperimentService) {
    // All three pointers are dereferenced here. The player must be set, and the two steps that
    // create the segmentation service and the settings provider must have run.
    Project().LocalExperimentService = &startup.Make<LocalExperimentService>(
        *Project().Player, *Project().LocalSegmentationService, *Project().GameSettingsDataModelProvider);
}

STARTUP_STEP(LocalSegmentationServiceInitialiser) { Project().LocalSegmentationService->Initialise(); }

STARTUP_STEP(InitLocalExperimentService) { Project().LocalExperimentService->Initialise(); }

STARTUP_STEP(InitialisePredictedSpenderSystem) {
    auto& social = startup.Get<GameManagerService>().SocialService;
    // Asked anew at each call, so an account linked after the start-up counts too. The reference
    // to the social service must stay valid for as long as the evaluator asks.
    startup.Make<PredictedSpenderEvaluator>(*Project().Player).isSocialNetworkLinked = [&social] {
        return HasLinkedAccount(social);
    };
}
