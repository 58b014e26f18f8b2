/*
 * Declares a popup whose buttons and dismissal all end in one shared decision about prize, which
 * ShowPrize has to fill first.
 */
#pragma once
#include "BingoEvent.h"
#include "engine/Animator.h"
#include "game/events/popups/EventPopup.h"
#include "game/framework/widgets/RewardView.h"

// Shows the prize of a pattern, which is the player's already.  A piece for the kitchen can be placed at once.
class BingoEventRewardPopup : public PopupOf<BingoEvent> {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/BingoEventRewardPopup";
    void ShowPrize(int patternId);
    void InitWithSpoofData() override;
    void Destroyed() override;
    void Describe(Fields& fields) override;

private:
    void Report() override {}
    Routine AttractToButton();
    void OnPressedClaim();
    void ClaimKitchenCustomizationOption(bool equip);
    // Dismissal is a decision too: a plain item is claimed as if by its button, and a kitchen
    // piece is kept without being placed.
    void OnDismissed() { prize.KitchenItemId.empty() ? OnPressedClaim() : ClaimKitchenCustomizationOption(false); }

    BingoRewardInformation prize;
    // Goes from false to true once and is never set back.
    bool decisionMade = false;
    Ref<RewardView> normalItem;
    Ref<SceneObject> claimButtonContainer, exclusiveItemContainer, equipCustomizationOptionButtonContainer;
    Ref<Image> ExclusiveItemImage, categoryImage, popupBackground;
    Ref<Label> rewardName;
    Ref<class Animator> claimRewardButtonAnimator, equipNowButtonAnimator;
    float intervalBetweenButtonAttractAnimations = 4;
};
