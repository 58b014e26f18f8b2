#pragma once
// Mirrors a view that stands beyond a line, so that what reaches out of its cell stays on the screen.
#include "game/playback/templates/EntityViewTable.h"

ENUM(Comparator, Equal, GreaterThan, GreaterThanOrEqual, SmallerThan, SmallerThanOrEqual);

struct TokenFlipController : BaseTokenPlaybackInformation {
    float xLimit = 0;  // cells from the middle of the board
    Comparator xComparator = Comparator::SmallerThan;
    std::string xOffsetObject;         // a picture of the view that moves when it is mirrored,
    float xFlippedPositionOffset = 0;  // by so many pixels of the art
    void Describe(Fields& fields) override;
    void Attach(GridEntityView& view, const GridEntity&, const GridEntityModel&) const override;

    static bool ValidateComparator(float value, float limit, Comparator comparator);
};
