/*
 * Shows one level less than the new one: Setup(5) writes 4, and the clip started by
 * ChangeToLevelIndex makes it 5 through the Change operation.
 */
#include "PlayerLevelLabel.h"

void PlayerLevelLabel::Setup(int newLevel) {
    currentLevelIndex = newLevel;
    label->text = std::to_string(newLevel - 1);
}

Routine PlayerLevelLabel::ChangeToLevelIndex() {
    animator->Play(changeAnimation);
    while (animator->IsPlaying(changeAnimation)) co_await NextFrame();
}

void PlayerLevelLabel::Describe(Fields& fields) {
    fields("label", label).Required();
    fields("animator", animator).Required();
    fields("changeAnimation", changeAnimation);
    fields.Operation("Change", &PlayerLevelLabel::Change);
}
