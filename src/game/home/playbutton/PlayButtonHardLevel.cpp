/*
 * Drives the frame's animator, by playing a clip directly or by setting the difficulties between
 * which it changes.
 */
#include "PlayButtonHardLevel.h"

void SetDifficultyParameters(Animator& animator, int last, int next) {
    animator.SetInteger("LastLevelDifficulty", last);
    animator.SetInteger("NextLevelDifficulty", next);
}

void PlayButtonHardLevel::ShowDifficultyLevelFrame(LevelSelectionUI difficulty) {
    static constexpr std::array clips = {"TurnFrameOff_Default", "TurnFrameOn", "TurnFrameOn_VeryHard"};
    // The value is the index: 1 plays TurnFrameOn, and anything outside 0 to 2 throws.
    Object().Get<Animator>()->Play(clips.at(std::size_t(difficulty)));
}

void PlayButtonHardLevel::SetIntegers(LevelSelectionUI previous, LevelSelectionUI current) {
    SetDifficultyParameters(*Object().Get<Animator>(), int(previous), int(current));
}

void PlayButtonHardLevel::ResetIntegers() { SetDifficultyParameters(*Object().Get<Animator>(), -1, -1); }
