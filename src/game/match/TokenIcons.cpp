/*
 * Finds groups of tokens that would make a special and groups of specials that would combine, and
 * keeps both in the model of the current stage. Icons and Glow give the same set of static
 * functions, and the templates below run one procedure over either. A full update searches the
 * whole board and replaces the groups; the updates for moved and removed tokens read the previous
 * stage and reset only members whose group no longer holds. Changes reach playback through File,
 * as records of the current stage, so a new stage must have begun before the incremental updates
 * run.
 */
#include "TokenIcons.h"

#include "game/board/content/BoardContent.h"
#include "game/board/rules/GroupMatchers.h"

// The number of tokens alone picks the special. When there is none for that number, the name and
// match size keep their defaults, and Icons::FindGroups drops groups whose size is not above 0.
TokenGroupData GroupOfSpecial(const GridResolver& resolver, std::vector<GridEntity> tokens) {
    TokenGroupData group;
    if (auto* special = resolver.content->specialTokenSpawnData.TryGetSpecialEntityID((int)tokens.size()))
        group = {.specialTokenName = special->entitySpawnIDs[0], .specialMatchSize = special->matchSize};
    group.groupGridEntities = std::move(tokens);
    return group;
}

namespace {
bool IsIn(const EntityGroup& group, NumericID entity) {
    return std::ranges::find(group, entity, &GridEntity::ID) != group.end();
}

// The first Kind for the templates: Of picks the container, Record the type of record, FindGroups
// searches the board, and Shows and IsBrokenBy judge a single entity against its old group.
struct Icons {
    static TokenGroupContainer& Of(GridEntityModel& model) { return model.SpecialTokenIconGroups; }
    static UpdateTokenInfoData Record(std::vector<TokenGroupData> groups) { return {std::move(groups)}; }

    static std::vector<TokenGroupData> FindGroups(const GridResolver& resolver) {
        std::vector<TokenGroupData> groups;
        for (EntityGroup& match : FindMatches(resolver))
            if (auto group = GroupOfSpecial(resolver, std::move(match)); group.specialMatchSize > 0)
                groups.push_back(std::move(group));
        return groups;
    }
    // Judges by the cell where the entity is now; outside a match it counts as a group of 0
    // tokens.
    static TokenGroupData GroupNow(const GridResolver& resolver, const GridEntity& entity) {
        return GroupOfSpecial(resolver, FindMatchAt(resolver, entity.Origin()).value_or(EntityGroup()));
    }
    // Only the name of the special is compared, so a member keeps its icon even if other tokens
    // now make up the match.
    static bool Shows(const GridResolver& resolver, const GridEntity& member, const TokenGroupData& group) {
        return GroupNow(resolver, member).specialTokenName == group.specialTokenName;
    }
    // A moved token keeps its icon only if its match still promises the same special and holds
    // enough of the old members. If the special takes 5 and the new match has 4 old members and 1
    // new one, 4 < 5 and the group is broken.
    static bool IsBrokenBy(const GridResolver& resolver, const GridEntity& moved, const TokenGroupData& group) {
        TokenGroupData now = GroupNow(resolver, moved);
        auto stays = [&](const GridEntity& member) { return IsIn(now.groupGridEntities, member); };
        return now.specialTokenName != group.specialTokenName
               || std::ranges::count_if(group.groupGridEntities, stays) < now.specialMatchSize;
    }
};

// The second Kind. Its groups carry the fixed name "glow" and their own size, as no special has to
// be looked up.
struct Glow {
    static TokenGroupContainer& Of(GridEntityModel& model) { return model.SpecialsGlowGroups; }
    static UpdateTokenGroupGlowData Record(std::vector<TokenGroupData> groups) { return {std::move(groups)}; }

    static std::vector<TokenGroupData> FindGroups(const GridResolver& resolver) {
        std::vector<TokenGroupData> groups;
        for (EntityGroup& members : FindCombinations(resolver)) {
            // Read before members is moved from.
            int size = (int)members.size();
            groups.push_back(
                {.specialTokenName = "glow", .specialMatchSize = size, .groupGridEntities = std::move(members)});
        }
        return groups;
    }
    // The old group does not matter here: a special glows as long as it is in some combination.
    static bool Shows(const GridResolver& resolver, const GridEntity& member, const TokenGroupData&) {
        return FindCombinationAt(resolver, member.Origin()).has_value();
    }
    static bool IsBrokenBy(const GridResolver& resolver, const GridEntity& moved, const TokenGroupData& group) {
        auto now = FindCombinationAt(resolver, moved.Origin());
        auto stays = [&](const GridEntity& member) { return member != moved && IsIn(*now, member); };
        // The test for no combination must come first, because stays dereferences now. The moved
        // special itself does not count: at least one other old member must still be beside it in
        // the combination.
        return !now || std::ranges::none_of(group.groupGridEntities, stays);
    }
};

// On the first stage there is no previous one, and the answer is false.
bool IsAfterShuffle(const GridResolver& resolver) {
    auto* previous = resolver.PreviousResolutionStage();
    return previous && previous->IsShuffleStage;
}

// Back to the look that it has by itself.
TokenGroupData Reset(const GridResolver& resolver, const GridEntity& entity, std::vector<GridIndex> timing = {}) {
    return {.groupGridEntities = {entity},
            .shouldTriggerAtStartOfFallOrRemove = true,
            .relatedGridIndicesForTiming = std::move(timing),
            .isShuffleRelated = IsAfterShuffle(resolver)};
}

// With no groups it adds no record and leaves the counter alone. Otherwise the counter goes up
// first, so the record carries a number that is new to this resolver.
template<class Kind> void File(GridResolver& resolver, std::vector<TokenGroupData> groups) {
    if (groups.empty()) return;
    auto& record = resolver.CurrentResolutionStage().AddResolutionAction(Kind::Record(std::move(groups)));
    record.DataCounter = ++resolver.DataCounter;
}

template<class Kind> void FullUpdate(GridResolver& resolver) {
    GridEntityModel& model = resolver.CurrentResolutionStage().model;
    auto groups = Kind::FindGroups(resolver);
    std::vector<TokenGroupData> stale;
    for (TokenGroupData& group : groups) group.isShuffleRelated = IsAfterShuffle(resolver);
    // Must read the old groups before UpdateGroupData replaces them. A member that has left the
    // board needs no reset, and one that is in some new group gets its look from that group.
    for (const TokenGroupData& old : Kind::Of(model).groupData())
        for (const GridEntity& member : old.groupGridEntities)
            if (auto* entity = model.TryGet(member); entity && std::ranges::none_of(groups, [&](auto& group) {
                                                         return IsIn(group.groupGridEntities, member);
                                                     }))
                stale.push_back(Reset(resolver, *entity));
    // Passed as a copy, because the model takes the same groups below. The new looks are filed
    // before the resets and so get the lower number.
    File<Kind>(resolver, groups);
    File<Kind>(resolver, std::move(stale));
    Kind::Of(model).UpdateGroupData(std::move(groups));
}

// Each reset holds exactly one entity, the one that leaves its group. This runs after the callers'
// loops, which still use pointers into the container while they collect.
template<class Kind> void FileResets(GridResolver& resolver, std::vector<TokenGroupData> resets) {
    auto& container = Kind::Of(resolver.CurrentResolutionStage().model);
    for (const TokenGroupData& reset : resets) container.RemoveEntityFromGroups(reset.groupGridEntities[0]);
    File<Kind>(resolver, std::move(resets));
}

template<class Kind> void UpdateForMovedTokens(GridResolver& resolver) {
    auto* previous = resolver.PreviousResolutionStage();
    GridEntityModel& model = resolver.CurrentResolutionStage().model;
    auto& container = Kind::Of(model);
    if (!previous || container.groupData().empty() || previous->All<EntityMovementData>().empty()) return;

    // moved is filled before the main loop, so that a member can be recognised as moved even if
    // its own movement comes later in the list.
    std::set<NumericID> moved, visited;
    for (auto& movement : previous->All<EntityMovementData>()) moved.insert(movement.entity);
    std::vector<TokenGroupData> resets;
    for (auto& movement : previous->All<EntityMovementData>()) {
        auto* group = container.GroupOf(movement.entity);
        auto* entity = model.TryGet(movement.entity);
        // A token without a group, no longer in the model, or still in a group that holds needs
        // nothing.
        if (!group || !entity || !Kind::IsBrokenBy(resolver, *entity, *group)) continue;
        resets.push_back(Reset(resolver, *entity));
        for (const GridEntity& member : group->groupGridEntities) {
            // Moved members are judged in their own turn of the outer loop. The others are judged
            // once, even if several tokens of their group have moved: when A and B leave a group
            // with C, C gets at most one reset.
            if (moved.contains(member) || !visited.insert(member).second) continue;
            auto* other = model.TryGet(member);
            // A member that stayed is reset with the cells of the token that broke the group, so
            // that its change can be timed by them.
            if (other && !Kind::Shows(resolver, *other, *group))
                resets.push_back(Reset(resolver, *other, {entity->GridIndices.begin(), entity->GridIndices.end()}));
        }
    }
    FileResets<Kind>(resolver, std::move(resets));
}

// Here the broken group is a given, so there is no call of IsBrokenBy: each member still on the
// board is judged by Shows, and those that lost their look are reset with the cells of the removed
// entity for timing.
template<class Kind> void UpdateForRemovedTokens(GridResolver& resolver) {
    auto* previous = resolver.PreviousResolutionStage();
    GridEntityModel& model = resolver.CurrentResolutionStage().model;
    auto& container = Kind::Of(model);
    if (!previous || container.groupData().empty()) return;

    std::vector<TokenGroupData> resets;
    for (auto& removed : previous->All<EntityRemovedData>())
        if (auto* group = container.GroupOf(removed.entity))
            for (const GridEntity& member : group->groupGridEntities) {
                // Also skips the removed entity itself once it is gone from the model.
                auto* other = model.TryGet(member);
                if (!other || Kind::Shows(resolver, *other, *group)) continue;
                auto& cells = removed.entity.GridIndices;
                resets.push_back(Reset(resolver, *other, {cells.begin(), cells.end()}));
            }
    FileResets<Kind>(resolver, std::move(resets));
}
}

void FindTokenIconsAndGlow(GridResolver& resolver) {
    GridEntityModel& model = resolver.CurrentResolutionStage().model;
    model.SpecialTokenIconGroups.UpdateGroupData(Icons::FindGroups(resolver));
    model.SpecialsGlowGroups.UpdateGroupData(Glow::FindGroups(resolver));
}

void FullUpdateTokenIcons(GridResolver& resolver) { FullUpdate<Icons>(resolver); }
void FullUpdateSpecialsGlow(GridResolver& resolver) { FullUpdate<Glow>(resolver); }

void UpdateTokenIconsAndGlowForMovedTokens(GridResolver& resolver) {
    UpdateForMovedTokens<Icons>(resolver);
    UpdateForMovedTokens<Glow>(resolver);
}
void UpdateTokenIconsAndGlowForRemovedTokens(GridResolver& resolver) {
    UpdateForRemovedTokens<Icons>(resolver);
    UpdateForRemovedTokens<Glow>(resolver);
}

// Builds bare resets instead of calling Reset, so they carry no cells for timing and no flag for
// falls or shuffles. The groups in the model are not changed here.
void RemoveAllSpecialTokenIcons(GridResolver& resolver) {
    std::vector<TokenGroupData> resets;
    for (const TokenGroupData& group : resolver.CurrentResolutionStage().model.SpecialTokenIconGroups.groupData())
        for (const GridEntity& member : group.groupGridEntities) resets.push_back({.groupGridEntities = {member}});
    File<Icons>(resolver, std::move(resets));
}
