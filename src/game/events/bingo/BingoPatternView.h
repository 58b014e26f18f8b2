#pragma once
#include "BingoEvent.h"
#include "engine/Animator.h"
#include "engine/Widgets.h"
#include "game/framework/widgets/RewardView.h"
#include "game/kitchen/sets/KitchenPicture.h"

// A pattern and what it wins, in the list above the card.
class BingoPatternView : public Component {
public:
    void Setup(const BingoEvent& shown, int id);
    void UnlockItem();  // its pattern has just been completed
    void Describe(Fields& fields) override;

private:
    void OnButtonPressed();

    Ref<const BingoEvent> event;
    int patternId = 0;

    Ref<Image> card, patternImage, tooltipBackgroundImage;
    Ref<KitchenPicture> exclusiveImage, exclusiveTooltipImage;
    Ref<RewardView> reward, rewardItemTooltip;
    Ref<SceneObject> exclusiveRibbon, completedMark, tooltip;
    Ref<Label> patternNameTooltipLabel, rewardNameTooltipLabel;
    Ref<Animator> animator;
};
