/*
 * Finds the account of the running level, or the kept one outside a level and during a mini-game.
 */
#include "MatchGameRefs.h"

#include "MatchGameSceneController.h"

const LevelAccountData* MatchGameRefs::LevelAccountData() const {
    if (auto* match = MatchGameController(); match && MatchGameSceneController->Way() != WayOfPlaying::MiniGame)
        return &match->level.account;
    return lastLevelAccountData ? &*lastLevelAccountData : nullptr;
}
