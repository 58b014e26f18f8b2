/*
 * Draws a linked entity as a row of pieces, one for each cell that isn't skipped. Setup takes the
 * cells and the two outer directions from the model; CalculateViewSegments removes the old pieces,
 * works out where the row enters and leaves each cell, and AddSegment looks up the picture for
 * that pair.
 */
#include "LinkedDirectionTileView.h"

#include "game/board/model/GridLayout.h"

static constexpr auto segmentPart = "segment";

void DirectionalPairView::Describe(Fields& fields) {
    fields("from", from);
    fields("to", to);
    fields("picture", picture).Required();
}

void LinkedDirectionTileView::Settings::Describe(Fields& fields) {
    fields("capSegmentsBegin", capSegmentsBegin);
    fields("capSegmentsEnd", capSegmentsEnd);
    fields("capSegmentsSingle", capSegmentsSingle);
    fields("midSegments", midSegments);
    fields("skipFirstIndex", skipFirstIndex);
    fields("skipLastIndex", skipLastIndex);
    fields("x", x);
    fields("y", y);
}

void LinkedDirectionTileView::Setup(const GridEntity& entity, const GridEntityModel& model) {
    auto& cells = entity.GridIndices;
    CalculateViewSegments({cells.begin(), std::size_t(cells.size())},
                          model.GetProperty(Property::DirectionBegin, entity),
                          model.GetProperty(Property::DirectionEnd, entity));
}

void LinkedDirectionTileView::CalculateViewSegments(std::span<const GridIndex> cells, Direction begin, Direction end) {
    view.RemoveParts(segmentPart);
    int count = (int)cells.size(), first = settings.skipFirstIndex, last = count - 1 - settings.skipLastIndex;
    // With two cells and both skipped, first is 1 and last is 0: a single piece then stands at the
    // first cell.
    if (last < first) return AddSegment(settings.capSegmentsSingle, begin, end, {});
    auto step = [&](int i) {
        return GridLayout::GetDirectionFromCoordinateOffset(cells[std::size_t(i + 1)] - cells[std::size_t(i)]);
    };
    for (int i = last; i >= first; --i) {  // each goes behind the others, and all behind the view's own pictures
        Direction from = begin, to = end;
        // Only from three drawn pieces on do the neighbours count, skipped ones too. In a row of
        // three the middle piece has step(0) and step(1), the first one begin and step(0).
        if (last - first >= 2) {
            if (i > 0) from = step(i - 1).value_or(from);
            if (i < count - 1) to = step(i).value_or(to);
        }
        // Without single pieces a lone cell gets a begin cap, as i == first is asked before i ==
        // last.
        bool isSingle = first == last && !settings.capSegmentsSingle.empty();
        AddSegment(isSingle     ? settings.capSegmentsSingle
                   : i == first ? settings.capSegmentsBegin
                   : i == last  ? settings.capSegmentsEnd
                                : settings.midSegments,
                   from, to, cells[std::size_t(i)] - cells[0]);
    }
}

void LinkedDirectionTileView::AddSegment(const std::vector<DirectionalPairView>& segments, Direction from, Direction to,
                                         CoordinateOffset place) {
    auto found = std::ranges::find_if(segments, [&](auto& each) { return each.from == from && each.to == to; });
    // A pair that isn't listed leaves its cell without a piece.
    if (found == segments.end()) return;
    // Places count from the first cell, parts from the middle of the view. If that middle is one
    // cell further right, the first piece gets x = -cellPixels.
    Vec2 middle = (Vec2(float(place.x), float(place.y)) - (view.Middle() - view.GetTokenLocalPosition()))
                  * GridEntityView::cellPixels;
    view.AddPartBehind(
        {.name = segmentPart, .picture = found->picture, .x = middle.x + settings.x, .y = middle.y + settings.y});
}
