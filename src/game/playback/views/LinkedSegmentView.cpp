/*
 * Joins the cells of many entities into one surface, kept as segments on a lattice of half cells.
 * Attach finds or creates the surface for its settings in the view's layer and gives the view a
 * member component. That member adds its cells while the view is visible and still, and takes them
 * back otherwise. Each change updates the nine segments on and around a cell, and Draw fetches the
 * pictures of those whose type has changed.
 */
#include "LinkedSegmentView.h"

#include "engine/Engine.h"
#include "game/board/model/GridLayout.h"
#include "game/playback/grid/GridView.h"

using enum SegmentType;

// By which of the cells around it are covered.  One to the lower left connects it by its UpRight.
static SegmentType TypeOf(ConnectionData connections) {
    static constexpr SegmentType types[] = {Empty,     OuterCornerUpRight,      OuterCornerUpLeft,
                                            EdgeUp,    OuterCornerDownLeft,     CornerUpRightToDownLeft,
                                            EdgeLeft,  InnerCornerUpLeft,       OuterCornerDownRight,
                                            EdgeRight, CornerUpLeftToDownRight, InnerCornerUpRight,
                                            EdgeDown,  InnerCornerDownRight,    InnerCornerDownLeft,
                                            Fill};
    // The four diagonals make a number from 0 to 15, so the order of the table must match these
    // bits: UpRight and UpLeft give 1 + 2 = 3, which is EdgeUp.
    return types[connections.Get(Direction::UpRight) | connections.Get(Direction::UpLeft) << 1
                 | connections.Get(Direction::DownLeft) << 2 | connections.Get(Direction::DownRight) << 3];
}

void LinkedSegmentView::CalculateViewSegments(std::span<const GridIndex> cells) {
    m_segmentViews.clear();
    for (GridIndex cell : cells) AddAndRecalculateIndex(cell);
}

void LinkedSegmentView::SetAndRecalculateIndex(GridIndex cell, bool isAdded) {
    auto set = [&](CoordinateOffset way, std::initializer_list<Direction> diagonals) {
        // A cell's own middle is at even numbers, and what it shares with its neighbours is at odd
        // ones. At {1, 0} cell {0, 0} sets UpRight and DownRight, which is EdgeRight; cell {1, 0}
        // adds the other two and makes it Fill. Each cell has its own bits there, so removing one
        // leaves what the others have set.
        Segment& segment = m_segmentViews[{2 * cell.x + way.x, 2 * cell.y + way.y}];
        for (Direction diagonal : diagonals)
            isAdded ? segment.connections.Set(diagonal) : segment.connections.Unset(diagonal);
        SegmentType type = TypeOf(segment.connections);
        // The picture belongs to the old type. Draw looks for a new one when it finds none.
        if (std::exchange(segment.segmentType, type) != type) segment.picture = nullptr;
    };
    using enum Direction;
    set({}, {UpRight, UpLeft, DownLeft, DownRight});
    for (Direction direction : GridLayout::AllDirections) {
        CoordinateOffset way = GridLayout::GetCoordinateOffsetFromDirection(direction);
        if (way.x != 0 && way.y != 0)
            set(way, {direction});
        else
            set(way, {GridLayout::RotateDirection(direction, RotationDirection::Clockwise),
                      GridLayout::RotateDirection(direction, RotationDirection::CounterClockwise)});
    }
}

SegmentType LinkedSegmentView::At(int halfX, int halfY) const {
    // Not by operator[], which would add an empty segment for each place asked about.
    auto found = m_segmentViews.find({halfX, halfY});
    return found == m_segmentViews.end() ? Empty : found->second.segmentType;
}

void LinkedSegmentView::Draw(Painter& painter, const Rect&) {
    for (auto& [place, segment] : m_segmentViews) {
        if (segment.segmentType == Empty) continue;
        auto [x, y] = place;
        if (!segment.picture) {
            std::vector<const std::string*> sprites;
            for (auto& each : settings.sprites)
                if (each.type == segment.segmentType) sprites.push_back(&each.sprite);
            if (sprites.empty()) continue;
            // The choice hangs on the place alone, so a segment doesn't flicker between sprites
            // when its picture is looked up again. With three sprites, place {1, 2} gives 17 % 3 =
            // 2, the last of them.
            segment.picture =
                Engine::Current().pictures.Find(*sprites[std::size_t(std::abs(x * 7 + y * 5)) % sprites.size()]);
        }
        static constexpr float size = 0.51f;  // a little over each other, or gaps would show
        painter.Draw(*segment.picture, {float(x) / 2 - size / 2, float(y) / 2 - size / 2, size, size});
    }
}

// ---- On the view of an entity ----

// Its cells belong to the surface while it is at rest.
class LinkedSegmentMember : public EntityViewComponent {
public:
    LinkedSegmentMember(GridEntityView& view, LinkedSegmentView& surface, const GridIndexList& cells)
        : EntityViewComponent(view),
          surface(&surface),
          cells(cells) {}
    void Enabled() override { Join(view.IsVisible && view.IsStill()); }
    void Update(float) override { Join(view.IsVisible && view.IsStill()); }
    void Disabled() override { Join(false); }

private:
    void Join(bool joins) {
        // Update asks this every time, and only a change may go on to touch the surface.
        if (!surface || std::exchange(isJoined, joins) == joins) return;
        for (GridIndex cell : cells)
            joins ? surface->AddAndRecalculateIndex(cell) : surface->RemoveAndRecalculateIndex(cell);
        view.ShowPart("", !joins);
    }
    Ref<LinkedSegmentView> surface;
    // A copy, so that the cells taken out are the very ones that were put in.
    const GridIndexList cells;
    bool isJoined = false;
};

void LinkedSegmentView::Settings::Attach(GridEntityView& view, const GridEntity& entity, const GridEntityModel&) const {
    SceneObject& layer = *view.Object().Parent();
    Ref<LinkedSegmentView> surface;
    // Views share a surface when their settings are the same object, not merely equal ones. The
    // view must already be below its layer here.
    for (SceneObject* object : layer.Children())
        if (auto each = object->Get<LinkedSegmentView>(); each && &each->settings == this) surface = each;
    if (!surface) {
        SceneObject& object = SceneObject::Create("surface", &layer);
        object.SetSiblingIndex(0);
        surface = &static_cast<LinkedSegmentView&>(object.Add(std::make_unique<LinkedSegmentView>(*this)));
    }
    view.Object().Add(std::make_unique<LinkedSegmentMember>(view, *surface, entity.GridIndices));
}
