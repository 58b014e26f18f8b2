/*
 * Checks which cells a spreading area gains from the damage and the replacements of a stage.
 * JamOnARow sets up the same row for each case, the case adds one action to its stage, and the
 * function under test reads model and actions together. Cells are written as strings of column
 * digits, so "3456" means the cells from {3, 0} to {6, 0}, in that order.
 */
#include "game/board/rules/SpreadingAreas.h"

#include <gtest/gtest.h>

// A row of seven cells: a rocket in the first, jam in the fourth, which has spread to the fifth, a cake in the last.
namespace {
struct JamOnARow {
    static constexpr NumericID rocket{1}, jam{2}, cake{3}, crumb{4};
    JamOnARow() {
        GridEntityModel& model = stage.model;
        model.AddEntity({rocket, "Rocket", {{0, 0}}});
        model.AddEntity({jam, "Jam", {{3, 0}}});
        model.AddEntity({cake, "Cake", {{6, 0}}});
        model.AddEntity({crumb, "Crumb", {{4, 0}}});
        // Only an action so far: in the model the jam still holds just cell 3, with the crumb in
        // cell 4. The functions have to read the stage's actions to count cell 4 as jam.
        stage.AddResolutionAction(EntitySpreadData{.sourceEntity = *model.TryGet(jam), .destinationIndex = {4, 0}});
    }
    // Being initialized here, the stage is ready before the constructor's body fills it.
    GridResolutionStage stage{GridEntityModel(GridLayout(7, 1)), {}, {}, RandomNumberProvider(1)};
};

std::vector<GridIndex> CellsIn(const std::string& columns) {
    std::vector<GridIndex> cells;
    for (char column : columns) cells.push_back({column - '0', 0});
    return cells;
}
std::string ColumnsOf(const std::vector<GridIndex>& cells) {
    std::string columns;
    for (GridIndex cell : cells) columns += char('0' + cell.x);
    return columns;
}
}

TEST(SpreadingAreas, TakeTheDamageThatReachesThem) {
    enum Kind { Ray, Area, Direct };
    struct Case {
        const char* what;
        Kind kind;
        NumericID source;
        std::string damaged, taken;
    };
    // A ray from elsewhere loses the cells ahead of the jam: "123456" becomes "3456". A blast is
    // judged by its source cell, the first digit: 4 belongs to the jam, while "234" starts at 2
    // and gives nothing, although it covers 3. For a match, any shared cell is enough. What the
    // jam causes itself counts in full.
    for (const Case& each : {Case{"a ray, from where it meets them on", Ray, JamOnARow::rocket, "123456", "3456"},
                             {"a ray that ends before them", Ray, JamOnARow::rocket, "12", ""},
                             {"a ray from within, as a whole", Ray, JamOnARow::jam, "210", "210"},
                             {"a blast in the cell that they took last", Area, JamOnARow::rocket, "456", "456"},
                             {"a blast beside them", Area, JamOnARow::rocket, "234", ""},
                             {"a blast of their own beside them", Area, JamOnARow::jam, "234", "234"},
                             {"a match that covers one of their cells", Direct, JamOnARow::rocket, "123", "123"},
                             {"a match beside them", Direct, JamOnARow::rocket, "12", ""}}) {
        JamOnARow row;
        GridDamageData damage{.sourceEntityID = each.source,
                              .damagedIndices = CellsIn(each.damaged),
                              .sourceGridIndex = CellsIn(each.damaged).front(),
                              .damageType = each.kind == Direct ? GridDamageType::Direct : GridDamageType::AreaEffect};
        // The path lies in the order of the cells; the direction is Right even for "210", which
        // runs to the left.
        if (each.kind == Ray) damage.orderedIndices = {{Direction::Right, damage.damagedIndices}};
        row.stage.AddResolutionAction(damage);
        EXPECT_EQ(ColumnsOf(FindDamagedGridIndicesToSpread(row.stage, *row.stage.model.TryGet(JamOnARow::jam))),
                  each.taken)
            << each.what;
    }
}

TEST(SpreadingAreas, TakeTheCellsOfWhatIsReplacedThereOrByThem) {
    struct Case {
        NumericID replaced, source;
        TransformType type;
        std::string taken;
    };
    using enum TransformType;
    // The crumb's cell 4 is jam already, so it counts whoever replaces the crumb. The cake's cell
    // 6 is not and counts only if the jam is the source. A mere change of properties gives no
    // cell.
    for (const Case& each : {Case{JamOnARow::crumb, JamOnARow::rocket, ReplaceEntity, "4"},
                             {JamOnARow::cake, JamOnARow::jam, ReplaceEntity, "6"},
                             {JamOnARow::cake, JamOnARow::rocket, ReplaceEntity, ""},
                             {JamOnARow::crumb, JamOnARow::jam, UpdateProperty, ""}}) {
        JamOnARow row;
        const GridEntityModel& model = row.stage.model;
        row.stage.AddResolutionAction(EntityTransformedData{
            .entity = *model.TryGet(each.replaced), .sourceEntityID = each.source, .transformType = each.type});
        EXPECT_EQ(ColumnsOf(FindReplacedEntitiesToSpread(row.stage, *model.TryGet(JamOnARow::jam))), each.taken);
    }
}
