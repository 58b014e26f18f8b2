/*
 * Shows a level's difficulty in two ways: a screen by the names of its pictures, a popup by its
 * own table and decorations.
 */
#include "DifficultyTheme.h"

#include "engine/Engine.h"
#include "engine/Widgets.h"

void ApplyDifficultyTheme(SceneObject& screen, LevelSelectionUI difficulty) {
    // Default touches nothing, and does not turn changed names back.
    if (difficulty == LevelSelectionUI::Default) return;
    for (auto& image : screen.GetAll<Image>(true))
        if (Engine::Current().pictures.TryFind(image->picture + "-hard")) image->picture += "-hard";
}

void IDifficultyThemablePopup::DescribeTheme(Fields& fields) {
    fields("Background", Background).Required();
    fields("AssetFilename", AssetFilename);
    fields("DecorationReference", DecorationReference);
}

void ApplyDifficultyTheme(IDifficultyThemablePopup& popup, LevelSelectionUI difficulty) {
    for (std::size_t i = 0; i < popup.DecorationReference.size(); ++i)
        popup.DecorationReference[i]->SetActive(LevelSelectionUI(i) == difficulty);
    // A difficulty that is not in the table keeps the background it has.
    if (auto found = popup.AssetFilename.find(difficulty); found != popup.AssetFilename.end())
        popup.Background->picture = found->second;
}
