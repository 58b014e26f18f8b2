#pragma once
#include "engine/Animator.h"
#include "game/match/LevelData.h"

// The frame that the play button wears before a hard level.
class PlayButtonHardLevel : public Component {
public:
    void ShowDifficultyLevelFrame(LevelSelectionUI difficulty);  // for Default: no frame

    // The parameters that make its animator change from the previous frame to the current one.
    void SetIntegers(LevelSelectionUI previous, LevelSelectionUI current);
    void ResetIntegers();
};

// -1 in both: no change is under way.
void SetDifficultyParameters(Animator& animator, int last, int next);
