#pragma once
#include "engine/Template.h"
#include "engine/Widgets.h"
#include "game/framework/widgets/RewardView.h"

// The tag on the popups of a hard level, with its extra coins.  A press lists all that the level brings on top.
class RewardMultiplierTagView : public Component {
public:
    static constexpr auto path = "Prefabs/UI/RewardMultiplierTag";
    struct Extra {
        std::string picture;
        int quantity = 0;
    };
    void Setup(int coins, const std::vector<Extra>& extras);  // without coins it bears no number
    void Describe(Fields& fields) override;

private:
    void OnTooltipPressed();

    Ref<Label> coinCountText;
    Ref<SceneObject> tooltip, bubble, bubbleShape, rewardContainer;
    Template<RewardView> rewardTemplate;
};
