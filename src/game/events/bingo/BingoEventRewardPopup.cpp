/*
 * Presents the prize won with a bingo pattern in one of two layouts, a plain item to claim or a
 * kitchen piece to equip, chosen by whether KitchenItemId is empty. ShowPrize fills prize, and the
 * later steps read it. Both ways of deciding pass through decisionMade, so that one press counts;
 * Destroyed looks at the same flag to see whether the payouts still have to be released.
 */
#include "BingoEventRewardPopup.h"

#include "game/economy/hampers/CollectionTargets.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/events/popups/EventPicture.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/customization/KitchenCustomizationUtils.h"
#include "game/kitchen/sets/KitchenPicture.h"

// Needs a live event. Call it once for a popup, since each call starts the button routine and adds
// a sound handler.
void BingoEventRewardPopup::ShowPrize(int patternId) {
    prize = event->PrizeOf(patternId);
    const bool isForKitchen = !prize.KitchenItemId.empty();
    if (title->text.empty()) title->text = event->Text("BingoEventTitleRel");
    normalItem->Object().SetActive(!isForKitchen);
    claimButtonContainer->SetActive(!isForKitchen);
    exclusiveItemContainer->SetActive(isForKitchen);
    equipCustomizationOptionButtonContainer->SetActive(isForKitchen);
    ShowEventPicture(*popupBackground, event->Picture(isForKitchen ? "RewardPopupExclusiveBackgroundImageRel"
                                                                   : "RewardPopupBackgroundImageRel"));
    if (isForKitchen) {
        rewardName->text = event->Text(fmt::format("PrizeName{}Rel", patternId));
        ExclusiveItemImage->picture = event->Picture(fmt::format("ExclusiveRewardImage{}Rel", patternId));
        // Without a picture in the event's own art, the KitchenPicture on the same object draws
        // the piece from its id.
        if (ExclusiveItemImage->picture.empty())
            ExclusiveItemImage->Object().Get<KitchenPicture>()->ShowLook(prize.KitchenItemId);
        // An id without option data leaves the category icon as it was.
        if (auto* look = KitchenCustomizationController::Find()->GetOptionData(prize.KitchenItemId))
            categoryImage->picture = KitchenCustomizationUtils::GetCategoryIconForCategory(look->CustomizationCategory);
    } else {
        normalItem->Show(prize.ItemID, prize.Quantity);
    }
    StartRoutine(AttractToButton());
    OnIntroStarted.Add(this, [this] { PlaySoundEffect("ui/bingo_rewardItem_entrance"); });
}

void BingoEventRewardPopup::InitWithSpoofData() {
    PopupOf::InitWithSpoofData();
    // The number of patterns serves as the id, so with 5 patterns the sample shows the prize of
    // pattern 5.
    if (event) ShowPrize(int(event->GetAllPatterns().size()));
}

Routine BingoEventRewardPopup::AttractToButton() {
    while (true) {
        // The wait comes first, so the button stays still for one whole interval after ShowPrize.
        co_await Seconds(intervalBetweenButtonAttractAnimations);
        (prize.KitchenItemId.empty() ? claimRewardButtonAnimator : equipNowButtonAnimator)->Play("ButtonAttract");
    }
}

void BingoEventRewardPopup::OnPressedClaim() {
    // IsClosing is asked first, so a press during closing leaves decisionMade as it was and
    // Destroyed can still release the payouts.
    if (IsClosing() || std::exchange(decisionMade, true)) return;
    std::vector<PayoutFlight> flights;
    for (const RewardPayout& payout : prize.Payouts())
        flights.push_back({.payout = payout,
                           .start = {.object = normalItem->CollectionStart()},
                           .end = HomeTabCollectionTargetProvider().GetTargetForPayoutType(payout.name)});
    RewardServices::Current().payouts->Fly(flights, [self = Ref(this)] {
        // The popup may be gone when the flights end, hence the Ref. The next bingo popup is
        // launched before this one closes.
        if (!self) return;
        if (self->event) self->event->LaunchAppropriateBingoPopupAfterReward();
        self->OnCloseButtonPressed();
    });
}

void BingoEventRewardPopup::ClaimKitchenCustomizationOption(bool equip) {
    if (!event || IsClosing() || std::exchange(decisionMade, true)) return;
    // Placing the piece doesn't launch the next bingo popup from here; declining does.
    if (equip)
        event->PlaceInKitchen(prize.KitchenItemId);
    else
        event->LaunchAppropriateBingoPopupAfterReward();
    OnCloseButtonPressed();
}

void BingoEventRewardPopup::Destroyed() {
    if (!decisionMade) RewardServices::Current().payouts->ReleasePayouts(prize.Payouts());
}

void BingoEventRewardPopup::Describe(Fields& fields) {
    EventPopup::Describe(fields);
    fields("normalItem", normalItem).Required();
    fields("claimButtonContainer", claimButtonContainer).Required();
    fields("exclusiveItemContainer", exclusiveItemContainer).Required();
    fields("equipCustomizationOptionButtonContainer", equipCustomizationOptionButtonContainer).Required();
    fields("ExclusiveItemImage", ExclusiveItemImage).Required();
    fields("categoryImage", categoryImage).Required();
    fields("popupBackground", popupBackground).Required();
    fields("rewardName", rewardName).Required();
    fields("claimRewardButtonAnimator", claimRewardButtonAnimator).Required();
    fields("equipNowButtonAnimator", equipNowButtonAnimator).Required();
    // Not required, since the header gives it a default of 4 seconds.
    fields("intervalBetweenButtonAttractAnimations", intervalBetweenButtonAttractAnimations);
    fields.Operation("OnDismissed", &BingoEventRewardPopup::OnDismissed).Required();
    fields.Operation("OnPressedClaim", &BingoEventRewardPopup::OnPressedClaim).Required();
    fields.Operation("ClaimKitchenCustomizationOption", &BingoEventRewardPopup::ClaimKitchenCustomizationOption)
        .Required();
}
