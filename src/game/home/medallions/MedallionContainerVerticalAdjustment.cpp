/*
 * Fits a grid of medallions into the space of this object at each layout: it tries one and two
 * columns, takes the larger scale, and spreads the height left over between the rows. It needs a
 * first child that carries a Grid.
 */
#include "MedallionContainerVerticalAdjustment.h"

#include "engine/Layout.h"

void MedallionContainerVerticalAdjustment::Arrange() {
    SceneObject& medallions = *Object().Children().at(0);
    Grid& grid = *medallions.Get<Grid>();
    const float shift = LaidOut(*middleMedallionContainer).empty() ? 0 : verticalShift;
    const Vec2 room = Object().Size() - Vec2{0, shift}, gap = {grid.spacing.x, smallestGap};
    const int count = std::max(int(LaidOut(medallions).size()), 1);
    // Rounds up: three medallions in two columns give (3 + 1) / 2 = 2 rows.
    auto rowsIn = [&](int columns) { return float((count + columns - 1) / columns); };
    auto scaleIn = [&](int columns) {
        const Vec2 needed = Vec2{float(columns), rowsIn(columns)} * (grid.cell + gap) - gap;
        return std::min({room.x / needed.x, room.y / needed.y, 1.0f});
    };
    // On a tie one column wins, so two appear only where they really allow larger medallions.
    grid.columns = scaleIn(2) > scaleIn(1) ? 2 : 1;
    medallions.scale = scaleIn(grid.columns);
    medallions.y = -shift;
    const float rows = rowsIn(grid.columns), left = room.y / medallions.scale - rows * grid.cell.y;
    // With room for 500, scale 1 and three rows of 100, the 200 left are shared by two gaps of 100
    // each, then held within the limits.
    grid.spacing.y = std::clamp(left / std::max(rows - 1, 1.0f), smallestGap, largestGap);
}

void MedallionContainerVerticalAdjustment::Describe(Fields& fields) {
    fields("verticalShift", verticalShift);
    fields("smallestGap", smallestGap);
    fields("largestGap", largestGap);
    fields("middleMedallionContainer", middleMedallionContainer).Required();
}
