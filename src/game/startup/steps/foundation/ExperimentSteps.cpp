// The local experiments, and the predicted spender.
#include "game/analytics/PredictedSpenderEvaluator.h"
#include "game/level/LevelServices.h"
#include "game/save/experiments/LocalExperimentService.h"
#include "game/startup/routine/Startup.h"
#include "packages/gamemanager/GameManagerService.h"

// Builds the local experiments in layers: the settings model and the segmentation service come
// first, then the experiment service, which takes both together with the player. The two services
// are initialised in separate steps that reach them through the project's pointers, so they must
// have been made by then. The spender evaluator stands apart and asks the social service about
// linked networks.
STARTUP_STEP(CreateGameSettingsDataModelProvider) {
    LevelServices::Current().levels.playerSettings = &startup.Make<GameSettingsDataModelProvider>();
}

STARTUP_STEP(CreateLocalSegmentationService) {
    Project().LocalSegmentationService =
        &startup.Make<LocalSegmentationService>(Engine::Current().resources, startup.Get<UnencryptedFileSystem>());
}

STARTUP_STEP(CreateLocalExperimentService) {
    Project().LocalExperimentService = &startup.Make<LocalExperimentService>(
        *Project().Player, *Project().LocalSegmentationService, startup.Get<GameSettingsDataModelProvider>());
}

STARTUP_STEP(LocalSegmentationServiceInitialiser) { Project().LocalSegmentationService->Initialise(); }

STARTUP_STEP(InitLocalExperimentService) { Project().LocalExperimentService->Initialise(); }

STARTUP_STEP(InitialisePredictedSpenderSystem) {
    auto& social = startup.Get<GameManagerService>().SocialService;
    startup.Make<PredictedSpenderEvaluator>(*Project().Player).isSocialNetworkLinked = [&social] {
        using enum SocialNetwork;
        const std::vector<SocialNetwork> linked = social.LinkedNetworks();
        // One of the three is enough. With only Facebook linked, AppleID counts 0 and Facebook 1,
        // so the answer is true; an empty list gives false.
        return std::ranges::any_of(std::array{AppleID, Facebook, FacebookLimited},
                                   [&](SocialNetwork network) { return std::ranges::count(linked, network) > 0; });
    };
}
