#pragma once
// Groups of entities that would make a special together: the model keeps one set for the icons on tokens and one for
// the glow of specials.
#include "game/board/model/GridEntity.h"

struct TokenGroupData {
    Name specialTokenName;
    int specialMatchSize = 0;
    std::vector<GridEntity> groupGridEntities;
    bool shouldTriggerAtStartOfFallOrRemove = false;
    std::vector<GridIndex> relatedGridIndicesForTiming;
    bool isShuffleRelated = false;
    bool isPreGameBoostReplacement = false;
};

// The groups of one stage.  Copies share them until one changes its own.
class TokenGroupContainer {
public:
    bool isInitialized = false;

    const std::vector<TokenGroupData>& groupData() const { return *groups; }
    const TokenGroupData* GroupOf(NumericID entity) const;
    void UpdateGroupData(std::vector<TokenGroupData> newGroups);
    void RemoveEntityFromGroups(NumericID entity);  // a group that is left empty goes

private:
    std::shared_ptr<const std::vector<TokenGroupData>> groups = NoGroups();
    static std::shared_ptr<const std::vector<TokenGroupData>> NoGroups();
};
