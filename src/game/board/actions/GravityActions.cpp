// Rules that shape the board's gravity while it is built.
#include "game/board/rules/GridAction.h"
#include "game/board/rules/Selectors.h"

namespace {
// Changes the resolver's GravityModel for an entity: one action adds a gap at its origin cell, the
// other gives the cells of a selector the direction that the entity itself carries.
struct GridActionApplyGap : IGridAction {
    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        resolver.GravityModel.Gaps.AddGap(self.Origin());
    }
};

// Turns the selected cells to the entity's direction.
struct GridActionApplyGravity : IGridAction {
    Name selector = "Self";
    void Describe(Fields& fields) override { fields("selector", selector); }

    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        Direction direction = resolver.CurrentResolutionStage().model.GetProperty(Property::Direction, self);
        // A selector that gives no list leaves gravity untouched; otherwise the one direction read
        // above goes to the listed cells in turn.
        if (auto cells = TryGetGridIndexListFromSelector(resolver, selector, self))
            for (GridIndex cell : *cells) resolver.GravityModel.SetGravityDirectionAtGridIndex(cell, direction);
    }
};
}

void AddGravityActions(GridActionTypes& types) {
    types.Add<GridActionApplyGap>(GridEntityActionType::ApplyGap);
    types.Add<GridActionApplyGravity>(GridEntityActionType::ApplyGravity);
}
