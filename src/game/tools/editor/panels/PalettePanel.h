#pragma once
#include "engine/Template.h"
#include "engine/Widgets.h"
#include "game/tools/editor/LevelEditor.h"

// All pieces that can be painted, with their pictures, folder by folder.  The chosen one is framed.
class PalettePanel : public Component {
public:
    void Show(LevelEditor& editor);
    void Describe(Fields& fields) override;

private:
    void ShowFolder(const EntityLibraryData::Folder& folder);
    void FrameChosenTile();

    Template<> folderPrefab, tilePrefab;
    Ref<LevelEditor> editor;
    std::vector<Ref<SceneObject>> tiles;  // named like their entries
};
