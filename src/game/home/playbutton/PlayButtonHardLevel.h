#pragma once
#include "engine/Animator.h"
#include "game/match/LevelData.h"

// The frame that the play button wears before a hard level.
class PlayButtonHardLevel : public Component {
public:
    void ShowDifficultyLevelFrame(LevelSelectionUI difficulty);  // for Default: no frame

    // Its animator changes from the one frame to the other by these.
    void SetIntegers(LevelSelectionUI previous, LevelSelectionUI current);
    void ResetIntegers();
};

// -1 in both: no change is under way.
void SetDifficultyParameters(Animator& animator, int last, int next);
