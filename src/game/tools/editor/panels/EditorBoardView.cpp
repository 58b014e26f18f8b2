/*
 * Shows the edited board with the game's own GridView and draws cells, selection and pointer
 * frames around it. A change to the board just marks the view as stale, and DisplayGridData later
 * rebuilds all pieces from a fresh model. TakePicture uses the same view, with the editor's extra
 * drawing switched off, and cuts the board out of a screenshot.
 */
#include "EditorBoardView.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"

void EditorBoardView::Show(LevelEditor& shown) {
    editor = &shown;
    const PlaybackContent& playback = editor->content.playback;
    view = &GridView::Create(Object(), playback.views, playback.gridViewSettings);
    view->rules = editor->content.match;
    editor->OnGridContentChangedDelegate.Add(this, [this] { isStale = true; });
    DisplayGridData();
    // Without an editor Enabled does nothing, so Show calls it again now that editor and view are
    // set.
    Enabled();
}

void EditorBoardView::Enabled() {
    if (editor) inputListener.emplace(*Project().InputService, *view, *editor);
}

// All views anew, once in a frame at most: many pieces are drawn according to their neighbours.
void EditorBoardView::DisplayGridData() {
    // The order of the tests matters: without an editor the flag is not cleared, and the rebuild
    // is still due later.
    if (!editor || !std::exchange(isStale, false)) return;
    GridEntityModel model = editor->Grid().BuildEntityModel();
    // Hidden entities leave this temporary model only; the level keeps them.
    for (NumericID id : editor->HiddenEntities()) model.RemoveEntity(id);
    view->SetGridLayout(editor->Grid().Layout());
    view->PopulateGridEntityViews(model);
}

// ---- What the game does not draw, in cells ----

static Rect SquareOfCell(GridIndex cell) { return {float(cell.x) - 0.5f, float(cell.y) - 0.5f, 1, 1}; }

// The frame is the rectangle around all cells, so a scattered entity also encloses cells that are
// not its own. The list must not be empty, because front() is read first.
static void DrawFrameAround(Painter& painter, const GridIndexList& cells, Color color) {
    constexpr float line = 0.06f;
    Rect all = SquareOfCell(cells.front());
    for (GridIndex cell : cells) all = all.Union(SquareOfCell(cell));
    painter.Fill(all, color.Faded(0.25f));
    painter.Fill({all.x, all.y, all.width, line}, color);
    painter.Fill({all.x, all.Max().y - line, all.width, line}, color);
    painter.Fill({all.x, all.y, line, all.height}, color);
    painter.Fill({all.Max().x - line, all.y, line, all.height}, color);
}

void EditorBoardView::Draw(Painter& painter, const Rect&) {
    if (!editor || isPosing) return;
    // With this transform the drawing below is in cells, where cell (2,3) is the unit square
    // around that point.
    painter.transform = view->Object().ToScreen();
    for (GridIndex cell : view->Layout().GridIndices())
        painter.Fill(SquareOfCell(cell).Grown(-0.03f), {255, 255, 255, 130});
}

GridIndexList EditorBoardView::CellsUnderPointer() const {
    GridIndex cell = inputListener->GridIndexAtMousePosition();
    auto& piece = editor->PaletteSelection().Entity;
    // While a palette piece is being added, the pointer stands for the lower left cell of its
    // whole shape; otherwise it stands for one cell.
    return piece && editor->Mode() == LevelEditorMode::Add ? ShapeOf(*piece, cell) : GridIndexList{cell};
}

void EditorBoardView::EndDraw(Painter& painter, const Rect&) {
    constexpr Color selected = {0, 240, 255, 255}, pointedAt = {255, 255, 255, 170};
    // CellsUnderPointer reads the listener without a test, so this check has to come first.
    if (!inputListener || isPosing) return;
    painter.transform = view->Object().ToScreen();
    // Find's result is used directly, so the selection may hold only ids that exist on the current
    // board.
    for (NumericID id : editor->Selection()) DrawFrameAround(painter, editor->Grid().Find(id)->GridIndices, selected);
    if (auto cells = CellsUnderPointer(); editor->Grid().Holds(cells)) DrawFrameAround(painter, cells, pointedAt);
}

// ---- The picture of a level ----

std::shared_ptr<Texture> EditorBoardView::TakePicture() {
    Engine& engine = Engine::Current();
    // Pending changes are shown first, or the picture would have the board as it was before them.
    DisplayGridData();
    // While the flag is set, Draw and EndDraw return at once, which keeps cells and frames out of
    // the screenshot.
    isPosing = true;
    std::shared_ptr<Texture> screen = engine.Screenshot();
    isPosing = false;
    if (!screen) return nullptr;

    constexpr float rim = 30;
    Rect canvas = engine.Root().LocalRect(), part = Object().Bounds().Grown(rim).Intersection(canvas);
    float scale = float(screen->width) / canvas.width;
    // The canvas counts y upwards and the pixels count rows downwards, so the top row comes from
    // the upper edges. With a canvas top of 1000, a part that ends at 900 and a scale of 0.5, it
    // is row 50.
    int left = int((part.x - canvas.x) * scale), top = int((canvas.Max().y - part.Max().y) * scale);
    auto picture = std::make_shared<Texture>();
    // The limits keep the copy below from reading past the right and lower edges of the
    // screenshot.
    picture->width = std::min(int(part.width * scale), screen->width - left);
    picture->height = std::min(int(part.height * scale), screen->height - top);
    for (int y = top; y < top + picture->height; ++y)
        std::copy_n(screen->pixels.begin() + y * screen->width + left, picture->width,
                    std::back_inserter(picture->pixels));
    return picture;
}
