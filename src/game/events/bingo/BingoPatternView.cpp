/*
 * Draws one bingo pattern with its prize and, when pressed, a tooltip with the names. Setup has to
 * come first: it stores the event and id that OnButtonPressed reads, and a press before it does
 * nothing. The prize is asked for again at each press, not kept.
 */
#include "BingoPatternView.h"

#include "game/events/popups/EventPicture.h"

// Exactly one of the two is active afterwards, and the same rule serves both the card and the
// tooltip.
static void ShowPrize(const BingoRewardInformation& prize, RewardView& reward, KitchenPicture& exclusiveImage) {
    const bool isForKitchen = !prize.KitchenItemId.empty();
    exclusiveImage.Object().SetActive(isForKitchen);
    reward.Object().SetActive(!isForKitchen);
    if (isForKitchen)
        exclusiveImage.ShowLook(prize.KitchenItemId);
    else
        reward.Show(prize.ItemID, prize.Quantity);
}

void BingoPatternView::Setup(const BingoEvent& shown, int id) {
    event = &shown;
    patternId = id;
    const BingoRewardInformation& prize = event->PrizeOf(id);
    const bool isCompleted = event->IsPatternCompleted(id);
    // Exclusive outranks completed, so a completed exclusive pattern stays gold and only
    // completedMark tells that it is done.
    card->picture = prize.IsRewardExclusive ? "card-gold" : isCompleted ? "card-done" : "card-blue";
    completedMark->SetActive(isCompleted);
    exclusiveRibbon->SetActive(prize.IsRewardExclusive);
    ShowEventPicture(*patternImage, event->Picture(fmt::format("RewardPattern{}Rel", id)));
    ShowPrize(prize, *reward, *exclusiveImage);
}

void BingoPatternView::OnButtonPressed() {
    if (!event) return;
    const BingoRewardInformation& prize = event->PrizeOf(patternId);
    // Compares addresses, not contents, so prize has to stay a reference; a copy would never
    // match. For pattern 3 the name then comes from BackupPrize3Rel if this is true and from
    // PrizeName3Rel if not.
    const bool isBackup = &prize == &event->GetBingoConfigurationForPatternId(patternId)->BackupPrize;
    const bool isExclusive = prize.IsRewardExclusive;
    ShowEventPicture(*tooltipBackgroundImage, event->Picture(isExclusive ? "PatternViewExclusiveTooltipImageRel"
                                                                         : "PatternViewTooltipImageRel"));
    ShowPrize(prize, *rewardItemTooltip, *exclusiveTooltipImage);
    rewardNameTooltipLabel->Object().SetActive(!prize.KitchenItemId.empty());
    patternNameTooltipLabel->text = event->Text(fmt::format("Pattern{}NameRel", patternId));
    rewardNameTooltipLabel->text =
        event->Text(fmt::format("{}{}Rel", isBackup ? "BackupPrize" : "PrizeName", patternId));
    tooltip->SetActive(true);
}

void BingoPatternView::UnlockItem() {
    // Leaves the card's picture alone; only Setup chooses it.
    completedMark->SetActive(true);
    animator->Play("Unlock");
}

void BingoPatternView::Describe(Fields& fields) {
    fields("card", card).Required();
    fields("patternImage", patternImage).Required();
    fields("exclusiveImage", exclusiveImage).Required();
    fields("tooltip", tooltip).Required();
    fields("tooltipBackgroundImage", tooltipBackgroundImage).Required();
    fields("exclusiveTooltipImage", exclusiveTooltipImage).Required();
    fields("reward", reward).Required();
    fields("rewardItemTooltip", rewardItemTooltip).Required();
    fields("exclusiveRibbon", exclusiveRibbon).Required();
    fields("completedMark", completedMark).Required();
    fields("patternNameTooltipLabel", patternNameTooltipLabel).Required();
    fields("rewardNameTooltipLabel", rewardNameTooltipLabel).Required();
    fields("animator", animator).Required();
    fields.Operation("OnButtonPressed", &BingoPatternView::OnButtonPressed).Required();
}
