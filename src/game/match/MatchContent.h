#pragma once
#include "BoardBoosts.h"
#include "game/board/content/BoardContent.h"

// What the rules read of "MatchGameSettings"; other rooms read their own parts of it.
struct MatchGameSettings {
    struct ScoreSettings {
        struct ScoreMapping {
            ScoreType scoreType{};
            int scoreValue = 0;
            void Describe(Fields& fields);
        };
        struct ScoreSetting {
            std::string tokenID;
            std::vector<ScoreMapping> scoreMapping;
            void Describe(Fields& fields);
        };
        std::vector<int> defaultStarValues;  // of levels that name none
        std::vector<ScoreSetting> tokenActionScores;
        void Describe(Fields& fields);
    } scoreSettings;
    struct HeroModeSettings {
        std::string levelCompleteVisualPrefab;  // the banner before it; "": none
        std::vector<Name> tokenIDsToSpawn;      // one of them for each move that is left
        void Describe(Fields& fields) {
            fields("levelCompleteVisualPrefab", levelCompleteVisualPrefab);
            fields("tokenIDsToSpawn", tokenIDsToSpawn);
        }
    } heroModeSettings;
    struct AutoPlaySettings {
        bool enabled = false;
        float delayBetweenMoves = 0;  // in seconds
        void Describe(Fields& fields);
    } autoPlayControllerSettings;

    void Describe(Fields& fields);
};

// The data that all levels share: read once, then only looked at, by any number of levels and threads.
struct MatchContent : BoardContent {
    // Throws DataError with every complaint.
    explicit MatchContent(const ReadFile& readFile, std::vector<std::string>* unread = nullptr);

    MatchGameSettings settings;
    PreGameBoostData preGameBoosts;
    int CoinValueOf(const std::string& boostID) const;
};
