/*
 * Builds a tile for each paintable piece of the library, grouped by folder, and passes a click on
 * to the editor as the new brush. The editor's delegate then calls back to move the frame, so a
 * selection made elsewhere can be framed too.
 */
#include "PalettePanel.h"

#include "PiecePicture.h"

void PalettePanel::Show(LevelEditor& shown) {
    editor = &shown;
    ShowFolder(editor->content.library.EntityData);
    editor->OnForceSelectedEntityChangeDelegate.Add(this, &PalettePanel::FrameChosenTile);
}

void PalettePanel::ShowFolder(const EntityLibraryData::Folder& folder) {
    // A folder without pieces gets no group, but its child folders are still shown.
    Ref<SceneObject> group = folder.entries.empty() ? nullptr : folderPrefab.Create(Object());
    if (group) group->GetInChildren<Label>()->text = folder.name;
    for (const EntityLibraryData::Entity& entry : folder.entries) {
        Ref<SceneObject> tile = tiles.emplace_back(tilePrefab.Create(*group->Find("tiles")));
        tile->name = entry.name;
        tile->Find("caption")->Get<Label>()->text = entry.name;
        ShowPiecePicture(*tile->Find("room"), entry.ToEntityData(), editor->content);
        // The entry is captured by reference, so the library must stay unchanged while the tiles
        // exist.
        tile->Get<Button>()->click.Add(
            this, [this, &entry] { editor->UpdatePaletteSelection(entry.ToEntityData(), entry.name); });
    }
    for (const EntityLibraryData::Folder& child : folder.children) ShowFolder(child);
}

void PalettePanel::FrameChosenTile() {
    for (auto& tile : tiles) tile->Find("frame")->SetActive(tile->name == editor->PaletteSelection().EntityName);
}

void PalettePanel::Describe(Fields& fields) {
    fields("folderPrefab", folderPrefab).Required();
    fields("tilePrefab", tilePrefab).Required();
}
