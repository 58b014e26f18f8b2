/*
 * Adds to the score and derives the stars from it.
 */
#include "ScoreController.h"

int ScoreController::GetNumberOfStars() const {
    auto isEarned = [&](int starValue) { return score >= starValue; };
    // Searches from the highest star down. With values 100, 200, 300 and a score of 250 it stops
    // at 200, one step in, which gives 3 - 1 = 2 stars.
    auto highest = std::ranges::find_if(StarValues.rbegin(), StarValues.rend(), isEarned);
    return int(StarValues.rend() - highest);
}

int ScoreController::AddScore(int additionalScore, bool isInHeroMode) {
    if (!isInHeroMode) scorePreHero += additionalScore;
    return score.fetch_add(additionalScore);
}

bool ScoreController::SetScoreToStarRequirement(int starIndex) {
    if (starIndex < 0 || starIndex >= (int)StarValues.size()) return false;
    score = scorePreHero = StarValues[starIndex];
    return true;
}
