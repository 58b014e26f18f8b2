#pragma once
#include <atomic>

// The score of a level and the stars that it is worth.  It may be read on any thread while a move is resolved.
class ScoreController {
public:
    explicit ScoreController(std::vector<int> starValues) : StarValues(std::move(starValues)) {}

    const std::vector<int> StarValues;  // the score that each star takes
    std::atomic<int> score = 0, scorePreHero = 0;

    int GetNumberOfStars() const;

    int AddScore(int additionalScore, bool isInHeroMode);  // returns the score before
    bool SetScoreToStarRequirement(int starIndex);         // false, and nothing changes, when there is no such star
};
