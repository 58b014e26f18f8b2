/*
 * Builds the actions of the in-game boosts from their settings and applies the selected one to a
 * tapped cell. BuildGridActions must run once the boosts are read, since ApplyInGameBoost invokes
 * only what it has built. The two sides talk through the result in resolver.PlayerAction: an
 * action writes success or failure there, and ApplyInGameBoost reads it to decide whether the
 * boost is used up.
 */
#include "InGameBoosts.h"

#include "BoardContent.h"
#include "game/board/model/BoardQueries.h"

// ---- Actions ----

namespace {
// Puts an entity on the board that goes off in the next stage.
struct GridActionPlaceInGameBoost : IGridAction {
    explicit GridActionPlaceInGameBoost(EntitySpawnContext context) : context(context) {}
    // Set from the type's name in gridActionMap, not from the data. It decides in Invoke which
    // cell the boost is put on.
    const EntitySpawnContext context;
    Name templateID;
    void Describe(Fields& fields) override { fields("templateID", templateID).Required(); }

    void Invoke(const GridEntity&, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        // There must be a player action at this point; value() throws without one.
        PlayerInputActionData& player = resolver.PlayerAction.value();
        // Tested at the tapped cell, before the boost is moved to the end of its row or column. A
        // tap on a cell without a target fails even if the rest of the row has some, and places
        // nothing.
        auto* target = FindInGameBoostTargetableEntity(player.GridIndex, stage.model);
        player.result = target ? PlayerInputResult::SuccessBoost : PlayerInputResult::FailureInvalid;
        if (!target) return;

        GridIndex cell = player.GridIndex;
        GridEntityData boost{templateID, {}, {{Property::Activated, true}}};
        // A column boost starts at the highest row, a row boost at the first column. On a board 9
        // high, a tap at (3, 4) gives (3, 8) for the column and (0, 4) for the row.
        if (context == EntitySpawnContext::InGameBoostDamageColumn) cell.y = resolver.Layout.Height - 1;
        if (context == EntitySpawnContext::InGameBoostDamageRow) cell.x = 0;
        if (context == EntitySpawnContext::InGameBoostDamageCell && target->MultiCell())
            cell = CentreOn(target->GridIndices, boost);
        boost.GridIndices = {cell};
        stage.AddResolutionAction(EntitySpawnData{.entityData = std::move(boost), .SpawnContext = context});
    }

    static const GridEntity* FindInGameBoostTargetableEntity(GridIndex cell, const GridEntityModel& model) {
        auto* target = model.FindAt(cell, GridEntityRuleID::InGameBoostTargetable);
        // An entity with the rule still counts as no target while the property is set, as
        // GridActionToggleDamageableRule does for every other turn of its toggle.
        return target && !model.GetProperty(Property::DisableInGameBoostTargetRule, *target) ? target : nullptr;
    }

    // The lower left cell, from which the boost is shown moved to the middle.
    static GridIndex CentreOn(const GridIndexList& cells, GridEntityData& boost) {
        auto [left, right] = std::ranges::minmax(cells | std::views::transform(&GridIndex::x));
        auto [bottom, top] = std::ranges::minmax(cells | std::views::transform(&GridIndex::y));
        // Half the distance between the outer cells leads from the lower left one to the middle. A
        // target on x 2 to 3 and y 4 to 5 gives the cell (2, 4) with offsets of 0.5 each; one that
        // is a single cell wide gets 0 across.
        boost.Properties.push_back({Property::PositionOffsetX, float(right - left) * 0.5f});
        boost.Properties.push_back({Property::PositionOffsetY, float(top - bottom) * 0.5f});
        return {left, bottom};
    }
};

// Links the type names used in the settings to the context of the placed boost. One action class
// serves them all, and BuildGridActions passes over a type that is not listed.
const std::map<std::string, EntitySpawnContext> gridActionMap = {
    {"GridActionPlaceInGameBoostDamageCell", EntitySpawnContext::InGameBoostDamageCell},
    {"GridActionPlaceInGameBoostDamageColumn", EntitySpawnContext::InGameBoostDamageColumn},
    {"GridActionPlaceInGameBoostDamageRow", EntitySpawnContext::InGameBoostDamageRow},
    {"GridActionPlaceInGameBoostShuffle", EntitySpawnContext::InGameBoostShuffle},
};
}

void ApplyInGameBoost(GridResolver& resolver, const GridEntity& tapped) {
    // A copy, so that the level is told the id that was selected here, whatever happens to the
    // selection while the actions run.
    const std::string id = resolver.CurrentSelectedInGameBoost;
    // Holds only for the early return below; in all other cases it is overwritten before the
    // actions run.
    resolver.PlayerAction->result = PlayerInputResult::SuccessBoost;
    if (id == "InGameBoostShuffle" && !HasShuffleablableTokens(resolver.CurrentResolutionStage().model)) {
        resolver.CurrentSelectedInGameBoost.clear();  // it is put away unused, but the turn ends as any other
        return;
    }
    resolver.PlayerAction->result = PlayerInputResult::FailureInvalid;  // unless one of its actions takes effect
    if (auto* boost = resolver.content->inGameBoosts.GetData(id))
        for (auto& action : boost->GridActions) action->Invoke(tapped, resolver);
    // After a failure the boost stays selected and the level is not told of any use, so it can be
    // tried on another cell. An id without data ends here too, as no action has changed the
    // result.
    if (!resolver.PlayerAction->BoostSucceeded()) return;
    resolver.level.OnBoostUsed(id);
    resolver.CurrentSelectedInGameBoost.clear();
}

// ---- Data ----

void InGameBoostEntityData::Action::Describe(Fields& fields) {
    fields("type", type);
    fields("data", data);
}

void InGameBoostEntityData::Describe(Fields& fields) {
    fields("inGameBoostID", inGameBoostID);
    fields("purchaseQuantity", purchaseQuantity);
    fields("purchaseCost", purchaseCost);
    fields("coinValue", coinValue);
    fields("unlockLevel", unlockLevel);
    fields("name", name);
    fields("usageDescription", usageDescription);
    fields("purchaseDescription", purchaseDescription);
    fields("actions", actions);
}

// Appends to each boost's GridActions, so a second call on the same data would double them. Bad
// data in one action is noted under its boost and the others are still built, but any such mistake
// makes the call throw at the end.
void InGameBoostData::BuildGridActions() {
    Complaints complaints;
    for (InGameBoostEntityData& boost : boostData)
        for (auto& [type, data] : boost.actions)
            complaints.Collect(boost.inGameBoostID, [&] {
                auto context = gridActionMap.find(type);
                if (context == gridActionMap.end()) return;  // of a later version of the game
                auto action = std::make_shared<GridActionPlaceInGameBoost>(context->second);
                FromJson(data, *action, {.anyCase = true});
                boost.GridActions.push_back(std::move(action));
            });
    complaints.ThrowIfAny();
}

const InGameBoostEntityData* InGameBoostData::GetData(const std::string& inGameBoostID) const {
    auto found = std::ranges::find(boostData, inGameBoostID, &InGameBoostEntityData::inGameBoostID);
    return found == boostData.end() ? nullptr : &*found;
}
