// The player's ordinary move.
#include "game/board/content/BoardContent.h"
#include "game/board/rules/GroupMatchers.h"
#include "game/board/rules/RuleInvocation.h"

namespace {
// Matches the group around the tapped cell: hits its tokens and earns a special when there are enough of them.
struct GridActionPlayerMatch : IGridAction {
    // Checked before the search for a match, so with it set a tap ends as FailureInvalid even
    // where a group exists.
    bool instantInvalidMove = false;
    void Describe(Fields& fields) override { fields("_instantInvalidMove", instantInvalidMove); }

    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        // value() throws when no player action is set, so this action needs one. Through the
        // reference, the result written below lands in the resolver's own data.
        PlayerInputActionData& player = resolver.PlayerAction.value();
        auto group = instantInvalidMove ? std::nullopt : FindMatchAt(resolver, player.GridIndex);
        // A failed tap returns before anything is added to the stage and leaves
        // SuccessfulPlayerInput as it was.
        if (!group) {
            player.result = instantInvalidMove ? PlayerInputResult::FailureInvalid : PlayerInputResult::FailureNoMatch;
            return;
        }
        Match(self, *group, player.GridIndex, resolver);
        SpawnSpecial(self, *group, player.GridIndex, resolver);
        // Comes after the match and the special, so their actions are on the stage by the time the
        // rules run.
        TryInvokeRuleOnAll(resolver, GridEntityRuleID::OnMatch);
        player.result = PlayerInputResult::SuccessRegular;
        stage.SuccessfulPlayerInput = true;
    }

    static void Match(const GridEntity& self, const EntityGroup& group, GridIndex tapped, GridResolver& resolver) {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        // One damage record gathers the origins of the whole group, so a single call hits them
        // together.
        GridDamageData damage{.sourceEntityID = self.ID,
                              .sourceGridIndex = tapped,
                              .alternateSourceGridIndex = tapped,
                              .damageType = GridDamageType::Direct};
        for (const GridEntity& member : group) {
            // The category is read from the acting entity, not from the member.
            stage.AddResolutionAction(
                EntityMatchData{self, member, stage.model.GetProperty(Property::MatchCategory, self)});
            damage.damagedIndices.push_back(member.Origin());
        }
        ApplyDamageAtGridIndices(resolver, std::move(damage));
    }

    static void SpawnSpecial(const GridEntity& self, const EntityGroup& group, GridIndex tapped,
                             GridResolver& resolver) {
        // The group's size alone picks the entry; with none for that size, the group is hit and
        // nothing is created.
        auto* special = resolver.content->specialTokenSpawnData.TryGetSpecialEntityID((int)group.size());
        if (!special) return;
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        GridEntityData data{DrawTemplate(*special, tapped, resolver), {tapped}, {}};
        if (special->hasMatchCategory)
            data.Properties = {
                {Property::SpecialMatchCategory, stage.model.GetProperty(Property::MatchCategory, self)}};

        stage.AddResolutionAction(EntityCombineData{group, {}, data.TemplateID, special->audioEventName});
        resolver.level.OnSpecialMatched(data.TemplateID);
        resolver.level.OnSpecialCreated(data.TemplateID);
        // Read before data is moved into the spawn. As an argument of that call it might be
        // evaluated after the move, since C++ leaves the order open.
        auto score = resolver.GetScore(data.TemplateID, ScoreType::TokenCreated);
        stage.AddResolutionAction(
            EntitySpawnData{.entityData = std::move(data), .SpawnContext = EntitySpawnContext::PlayerMatch}, score);
    }

    static Name DrawTemplate(const SpecialTokenSpawnEntry& special, GridIndex tapped, GridResolver& resolver) {
        auto& templates = special.entitySpawnIDs;
        // Drawn even when the orientation overrides it below, so each special advances the random
        // sequence in the same way.
        Name drawn = templates[resolver.CurrentResolutionStage().random.Next(0, (int)templates.size())];
        if (templates.size() < 2 || !templates[0].ToText().contains("SpecialLine")) return drawn;
        auto orientation = resolver.level.TryGetRocketOrientation(tapped);
        // The outer test asks whether there is an orientation, the inner one reads it: true takes
        // templates[0], false templates[1], and none keeps the draw.
        return orientation ? templates[*orientation ? 0 : 1] : drawn;
    }
};
}

void AddMatchActions(GridActionTypes& types) { types.Add<GridActionPlayerMatch>(GridEntityActionType::PlayerMatch); }
