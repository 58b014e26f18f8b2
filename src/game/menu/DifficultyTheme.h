#pragma once
#include "game/match/LevelData.h"

class Image;
class SceneObject;

// The parts of a popup that change when its level is hard.
struct IDifficultyThemablePopup {
    Ref<Image> Background;
    std::map<LevelSelectionUI, std::string> AssetFilename = {{LevelSelectionUI::Hard, "panel-hard"},
                                                             {LevelSelectionUI::VeryHard, "panel-hard"}};
    std::vector<Ref<SceneObject>> DecorationReference;  // one for each difficulty, in their order
    void DescribeTheme(Fields& fields);
};
void ApplyDifficultyTheme(IDifficultyThemablePopup& popup, LevelSelectionUI difficulty);
