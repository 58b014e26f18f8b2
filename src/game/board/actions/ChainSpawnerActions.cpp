// A chain that grows down the board.
#include "game/board/content/BoardContent.h"
#include "game/board/objectives/SpawnerGoals.h"

namespace {
// A growing chain may smash these if they stood there before, but not if they are spawned in this
// stage; CanSmash draws the line.
const Name specials[] = {"SpecialLineVerticalBomb", "SpecialLineHorizontalBomb", "SpecialAreaBomb", "SpecialColorBomb"};

// Each time that it is activated the spawner adds links below itself, which push the others down and smash tokens.
struct GridActionSpawnChain : IGridAction {
    int Health = 0;  // of each link
    bool ChainedDamage = false;
    void Describe(Fields& fields) override {
        fields("Health", Health);
        fields("ChainedDamage", ChainedDamage);
    }

    // Weighs what the level still needs against the reach of this activation, then looks for room,
    // smashes what is in the way and files the new links. With 5 needed and a reach of 3 it tries
    // for 3; with 2 needed it tries for 2.
    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        // Done ahead of the early returns, so the template is on the list even when no link is
        // added. The check keeps it from being listed twice.
        auto& ignored = resolver.AutoSpreadState.IgnoreTemplateIDsList;
        if (!Contains(ignored, self.GridEntityTemplateID)) ignored.push_back(self.GridEntityTemplateID);
        ClearActivation(self, stage);
        if (stage.model.GetProperty(Property::DisableInGameBoostTargetRule, self)) return;
        auto* links = TryGetSubObjective(self, resolver);
        if (!links) return;

        int remaining = Remaining(*links, stage);
        // The chain holds references to the spawner and the stage and must not outlive this call.
        Chain chain{self, links->subID, stage};
        // Grow divides by the wanted number, so 0 must not get through.
        if (int wanted = std::min(remaining, Reach(self, stage.model)); wanted > 0) {
            chain.FindRoom(resolver.Layout);
            chain.Grow(wanted, resolver);
            // The start stays empty when no cell was free and nothing could be smashed, and
            // AddLinks reads it without asking.
            if (chain.start) AddLinks(chain, resolver);
        }
        // Also holds when nothing was needed, as 0 spawned covers 0 remaining. With 5 needed and 3
        // spawned the group stays on.
        if (chain.spawned >= remaining) DisableSpawnerGroup(self, stage);
    }

private:
    struct Chain {
        const GridEntity& spawner;
        Name link;
        GridResolutionStage& stage;

        std::optional<GridIndex> start = {};  // of the new links
        GridIndex end = {};                   // the first cell that is not free for them
        std::vector<GridEntity> links = {};   // that hang there already
        int free = 0, spawned = 0;

        // Walks down until the board ends or something other than a link blocks the way, and
        // leaves end there. Links met on the way are kept to be pushed; empty cells count as free,
        // and so does a link from whose cell damage came in this stage. Going down over a link,
        // two empty cells and a token gives one link to push, free = 2, start at the first empty
        // cell and end at the token.
        void FindRoom(const GridLayout& layout) {
            for (end = Below(spawner.Origin()); layout.IsValidCoordinate(end); end = Below(end)) {
                auto* blocker = stage.model.FindAt(end, GridEntityRuleID::BlocksMove);
                if (blocker && blocker->GridEntityTemplateID != link) return;
                if (blocker && !IsSourceOfDamage(end)) {
                    links.push_back(*blocker);
                    continue;
                }
                if (!start) start = end;
                ++free;
            }
        }

        // Fills the free cells, then those of what can be smashed.
        void Grow(int wanted, const GridResolver& resolver) {
            // Free cells cost no pause. With 1 free and 3 wanted the step is 1/3, so the two
            // tokens below get pauses of 1/3 and 2/3 and go one after the other from the top.
            spawned = std::min(free, wanted);
            const float step = 1.f / float(wanted);
            for (float pause = step * float(spawned); spawned < wanted; pause += step) {
                auto* token = stage.model.FindAt(end, GridEntityRuleID::BlocksMove);
                // The first cell without something to smash ends the growth, and the links counted
                // so far still come.
                if (!token || !CanSmash(*token)) return;
                // A token that is already due to go gets no second removal or score, but its cell
                // is still taken for a link.
                if (!stage.WillEntityBeRemoved(*token)) {
                    stage.AddResolutionAction(EntityPauseData{*token, pause}).SyncKey = int(spawner.ID.Value);
                    stage.AddResolutionAction(
                        EntityRemovedData{.entity = *token,
                                          .sourceEntityID = spawner.ID,
                                          .SourceIndex = spawner.Origin(),
                                          .RemovalCause = EntityRemovalCause::DestroyedByChainSpawner},
                        resolver.GetScore(token->GridEntityTemplateID, ScoreType::TokenRemoved));
                }
                if (!start) start = end;
                ++spawned;
                end = Below(end);
            }
        }

        static GridIndex Below(GridIndex cell) { return cell + CoordinateOffset{0, -1}; }
        bool IsSourceOfDamage(GridIndex cell) const {
            for (auto& damage : stage.All<EntityDamageData>())
                if (damage.sourceIndex == cell) return true;
            return false;
        }
        // Looks at the cell in end, so it must be asked before end moves on. The first spawn
        // record that covers the cell settles whether a new special is there; after that the
        // token's own template decides.
        bool CanSmash(const GridEntity& token) const {
            for (auto& spawn : stage.All<EntitySpawnData>())
                if (Contains(spawn.entityData.GridIndices, end)) {
                    if (Contains(specials, spawn.entityData.TemplateID)) return false;
                    break;
                }
            return token.GridEntityTemplateID == "Token" || Contains(specials, token.GridEntityTemplateID);
        }
    };

    // Without a goal that counts the links, none are needed. A timed score goal gets a flat 100:
    // as at most 3 links come at a time, the spawners are never switched off on its account.
    static int Remaining(const RawTokenSubObjectiveData& links, const GridResolutionStage& stage) {
        auto* objective =
            FindObjectiveFor(links, stage.objectives, {ObjectiveType::RemoveEntities, ObjectiveType::TimeAttackScore});
        if (!objective) return 0;
        return objective->Type == ObjectiveType::TimeAttackScore ? 100 : CountMissing(*objective, links, stage, false);
    }

    // Three links if the activator is one of these, otherwise one, which includes an empty
    // activator.
    static int Reach(const GridEntity& self, const GridEntityModel& model) {
        static const Name strong[] = {"AreaDamage",
                                      "BlockerBomb",
                                      "MovingObjectiveHittingBlocker",
                                      "VolatileInGameBoostDamageCell",
                                      "VolatileInGameBoostDamageColumn",
                                      "VolatileInGameBoostDamageRow",
                                      "VolatileInGameBoostShuffle",
                                      "VolatileAreaLineBomb",
                                      "VolatileDoubleAreaBomb",
                                      "VolatileDoubleColorBomb",
                                      "VolatileDoubleLineBomb",
                                      "VolatileColorLineBomb",
                                      "VolatileAreaColorBomb",
                                      "VolatileLineHorizontalBomb",
                                      "VolatileLineVerticalBomb",
                                      "VolatileAreaBomb"};
        return Contains(strong, model.GetProperty(Property::ActivatedBy, self)) ? 3 : 1;
    }

    void AddLinks(const Chain& chain, GridResolver& resolver) const {
        // The records carry the spawner's ID as their SyncKey, the same key as the pauses filed in
        // Grow, so that one growth can be recognised as a whole.
        auto add = [&](auto record, std::optional<int> score = {}) {
            chain.stage.AddResolutionAction(std::move(record), score).SyncKey = int(chain.spawner.ID.Value);
        };
        add(EntityUndamagedData{chain.spawner, false, chain.spawned});
        // Goes from the top down. For 3 links, i = 0, 1, 2 gives row offsets 0, -1, -2, delays 0,
        // 1, 2 and scroll counts 2, 1, 0: the topmost has the shortest delay and the largest
        // scroll count.
        for (int i = 0; i < chain.spawned; ++i)
            add(EntitySpawnData{.entityData = {chain.link,
                                               {*chain.start + CoordinateOffset{0, -i}},
                                               {{Property::Health, Health}, {Property::ChainedDamage, ChainedDamage}}},
                                .spawner = chain.spawner,
                                .SpawnContext = EntitySpawnContext::ChainSpawner,
                                .chainSpawn = true,
                                .chainSpawnDelayCount = i,
                                .chainScrollCount = chain.spawned - 1 - i},
                resolver.GetScore(chain.link, ScoreType::TokenCreated));
        // Links that hung there before get the full number of new ones as their scroll count.
        for (const GridEntity& link : chain.links) add(EntityScrollData{link, false, chain.spawned});
    }
};
}

void AddChainSpawnerActions(GridActionTypes& types) {
    types.Add<GridActionSpawnChain>(GridEntityActionType::SpawnChain);
}
