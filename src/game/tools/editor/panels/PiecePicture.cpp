/*
 * Builds a board that holds just one piece, sized to fit it, and has the grid view draw that board
 * as the picture.
 */
#include "PiecePicture.h"

#include "game/tools/editor/model/GridData.h"

void ShowPiecePicture(SceneObject& room, const GridEntityData& piece, const LevelEditorContent& content) {
    GridIndexList cells = ShapeOf(piece, {0, 0});
    // The board's size comes from the last cell alone, so that cell must have the largest x and y:
    // (1, 0) gives 2 by 1.
    GridIndex last = cells[cells.size() - 1];
    GridLayout layout(last.x + 1, last.y + 1);
    GridEntityModel model(layout);
    model.SetProperties(model.AddEntity({{0}, piece.TemplateID, cells}), piece.Properties);
    GridView& view = GridView::Create(room, content.playback.views, {1, 1});
    view.SetGridLayout(layout);
    view.PopulateGridEntityViews(model);
}
