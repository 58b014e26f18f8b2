// EntitySheet OUT.png [WORD]
// Draws every entity in each of its states, or those whose names hold the word.
#include "engine/Engine.h"
#include "engine/Widgets.h"
#include "engine/Window.h"
#include "game/board/content/BoardContent.h"
#include "game/playback/BoardPlayback.h"
#include "game/playback/templates/EntityStates.h"

#include <SDL.h>

int main(int count, char** words) {
    if (count < 2) return fmt::print(stderr, "EntitySheet OUT.png [WORD]\n"), 1;
    std::string word = count > 2 ? words[2] : "";
    // The 0 leaves a driver that is already set in the environment as it is. This has to come
    // before the window is opened.
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
    // The paths are relative, so the program has to be started in the folder that holds data and
    // build.
    Engine engine({.data = "data", .art = "build/play/art"});
    auto readFile = [&](const std::string& name) { return engine.resources.ReadText(name, ".json"); };
    PlaybackContent content(readFile);
    BoardContent board(readFile);

    // Side by side in rows, with room for the name below.
    std::vector<EntityState> states = AllEntityStates(board.library, *content.views);
    // Without a word nothing is removed, since each name contains the empty text.
    std::erase_if(states, [&](auto& state) { return !state.name.contains(word); });
    // The more states there are, the smaller the cells: more than 100 get 70 pixels and 27 cells
    // across, 41 to 100 get 90 pixels and 21 cells, fewer get 120 pixels and 16 cells.
    const int cell = states.size() > 100 ? 70 : states.size() > 40 ? 90 : 120, across = 1920 / cell;  // pixels, cells
    GridLayout layout(across, 100);
    GridEntityModel model(layout);
    std::uint32_t id = 0;
    // Takes the entity as a copy, because its cells are moved to their place on the sheet. Every
    // entity gets the next free id.
    auto add = [&](GridEntityData entity, CoordinateOffset offset) {
        for (GridIndex& place : entity.GridIndices) place = place + offset;
        model.SetProperties(model.AddEntity({{id++}, entity.TemplateID, entity.GridIndices}), entity.Properties);
    };
    struct Caption {
        GridIndex place;
        const EntityState* state;
    };
    std::vector<Caption> captions;
    // The sheet is filled from the top down. y is the top row of the current line, and lowest the
    // bottom row that any entity has reached so far.
    int x = 1, y = 98, lowest = 98;
    for (const EntityState& state : states) {
        GridIndex size;
        for (GridIndex place : state.entity.GridIndices)
            size = {std::max(size.x, place.x + 1), std::max(size.y, place.y + 1)};
        // Begins a new line when the entity would touch the last column. The captions are one row
        // below the entities, so with lowest at 98 they stand in 97 and the next line begins at
        // 96.
        if (x + size.x >= across) x = 1, y = lowest - 2;
        // Entities of a line are level at the top: one that is two cells high at y = 98 gets the
        // offset 97 and fills 97 and 98.
        CoordinateOffset offset = {x, y - size.y + 1};
        lowest = std::min(lowest, offset.y);
        for (GridIndex place : state.entity.GridIndices) add({"BoardTile", {place}, {}}, offset);
        auto* definition = board.library.TryGet(state.entity.TemplateID);
        // What covers something is given green cubes below it, added before it, so that the sheet
        // shows how it looks over a token.
        bool isCover = definition->ids.Has(GridEntityRuleID::Covering) || state.entity.TemplateID == "Shelf";
        for (GridIndex place : state.entity.GridIndices)
            if (isCover) add({"Token", {place}, {{Property::MatchCategory, "Green"}}}, offset);
        add(state.entity, offset);
        captions.push_back({{x, offset.y - 1}, &state});
        x += size.x + 1;
    }

    // Counts from row 99, an empty margin, down to two rows below the lowest entity, which leaves
    // room for captions of several lines.
    int rows = 102 - lowest;
    // The room is 1920 units high whatever the picture's height is, and scale is the number of
    // units to a pixel. Twelve rows of 120 pixels give a height of 1440, a scale of 4/3 and cells
    // of 160 units, and 12 * 160 is 1920 again.
    float height = float(rows * cell), scale = 1920 / height;
    engine.SetScreen({1920, height});
    SceneObject& room = SceneObject::Create("room");
    room.width = 1920 * scale, room.height = 1920;
    GridView& view = GridView::Create(room, content.views, {across, rows});
    view.SetGridLayout(layout);
    view.PopulateGridEntityViews(model);
    view.Object().scale = float(cell) * scale;  // only the rows that are used are shown
    view.Object().x = float(cell) * scale * float(1 - across) / 2;
    // The upper edge of row 99, at 99.5, comes to the upper edge of the room, which is half the
    // rows above its middle.
    view.Object().y = float(cell) * scale * (float(rows) / 2 - 99.5f);
    for (auto& [place, state] : captions) {
        auto& label = SceneObject::Create("caption", &room).Add<Label>();
        label.text = state->name + "\n" + Replaced(state->state, " ", "\n");
        label.hasMarks = false;
        label.size = 0.12f * float(cell) * scale;
        label.color = Color{255, 255, 255, 255};
        label.Object().width = 2 * float(cell) * scale;
        // The caption belongs to the room and not to the scaled board, so its cell is taken to the
        // screen and from there back into the room.
        Vec2 middle = room.ToScreen().Inverse() * (view.Object().ToScreen() * GridView::PositionOf(place));
        label.Object().x = middle.x, label.Object().y = middle.y + float(cell) * scale * 0.05f;
    }
    for (int i = 0; i < 20; ++i) engine.Step();
    auto window = Window::Open("entities", 1920, int(height));
    Painter painter;
    engine.Draw(painter);
    auto picture = window->Photograph(painter);
    // Missing pictures and views are listed for the reader but do not change the exit code, which
    // depends on saving alone.
    for (auto& missing : engine.pictures.Missing()) fmt::print("there is no picture {}\n", missing);
    for (auto& missing : EntitiesWithoutView(board.library, *content.views)) fmt::print("{} has no view\n", missing);
    return !SavePicture(*picture, words[1]);
}
