/*
 * Copies the counts of moves, specials and combinations from a level's account, replacing the old
 * values, so that a second call does not add up; outcome, times and goals stay as they were.
 */
#include "MinigameLevelAccountData.h"

#include "LevelAccountData.h"

void MinigameLevelAccountData::SetCounts(const LevelAccountData& account) {
    MovesUsed = account.MovesUsed;
    RocketsCreated = account.RocketCreated;
    BombsCreated = account.BombCreated;
    ChilisCreated = account.ChiliCreated;
    // In the account's names a line bomb is a rocket, an area bomb a bomb and a color bomb a
    // chili.
    RocketRocketComboCreated = account.SpecialDoubleLineBombCreated;
    RocketBombComboCreated = account.SpecialLineAreaBombCreated;
    RocketChiliComboCreated = account.SpecialColorLineBombCreated;
    BombBombComboCreated = account.SpecialDoubleAreaBombCreated;
    BombChiliComboCreated = account.SpecialColorAreaBombCreated;
    ChiliChiliComboCreated = account.SpecialDoubleColorBombCreated;
}
