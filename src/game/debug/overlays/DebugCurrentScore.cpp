/*
 * Looks the match up anew in each update, so no pointer to an ended one is kept.
 */
#include "DebugCurrentScore.h"

#include "game/level/LevelServices.h"
#include "game/match/MatchGameController.h"

void DebugCurrentScore::Update(float) {
    if (MatchGameController* match = LevelServices::Current().matchGame.MatchGameController())
        scoreValue->text = std::to_string(match->level.scoreController.score);
}
