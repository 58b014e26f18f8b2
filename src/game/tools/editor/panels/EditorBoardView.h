#pragma once
#include "game/playback/grid/GridView.h"
#include "game/tools/editor/EditorInputListener.h"

// The board that is being edited, drawn by the game's own views, with its empty cells, the selection and the place
// where a click would paint.  It takes the pointer while it is active.
class EditorBoardView : public Component {
public:
    void Show(LevelEditor& editor);
    GridView& View() const { return *view; }
    std::shared_ptr<Texture> TakePicture();  // null where nothing can be drawn

    void Enabled() override;
    void Disabled() override { inputListener.reset(); }
    void LateUpdate(float) override { DisplayGridData(); }
    void Draw(Painter& painter, const Rect& rect) override;
    void EndDraw(Painter& painter, const Rect& rect) override;

private:
    void DisplayGridData();
    GridIndexList CellsUnderPointer() const;

    Ref<LevelEditor> editor;
    Ref<GridView> view;
    std::optional<EditorInputListener> inputListener;
    bool isStale = true, isPosing = false;
};
