#pragma once
// Turns the gestures that begin beside the interface into cells of a board.  Whether they count is for its delegates to
// say: the cells may lie outside of the board.
#include "game/framework/input/Gestures.h"
#include "game/playback/grid/GridView.h"

struct GridDragActionData {
    GridIndex StartIndex, AdjacentIndex;  // where it began, and the neighbour that it heads for
    GridIndex TargetIndex;                // where it is now
    ::Direction Direction;
};

class GridInputListener : public Component {
public:
    // They answer whether they took it.
    std::function<bool(GridIndex cell)> onTappedDelegate, onDoubleTappedDelegate;
    std::function<bool(const GridDragActionData&)> onDraggedDelegate;
    Event<> OnTapSucceeded, OnDragSucceeded, OnInputSucceeded;  // the last one after each of the others
    float dragThreshold = 0.15f;                                // inches

    void Initialize(GridView& view);  // in place of the one before
    void Shutdown();

    std::optional<GridIndex> TryGetGridIndexAtPoint(Vec2 onScreen) const;  // nothing without a board
    void OnAutobotTapped(GridIndex cell);

    void Describe(Fields& fields) override { fields("dragThreshold", dragThreshold); }

private:
    void OnTapped(TapGesture& gesture, Vec2 position);
    void TryInvokeDrag(DragGesture& gesture, const DragGesture::DragInfo& drag);
    void Succeed(Event<>& succeeded);

    struct Gestures {  // the service forgets those that are gone
        TapGesture tap, doubleTap;
        DragGesture drag;
    };
    std::optional<Gestures> gestures;
    Ref<GridView> gridView;
};
