#pragma once
// The data that all boards share: read once, then only looked at, by any number of boards and threads.
#include "AreaPatterns.h"
#include "GridEntityLibrary.h"
#include "GridPatterns.h"
#include "InGameBoosts.h"
#include "SpecialTokens.h"
#include "game/board/objectives/ObjectivePoints.h"
#include "game/board/objectives/ObjectiveTypeLibrary.h"
#include "game/board/objectives/TokenSubObjectives.h"

ENUM(ScoreType, TokenCreated, TokenRemoved, TokenCombined, TokenDamagedNotRemoved, TokenSpawnedAnother);

struct BoardContent {
    // The text of a data file by its name without extension, or nothing.
    using ReadFile = std::function<std::optional<std::string>(const std::string& name)>;

    BoardContent() = default;
    // Throws DataError with every complaint.  Keys that nobody reads do not matter, unless somebody wants their list.
    explicit BoardContent(const ReadFile& readFile, std::vector<std::string>* unread = nullptr);

    // Boosts and objective points are settings.  Tools and tests take them from the shipped file of settings; the game
    // leaves that file out, and hands in its current ones.
    static constexpr auto settingsFile = "Settings/GameSettings";
    static Json ShippedBlock(const ReadFile& readFile, const std::string& model);

    GridEntityLibrary library;
    AreaPatternData areaPatterns;
    SpecialTokenSpawnData specialTokenSpawnData;
    SpecialTokenCombinationData specialTokenCombinationData;
    ObjectiveTypeLibrary objectiveTypes;
    TokenSubObjectiveTypes tokenSubObjectiveTypes;
    GridPatternData gridPatterns;
    InGameBoostData inGameBoosts;
    FrustrationFactorSettings frustrationFactor;
    std::map<std::pair<std::string, ScoreType>, int> scores;  // by template id
};
