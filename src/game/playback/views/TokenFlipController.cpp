/*
 * Mirrors a view when its column, measured from the middle of the board, passes a comparison with
 * the limit, and may shift one part along with it.
 */
#include "TokenFlipController.h"

#include "game/playback/grid/GridView.h"

void TokenFlipController::Describe(Fields& fields) {
    fields("xLimit", xLimit);
    fields("xComparator", xComparator);
    fields("xOffsetObject", xOffsetObject);
    fields("xFlippedPositionOffset", xFlippedPositionOffset);
}

void TokenFlipController::Attach(GridEntityView& view, const GridEntity&, const GridEntityModel&) const {
    // Nine columns give -4 for the first, 0 for the fifth and 4 for the last.
    float x = view.Middle().x - float(view.Board().Layout().Width - 1) / 2;
    if (!ValidateComparator(x, xLimit, xComparator)) return;
    // Turned over, not set, so a view that was already mirrored faces the normal way again.
    view.isMirrored = !view.isMirrored;
    if (!xOffsetObject.empty()) view.MovePart(xOffsetObject, xFlippedPositionOffset);
}

bool TokenFlipController::ValidateComparator(float value, float limit, Comparator comparator) {
    switch (comparator) {
    case Comparator::Equal: return value == limit;
    case Comparator::GreaterThan: return value > limit;
    case Comparator::GreaterThanOrEqual: return value >= limit;
    case Comparator::SmallerThan: return value < limit;
    case Comparator::SmallerThanOrEqual: return value <= limit;
    }
    return false;
}
