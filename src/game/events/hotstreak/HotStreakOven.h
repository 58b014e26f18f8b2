#pragma once
#include "engine/Animator.h"
#include "engine/Widgets.h"

// The player's face on top of the tower.
class AvatarPip : public Component {
public:
    void SetAvatarSprite(const std::string& picture) { playerAvatarImage->picture = picture; }
    void Describe(Fields& fields) override { fields("playerAvatarImage", playerAvatarImage).Required(); }

private:
    Ref<Image> playerAvatarImage;
};

// The oven in which the tower stands.  It says what a win counts in each tier, in a lit and in an unlit look.
class HotStreakOven : public Component {
public:
    void SetupMultiplierTexts(const std::vector<int>& multipliers) {
        for (const auto* texts : {&activeTexts, &inactiveTexts})
            for (std::size_t i = 0; i < std::min(texts->size(), multipliers.size()); ++i)
                (*texts)[i]->text = fmt::format("x{}", multipliers[i]);
    }
    void Describe(Fields& fields) override {
        fields("activeTexts", activeTexts).Required();
        fields("inactiveTexts", inactiveTexts).Required();
    }

private:
    std::vector<Ref<Label>> activeTexts, inactiveTexts;
};
