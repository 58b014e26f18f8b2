#include "MatchGameRefs.h"

#include "MatchGameSceneController.h"
#include "game/framework/Refs.h"
#include "game/framework/scenes/TransitionService.h"

const LevelAccountData* MatchGameRefs::LevelAccountData() const {
    if (auto* match = MatchGameController(); match && MatchGameSceneController->Way() != WayOfPlaying::MiniGame)
        return &match->level.account;
    return lastLevelAccountData ? &*lastLevelAccountData : nullptr;
}

bool MatchGameSceneContext::PlayingMatchGame() {
    auto transitions = Project().TransitionService;
    return LevelServices::Current().matchGame.MatchGameController() && !(transitions && transitions->IsTransitioning());
}

bool MatchGameSceneContext::ShowingLevelCompletePopup() {
    auto scene = LevelServices::Current().matchGame.MatchGameSceneController;
    return scene && scene->ShowingLevelCompletePopup;
}
