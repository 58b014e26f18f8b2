/*
 * Fits a popup to the difficulty of its level by switching decorations and the background picture.
 */
#include "DifficultyTheme.h"

#include "engine/Widgets.h"

void IDifficultyThemablePopup::DescribeTheme(Fields& fields) {
    fields("Background", Background).Required();
    fields("AssetFilename", AssetFilename);
    fields("DecorationReference", DecorationReference);
}

void ApplyDifficultyTheme(IDifficultyThemablePopup& popup, LevelSelectionUI difficulty) {
    // The index is the value of the difficulty: at value 1 only the second decoration is active.
    for (std::size_t i = 0; i < popup.DecorationReference.size(); ++i)
        popup.DecorationReference[i]->SetActive(LevelSelectionUI(i) == difficulty);
    // A difficulty without an entry leaves the picture as it is.
    if (auto found = popup.AssetFilename.find(difficulty); found != popup.AssetFilename.end())
        popup.Background->picture = found->second;
}
