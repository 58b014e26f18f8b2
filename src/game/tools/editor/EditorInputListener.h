#pragma once
#include "LevelEditor.h"

class GridView;
class InputService;

// Hands the editor the cells under the pointer, for as long as it lives.  Touches that begin on a panel never get here.
class EditorInputListener : public Tracked {
public:
    EditorInputListener(InputService& inputService, GridView& view, LevelEditor& editor);
    ~EditorInputListener() override;

    GridIndex GridIndexAtMousePosition() const;  // it may lie beside the board

private:
    LevelEditor::Pointer PointerAt(int index, Vec2 onScreen) const;

    Ref<InputService> inputService;
    GridView& view;
    LevelEditor& editor;
};
