#pragma once
#include "base/Name.h"

// How the bot scores a tap, and the limits of its balancing runs.
struct AutobotGameplaySettings {
    static constexpr auto file = "Settings/AutobotGameplaySettings";

    int objectiveTokenMatchedScore = 100, spawnerTokenMatchedScore = 25;  // for each that a tap affects
    int specialCreationScore = 7500, comboCreationScore = 10000;
    int distanceToObjectiveScorePenalty = -100;  // times the squared distance to the nearest objective
    bool alwaysUseComboSpecialsOverOtherMatches = true;
    bool overrideMoveCount = false;
    float maxSecondsWithoutLevelCompletitionToTerminate = 200;
    int maxMovesAllowed = 0;
    std::vector<Name> nonDirectlyMatchedTokenTypes = {"MovingObjectiveHittingBlocker", "BlockerBomb",
                                                      "LeapingBlocker5HP", "ChainSpawner", "Chain"};  // never tapped
    std::vector<Name> tokensToIgnoreInCache = {"DropToken", "DropTokenLarge"};  // do not count as objectives

    bool OverridesMoves() const { return overrideMoveCount && maxMovesAllowed > 0; }

    void Describe(Fields& fields) {
        fields("objectiveTokenMatchedScore", objectiveTokenMatchedScore);
        fields("spawnerTokenMatchedScore", spawnerTokenMatchedScore);
        fields("specialCreationScore", specialCreationScore);
        fields("comboCreationScore", comboCreationScore);
        fields("distanceToObjectiveScorePenalty", distanceToObjectiveScorePenalty);
        fields("alwaysUseComboSpecialsOverOtherMatches", alwaysUseComboSpecialsOverOtherMatches);
        fields("overrideMoveCount", overrideMoveCount);
        fields("maxSecondsWithoutLevelCompletitionToTerminate", maxSecondsWithoutLevelCompletitionToTerminate);
        fields("maxMovesAllowed", maxMovesAllowed);
        fields("nonDirectlyMatchedTokenTypes", nonDirectlyMatchedTokenTypes);
        fields("tokensToIgnoreInCache", tokensToIgnoreInCache);
    }
};
