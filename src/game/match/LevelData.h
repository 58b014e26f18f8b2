#pragma once
// A level as its file describes it.
#include "game/board/content/RawGridData.h"

ENUM(LossConditionType, MoveCount, Unlimited, TimeLimit);
ENUM(LevelDifficulty, Easy, Medium, MediumWSB, Hard, HardWSB, VeryHard);
ENUM(LevelSelectionUI, Default, Hard, VeryHard);
ENUM(GameplayType, HiddenObject, MatchThree);

std::optional<GridIndex> TryReadCell(const std::string& text);  // "3,4"; nothing, with a warning, when malformed

// Cells written as "3,4:5,0".  What is malformed reads as 0,0, with a warning.
struct CellList {
    std::vector<GridIndex> cells;

    bool Contains(GridIndex cell) const { return ::Contains(cells, cell); }
    std::string ToText() const;
    static CellList FromText(const std::string& text);
};

struct RawModeData {
    std::string type;  // the name of a LossConditionType
    int moves = 0, timeLimitSeconds = 0;
    bool hasUnlimitedHammers = false, hasUnlimitedPeelers = false, hasUnlimitedKnifes = false,
         hasUnlimitedWhiskers = false;
    // Of levels with a tutorial, for rockets that come as boosts.
    int forcefulRocketOrientation = 0;  // from 1: which kind it always is
    CellList rocketBlackListedPositions;

    LossConditionType LossCondition() const;  // throws DataError
    void Describe(Fields& fields);
};

// Which ways the rockets turn that are made in these cells, one after another: true takes the first kind.
struct RocketOrientationGroup {
    std::vector<GridIndex> GridPositions;
    Few<bool, 8> Rotations;
    void Describe(Fields& fields);
};

struct RawLevelData {
    RawModeData mode;
    std::vector<RawObjectiveData> objectives;
    bool hasTutorial = false, blacklistHighlightedTiles = false;
    CellList specificBlacklistedTiles;  // for boosts
    std::vector<int> starValues, timeAttackDishObjectives;
    struct Gameplay {
        GameplayType type{};
        struct Data {
            std::vector<RawGridData> grids;  // the first one is played
            void Describe(Fields& fields) { fields("grids", grids); }
        } data;
        void Describe(Fields& fields);
    } gameplay;
    std::map<std::string, std::string> tags;
    std::string objectiveViewId, timeAttackViewId, timeAttackObjectiveDescriptionLoc;
    int timeAttackObjectivesForLayer = 0;
    std::vector<RocketOrientationGroup> rocketOrientationGroups;
    LevelDifficulty difficulty{};
    LevelSelectionUI levelSelectionUI{};

    void Describe(Fields& fields);
};

RawLevelData ParseLevelData(const std::string& text);  // throws DataError
