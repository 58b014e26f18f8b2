/*
 * Turns taps, double taps and drags into cells and offers them to the delegates. Initialize hands
 * three gestures to the gesture service, whose events lead to OnTapped and TryInvokeDrag; both
 * find cells through the view's layout. When a delegate answers true, Succeed raises the events.
 * Until Initialize and after Shutdown there is no view, so no point gives a cell.
 */
#include "GridInputListener.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"

#include <numbers>

void GridInputListener::Initialize(GridView& view) {
    // Set before the service is looked for, so points can be turned into cells even where no
    // gestures are heard.
    gridView = &view;
    Ref<GestureService> service = Project().GestureService;
    if (!service) return;  // a screen that is only looked at
    // Emplacing destroys the gestures of an earlier Initialize, so a second call doesn't hear each
    // tap twice.
    auto& [tap, doubleTap, drag] = gestures.emplace();
    doubleTap.RequiredTaps = 2;
    tap.OnTappedEvent.Add(this, &GridInputListener::OnTapped);
    doubleTap.OnTappedEvent.Add(this, &GridInputListener::OnTapped);
    drag.OnDragMovedEvent.Add(this, &GridInputListener::TryInvokeDrag);
    drag.OnDragEndedEvent.Add(this, &GridInputListener::TryInvokeDrag);
    for (Gesture* gesture : std::initializer_list<Gesture*>{&tap, &doubleTap, &drag}) service->AddGesture(gesture);
}

void GridInputListener::Shutdown() {
    gestures.reset();
    gridView = nullptr;
}

std::optional<GridIndex> GridInputListener::TryGetGridIndexAtPoint(Vec2 onScreen) const {
    if (!gridView || !gridView->HasLayout()) return std::nullopt;
    return gridView->CellAt(Engine::Current().ToCanvas(onScreen));
}

void GridInputListener::OnTapped(TapGesture& gesture, Vec2 position) {
    auto& take = gesture.RequiredTaps == 2 ? onDoubleTappedDelegate : onTappedDelegate;
    auto cell = TryGetGridIndexAtPoint(position);
    if (cell && take && take(*cell)) Succeed(OnTapSucceeded);  // the gesture is over already
}

void GridInputListener::OnAutobotTapped(GridIndex cell) {
    if (onTappedDelegate && onTappedDelegate(cell)) Succeed(OnTapSucceeded);
}

void GridInputListener::TryInvokeDrag(DragGesture& gesture, const DragGesture::DragInfo& drag) {
    Vec2 way = drag.displacementFromStart;
    auto start = TryGetGridIndexAtPoint(drag.startPosition);
    // The threshold is in inches: 0.15 at 160 dpi makes 24 pixels. A shorter or refused drag is
    // tried again with its next event.
    if (!start || !onDraggedDelegate || way.Length() < dragThreshold * Engine::Current().input.dpi) return;
    Direction direction = GridLayout::GetDirectionFromAngle(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
    // The delegate may shut this listener down and so destroy the gesture; the reference is tested
    // before Cancel.
    Ref<DragGesture> taken = &gesture;
    if (!onDraggedDelegate({.StartIndex = *start,
                            .AdjacentIndex = *start + GridLayout::GetCoordinateOffsetFromDirection(direction),
                            .TargetIndex = *TryGetGridIndexAtPoint(drag.startPosition + way),
                            .Direction = direction}))
        return;
    if (taken) taken->Cancel();
    Succeed(OnDragSucceeded);
}

void GridInputListener::Succeed(Event<>& succeeded) {
    succeeded.Raise();
    OnInputSucceeded.Raise();
}
