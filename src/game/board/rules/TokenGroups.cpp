/*
 * Keeps the token groups as a shared list that is replaced and never edited. Whoever still holds
 * an earlier list can go on reading it unchanged.
 */
#include "TokenGroups.h"

static bool Holds(const TokenGroupData& group, NumericID entity) {
    return std::ranges::find(group.groupGridEntities, entity, &GridEntity::ID) != group.groupGridEntities.end();
}

std::shared_ptr<const std::vector<TokenGroupData>> TokenGroupContainer::NoGroups() {
    static const auto none = std::make_shared<const std::vector<TokenGroupData>>();
    return none;
}

// The pointer leads into the present list, so don't keep it across an update or a removal.
const TokenGroupData* TokenGroupContainer::GroupOf(NumericID entity) const {
    auto found = std::ranges::find_if(*groups, [&](auto& group) { return Holds(group, entity); });
    return found == groups->end() ? nullptr : &*found;
}

void TokenGroupContainer::UpdateGroupData(std::vector<TokenGroupData> newGroups) {
    groups = std::make_shared<const std::vector<TokenGroupData>>(std::move(newGroups));
    isInitialized = true;
}

void TokenGroupContainer::RemoveEntityFromGroups(NumericID entity) {
    // Saves the copy when no group holds the entity.
    if (!GroupOf(entity)) return;
    auto changed = *groups;
    for (TokenGroupData& group : changed)
        std::erase_if(group.groupGridEntities, [&](auto& member) { return member.ID == entity; });
    // A group that loses its last member goes too, so no empty one stays behind.
    std::erase_if(changed, [](auto& group) { return group.groupGridEntities.empty(); });
    groups = std::make_shared<const std::vector<TokenGroupData>>(std::move(changed));
}
