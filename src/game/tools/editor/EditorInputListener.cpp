/*
 * Turns touches on the screen into cells of the board and passes them to the editor's gesture
 * methods. The constructor subscribes to the input service, and each touch except a cancelled one
 * goes through PointerAt, which adds the state of the shift key.
 */
#include "EditorInputListener.h"

#include "engine/Engine.h"
#include "game/framework/input/InputService.h"

EditorInputListener::EditorInputListener(InputService& input, GridView& view, LevelEditor& editor)
    : inputService(&input),
      view(view),
      editor(editor) {
    input.IgnoreMouseScroll = true;  // or the wheel would paint, as two fingers
    input.OnTouchBeganEvent.Add(
        this, [this](int index, double, Vec2 at) { this->editor.HandleTouchBeganEvent(PointerAt(index, at)); });
    input.OnTouchMovedEvent.Add(
        this, [this](int index, double, Vec2 at) { this->editor.HandleTouchUpdatedEvent(PointerAt(index, at)); });
    input.OnTouchEndedEvent.Add(
        this, [this](int index, double, Vec2 at) { this->editor.HandleTouchEndedEvent(PointerAt(index, at)); });
    input.OnTouchCancelledEvent.Add(this, [this] { this->editor.HandleTouchCancelledEvent(); });
}

EditorInputListener::~EditorInputListener() {
    // The scroll wheel is switched on again, provided that the service still exists.
    if (inputService) inputService->IgnoreMouseScroll = false;
}

LevelEditor::Pointer EditorInputListener::PointerAt(int index, Vec2 onScreen) const {
    Engine& engine = Engine::Current();
    // The view works in canvas coordinates, so the point has to be converted before the cell is
    // looked up.
    return {index, view.CellAt(engine.ToCanvas(onScreen)), engine.input.isShiftHeld};
}

GridIndex EditorInputListener::GridIndexAtMousePosition() const {
    // The button index is a filler here, as only the cell is used.
    return PointerAt(0, inputService->LastMousePosition()).cell;
}
