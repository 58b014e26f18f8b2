#pragma once
// Brings taps on the board's part of the screen to whoever decides what they do.
#include "GridView.h"
#include "engine/Touches.h"

class GridInputListener : public TouchTarget {
public:
    // Whether the tap was taken.  The cell may lie outside of the board.
    std::function<bool(GridIndex cell)> onTapped;
    Event<> OnTapSucceeded;

    void ListenTo(GridView& view) { gridView = &view; }
    void Tap(GridIndex cell) {
        if (onTapped && onTapped(cell)) OnTapSucceeded.Raise();
    }
    void TouchBegan(Vec2 point) override { began = CellAt(point); }
    void TouchEnded(Vec2 point) override {
        if (began && began == CellAt(point)) Tap(*began);
    }

private:
    std::optional<GridIndex> CellAt(Vec2 point) const {
        return gridView ? std::optional(gridView->CellAt(Object().ToScreen() * point)) : std::nullopt;
    }
    Ref<GridView> gridView;
    std::optional<GridIndex> began;
};
