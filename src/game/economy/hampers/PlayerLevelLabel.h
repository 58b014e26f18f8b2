#pragma once
#include "engine/Animator.h"
#include "engine/Widgets.h"

// Shows the player level before a level-up, until its clip calls Change.
class PlayerLevelLabel : public Component {
public:
    void Setup(int newLevel);
    Routine ChangeToLevelIndex();  // ends with the clip
    void Describe(Fields& fields) override;

private:
    void Change() { label->text = std::to_string(currentLevelIndex); }

    Ref<Label> label;
    Ref<Animator> animator;
    std::string changeAnimation;
    int currentLevelIndex = 0;
};
