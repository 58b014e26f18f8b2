/*
 * Works a level editor through the same touch events that a pointer would cause, and reads the
 * result back as palette names or as the text of a level file. Painting means choosing a palette
 * entry and then dragging over cells. The content is shared by all benches, while each bench has
 * an editor of its own.
 */
#pragma once
#include "engine/Resources.h"
#include "game/tools/editor/LevelEditor.h"

// An editor without a screen, with the shipped content and a new level.
struct EditorBench {
    static std::optional<std::string> ReadShipped(const std::string& name) {
        return Resources("data").ReadText(name, ".json");
    }
    static const LevelEditorContent& Content() {
        // Read on first use and kept until the program ends, so the editors can share it and
        // loading is paid for once.
        static const LevelEditorContent content(ReadShipped, std::make_shared<MatchContent>(ReadShipped));
        return content;
    }

    LevelEditor editor{Content()};

    void Choose(const std::string& name) {
        // The name must match exactly. An unknown one throws, since otherwise the next drag would
        // paint with the previous choice.
        for (auto* entry : Content().library.AllEntries())
            if (entry->name == name) return editor.UpdatePaletteSelection(entry->ToEntityData(), name);
        throw std::invalid_argument("the palette has no " + name);
    }
    // The first update stays on the starting cell and the second goes to the end. With equal cells
    // the same sequence is a click.
    void Drag(GridIndex from, GridIndex to, int button = 0, bool isShiftHeld = false) {
        editor.HandleTouchBeganEvent({button, from, isShiftHeld});
        editor.HandleTouchUpdatedEvent({button, from, isShiftHeld});
        editor.HandleTouchUpdatedEvent({button, to, isShiftHeld});
        editor.HandleTouchEndedEvent({button, to, isShiftHeld});
    }
    void Paint(const std::string& name, GridIndex from, std::optional<GridIndex> to = {}) {
        Choose(name);
        Drag(from, to.value_or(from));
    }
    void FillWithCubes() {
        int width = editor.Grid().record.width, height = editor.Grid().record.height;
        for (int y = 0; y < height; ++y) Paint("Random cube", {0, y}, GridIndex{width - 1, y});
        // The spawners go on the top row, y = height - 1, over the cubes painted there before.
        Paint("Spawner", {0, height - 1}, GridIndex{width - 1, height - 1});
    }

    // The palette's names of what is on the cell, in the order of the file.
    std::string At(GridIndex cell) const {
        // Tiles are listed before tokens. A piece that covers several cells is named on each of
        // them, and a bare cell gives an empty string.
        std::vector<std::string> names;
        RawGridData grid = editor.Grid().ToRaw();
        for (auto* list : {&grid.tiles, &grid.tokens})
            for (const GridEntityData& entity : *list)
                if (Contains(entity.GridIndices, cell)) names.push_back(Content().library.NameOf(entity));
        return fmt::format("{}", fmt::join(names, " + "));
    }
    std::string Text() const { return SerializeLevel(editor.Level().ToRaw()); }
};
