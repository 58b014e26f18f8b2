#pragma once
// Where new tokens come from.  A distribution set is a fixed sequence, then weighted draws within limits; a spawner on
// the board names the set that it draws from.
#include "game/board/resolution/GridResolutionStage.h"

struct GridEntityDistributionRandomItemModel {
    GridEntityData entity;
    int probability = 0;
    int maximumTokensOnBoard = 0, maximumTokensForDistribution = 0, maximumPerResolution = 0;  // 0: no limit
    void Describe(Fields& fields) {
        fields("entity", entity);
        fields("probability", probability);
        fields("maximumTokensOnBoard", maximumTokensOnBoard);
        fields("maximumTokensForDistribution", maximumTokensForDistribution);
        fields("maximumPerResolution", maximumPerResolution);
    }
};
struct GridEntityDistributionFixedItemModel {
    GridEntityData entity;
    int quantity = 0;
    void Describe(Fields& fields) {
        fields("entity", entity);
        fields("quantity", quantity);
    }
};
struct GridEntityDistributionSetModel {
    Name id;
    std::vector<GridEntityDistributionRandomItemModel> randomItems;
    std::vector<GridEntityDistributionFixedItemModel> fixedItems;
    void Describe(Fields& fields) {
        fields("id", id);
        fields("randomItems", randomItems);
        fields("fixedItems", fixedItems);
    }
};

struct SpawnerConfigurationSetModel {
    struct Entry {
        Name id;  // of a distribution set
        int probability = 0;
        void Describe(Fields& fields) {
            fields("id", id);
            fields("probability", probability);
        }
    };
    Name id, defaultDistributionSet;
    std::vector<Entry> distributionSets;
    void Describe(Fields& fields) {
        fields("id", id);
        fields("defaultDistributionSet", defaultDistributionSet);
        fields("distributionSets", distributionSets);
    }
};

class GridEntityDistributionSetController {
public:
    explicit GridEntityDistributionSetController(GridEntityDistributionSetModel model);

    const GridEntityData* GetNextItem(const GridEntityModel& board, RandomNumberProvider& random);  // null: none now
    void StartNewResolution() { std::ranges::fill(drawnInResolution, 0); }

    const GridEntityDistributionSetModel model;

private:
    const GridEntityData* NextFixedItem();
    bool IsValid(std::size_t item, const GridEntityModel& board) const;

    std::vector<int> drawn, drawnInResolution;  // of each random item
    std::size_t currentFixedItem = 0;
    int currentFixedItemCount = 0;
};

// All spawners of one board.
class BoardSpawners {
public:
    std::map<std::string, GridEntityDistributionSetController> distributionSets;
    std::vector<SpawnerConfigurationSetModel> configurations;  // spawners rest while there is none

    void Spawn(GridResolutionStage& stage, GridIndex cell, const GridEntity& spawner);
    void StartNewResolution();
};
