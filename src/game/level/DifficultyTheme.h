#pragma once
#include "game/match/LevelData.h"

class Image;
class SceneObject;

// Shows that a level is hard: pictures that have a "-hard" version take that.
void ApplyDifficultyTheme(SceneObject& screen, LevelSelectionUI difficulty);

// The places in which a popup shows that.
struct IDifficultyThemablePopup {
    Ref<Image> Background;
    std::map<LevelSelectionUI, std::string> AssetFilename = {{LevelSelectionUI::Hard, "panel-hard"},
                                                             {LevelSelectionUI::VeryHard, "panel-hard"}};
    std::vector<Ref<SceneObject>> DecorationReference;  // one for each difficulty, in their order
    void DescribeTheme(Fields& fields);
};
void ApplyDifficultyTheme(IDifficultyThemablePopup& popup, LevelSelectionUI difficulty);
