/*
 * Keeps the set of cells and, for each cell and each neighbouring place, the list of pieces that
 * make up its rim. Any change to the set works out all lists again from the tables below, and Draw
 * only reads them. A place compares itself with its neighbours, and pieces claim slots in the
 * order of their table. The lists hold pointers into those static tables, so they stay valid for
 * as long as the program runs.
 */
#include "FullSizeLinkedSegmentView.h"

#include "GridView.h"
#include "engine/Engine.h"

using SegmentType = FullSizeLinkedSegmentView::SegmentType;

// From where a piece is cut.
enum class Cut {
    Hole,
    Island,       // the gap that has the cell on the first side that the piece needs
    Straight,     // the middle of that gap's edge, stretched
    IslandCorner  // the cell itself
};

// A place has eight slots round its middle, named by their direction from there.  No two pieces share one.
struct FullSizeLinkedSegmentView::Piece {
    SegmentType type;
    std::vector<Direction> needs;  // of a gap: where cells are; of a cell: where none are
    std::vector<Direction> slots;
    Cut cut;
};
using Piece = FullSizeLinkedSegmentView::Piece;

using enum Direction;
using enum SegmentType;

// The first that fits has its slots.
static const Piece piecesOfGaps[] = {
    {GapAllEdges, {Left, Right, Up, Down}, {Left, UpLeft, Up, UpRight, Right, DownRight, Down, DownLeft}, Cut::Hole},
    {GapEdgeLeftRightUp, {Left, Right, Up}, {Left, UpLeft, Up, UpRight, Right}, Cut::Hole},
    {GapEdgeLeftRightDown, {Left, Right, Down}, {Left, DownLeft, Down, DownRight, Right}, Cut::Hole},
    {GapEdgeUpDownLeft, {Up, Down, Left}, {Up, UpLeft, Left, DownLeft, Down}, Cut::Hole},
    {GapEdgeUpDownRight, {Up, Down, Right}, {Up, UpRight, Right, DownRight, Down}, Cut::Hole},
    {GapCornerDownLeft, {Down, Left}, {Down, DownLeft, Left}, Cut::Hole},
    {GapCornerDownRight, {Down, Right}, {Down, DownRight, Right}, Cut::Hole},
    {GapCornerUpLeft, {Up, Left}, {Up, UpLeft, Left}, Cut::Hole},
    {GapCornerUpRight, {Up, Right}, {Up, UpRight, Right}, Cut::Hole},
    {TileEdgeRightMid, {Left}, {Left}, Cut::Island},
    {TileEdgeRightStraightUp, {Left, UpLeft}, {UpLeft}, Cut::Straight},
    {TileEdgeRightStraightDown, {Left, DownLeft}, {DownLeft}, Cut::Straight},
    {TileEdgeRightCornerUp, {Left}, {UpLeft}, Cut::Island},
    {TileEdgeRightCornerDown, {Left}, {DownLeft}, Cut::Island},
    {TileEdgeLeftMid, {Right}, {Right}, Cut::Island},
    {TileEdgeLeftStraightUp, {Right, UpRight}, {UpRight}, Cut::Straight},
    {TileEdgeLeftStraightDown, {Right, DownRight}, {DownRight}, Cut::Straight},
    {TileEdgeLeftCornerUp, {Right}, {UpRight}, Cut::Island},
    {TileEdgeLeftCornerDown, {Right}, {DownRight}, Cut::Island},
    {TileEdgeDownMid, {Up}, {Up}, Cut::Island},
    {TileEdgeDownStraightRight, {Up, UpRight}, {UpRight}, Cut::Straight},
    {TileEdgeDownStraightLeft, {Up, UpLeft}, {UpLeft}, Cut::Straight},
    {TileEdgeDownCornerRight, {Up}, {UpRight}, Cut::Island},
    {TileEdgeDownCornerLeft, {Up}, {UpLeft}, Cut::Island},
    {TileEdgeUpMid, {Down}, {Down}, Cut::Island},
    {TileEdgeUpStraightRight, {Down, DownRight}, {DownRight}, Cut::Straight},
    {TileEdgeUpStraightLeft, {Down, DownLeft}, {DownLeft}, Cut::Straight},
    {TileEdgeUpCornerRight, {Down}, {DownRight}, Cut::Island},
    {TileEdgeUpCornerLeft, {Down}, {DownLeft}, Cut::Island},
    {TileCornerUpRight, {DownLeft}, {DownLeft}, Cut::Island},
    {TileCornerUpLeft, {DownRight}, {DownRight}, Cut::Island},
    {TileCornerDownRight, {UpLeft}, {UpLeft}, Cut::Island},
    {TileCornerDownLeft, {UpRight}, {UpRight}, Cut::Island}};

// A cell gets a corner only where both sides and the diagonal between them are gaps, so a cell by
// itself gets all four.
static const Piece piecesOfCells[] = {
    {TileInnerCornerDownLeft, {Left, Down, DownLeft}, {DownLeft}, Cut::IslandCorner},
    {TileInnerCornerDownRight, {Right, Down, DownRight}, {DownRight}, Cut::IslandCorner},
    {TileInnerCornerUpLeft, {Left, Up, UpLeft}, {UpLeft}, Cut::IslandCorner},
    {TileInnerCornerUpRight, {Right, Up, UpRight}, {UpRight}, Cut::IslandCorner}};

static CoordinateOffset StepTo(Direction direction) { return GridLayout::GetCoordinateOffsetFromDirection(direction); }

// ---- Which pieces ----

void FullSizeLinkedSegmentView::CalculateViewSegments(std::span<const GridIndex> cells) {
    boardTileGridIndices = {cells.begin(), cells.end()};
    Recalculate();
}

void FullSizeLinkedSegmentView::AddAndRecalculateIndex(GridIndex cell) {
    // A cell that is already there changes nothing, so the work is saved.
    if (boardTileGridIndices.insert(cell).second) Recalculate();
}

void FullSizeLinkedSegmentView::RemoveAndRecalculateIndex(GridIndex cell) {
    if (boardTileGridIndices.erase(cell) > 0) Recalculate();
}

void FullSizeLinkedSegmentView::Recalculate() {
    // All places are entered before any is worked out, so one that borders several cells is done
    // just once, and with the whole set known.
    segmentViews.clear();
    for (GridIndex cell : boardTileGridIndices) {
        segmentViews.try_emplace(cell);
        for (Direction direction : GridLayout::AllDirections) segmentViews.try_emplace(cell + StepTo(direction));
    }
    for (auto& [place, pieces] : segmentViews) pieces = ChoosePieces(place);
}

std::vector<const Piece*> FullSizeLinkedSegmentView::ChoosePieces(GridIndex place) const {
    bool isCell = boardTileGridIndices.contains(place);
    // For a gap this is true where a cell lies, for a cell where a gap lies, so one test serves
    // both tables.
    auto differs = [&](Direction way) { return boardTileGridIndices.contains(place + StepTo(way)) != isCell; };
    ConnectionData taken;
    auto isTaken = [&](Direction slot) { return taken.Get(slot); };
    std::vector<const Piece*> chosen;
    // Order matters: pieces that join several sides come before single edges, and straight ends
    // before corner ends. A gap with cells only to the left and above takes GapCornerUpLeft, which
    // claims Left, UpLeft and Up. The middles of both edges are then refused, and only the corner
    // ends at DownLeft and UpRight are added.
    for (const Piece& piece : isCell ? std::span<const Piece>(piecesOfCells) : piecesOfGaps) {
        if (!std::ranges::all_of(piece.needs, differs) || std::ranges::any_of(piece.slots, isTaken)) continue;
        for (Direction slot : piece.slots) taken.Set(slot);
        chosen.push_back(&piece);
    }
    return chosen;
}

std::set<SegmentType> FullSizeLinkedSegmentView::At(GridIndex place) const {
    std::set<SegmentType> types;
    // The fill is no piece of the tables, so it is added here. A place that is neither a cell nor
    // beside one gives an empty set.
    if (boardTileGridIndices.contains(place)) types.insert(TileFill);
    if (auto found = segmentViews.find(place); found != segmentViews.end())
        for (const Piece* piece : found->second) types.insert(piece->type);
    return types;
}

// ---- Drawing.  Rectangles are in cells, from the middle of a place or of a picture. ----

static constexpr Rect wholeCell = {-0.5f, -0.5f, 1, 1};

static Rect Moved(const Rect& rect, GridIndex by) {
    return {rect.x + float(by.x), rect.y + float(by.y), rect.width, rect.height};
}

// Cuts a place into three by three, with narrow outer strips and a wide middle. A step of -1 takes
// the strip from -0.5 to -0.5 + depth, 0 the part between the strips, and 1 the last strip.
static Rect SlotAt(CoordinateOffset way) {
    constexpr float depth = 48 / GridEntityView::cellPixels;  // the rim, its lip and its shadow
    constexpr float cuts[] = {-0.5f, -0.5f + depth, 0.5f - depth, 0.5f};
    return Rect::Between({cuts[way.x + 1], cuts[way.y + 1]}, {cuts[way.x + 2], cuts[way.y + 2]});
}

static Rect SourceOf(const Piece& piece, Direction slot) {
    // These pictures show the place itself in the middle, so a slot is cut from where it will be
    // drawn.
    if (piece.cut == Cut::Hole || piece.cut == Cut::IslandCorner) return SlotAt(StepTo(slot));
    CoordinateOffset toCell = StepTo(piece.needs[0]);
    // Here the middle of the picture is the neighbouring cell, so the slot is moved by the
    // opposite of the way to it. TileEdgeRightMid has its cell on the left: its Left slot begins
    // at -0.5, moves by 1 and is cut from 0.5 on, just outside the cell's right edge. A straight
    // end takes the edge's middle instead of its own slot, since the picture's own ends turn a
    // corner.
    return Moved(SlotAt(piece.cut == Cut::Straight ? toCell : StepTo(slot)), GridIndex() - toCell);
}

// The picture comes by value, so narrowing its uv leaves the shared one as it was.
static void DrawCut(Painter& painter, Picture picture, const Rect& source, const Rect& where) {
    // How much uv one cell covers: in a picture three cells wide, a third of its uv width.
    Vec2 cell = picture.uv.Size() * Vec2(1 / picture.size.x, 1 / picture.size.y) * GridEntityView::cellPixels;
    // Board y runs up and uv y runs down, so the upper edge of the source is negated.
    Vec2 upperLeft = picture.uv.Center() + Vec2(source.x, -source.Max().y) * cell;
    picture.uv = Rect::Between(upperLeft, upperLeft + source.Size() * cell);
    painter.Draw(picture, where);
}

void FullSizeLinkedSegmentView::Draw(Painter& painter, const Rect&) {
    Pictures& pictures = Engine::Current().pictures;
    auto island = pictures.Find("board-island"), hole = pictures.Find("board-hole");
    auto light = pictures.Find("cell-light"), dark = pictures.Find("cell-dark");
    painter.BeginLayer({});
    // The order is what covers what: first the plain middle of the island, stretched over each
    // cell, then the rim pieces, and the squares on top.
    for (GridIndex cell : boardTileGridIndices) DrawCut(painter, *island, SlotAt({}), Moved(wholeCell, cell));
    for (auto& [place, pieces] : segmentViews)
        for (const Piece* piece : pieces)
            for (Direction slot : piece->slots)
                DrawCut(painter, piece->cut == Cut::Hole ? *hole : *island, SourceOf(*piece, slot),
                        Moved(SlotAt(StepTo(slot)), place));
    // Neighbours along a row or column differ by one in the sum, which gives a chequerboard.
    // Negative sums work too, since an odd one leaves -1, which is not 0.
    for (GridIndex cell : boardTileGridIndices)
        painter.Draw((cell.x + cell.y) % 2 == 0 ? *light : *dark, Moved(wholeCell, cell));
    painter.EndLayer();
}
