#include "BingoPatternView.h"

void BingoPatternView::Setup(const BingoEvent& event, int patternId) {
    const BingoRewardInformation& prize = event.PrizeOf(patternId);
    const bool isBackup = &prize == &event.GetBingoConfigurationForPatternId(patternId)->BackupPrize;
    const bool isCompleted = event.IsPatternCompleted(patternId);
    card->picture = isCompleted ? "card-done" : prize.IsRewardExclusive ? "card-gold" : "card-blue";
    completedMark->SetActive(isCompleted);
    exclusiveRibbon->SetActive(prize.IsRewardExclusive && !isCompleted);
    patternImage->picture = event.Picture(fmt::format("RewardPattern{}Rel", patternId));
    exclusiveImage->Object().SetActive(!prize.KitchenItemId.empty());
    reward->Object().SetActive(prize.KitchenItemId.empty());
    if (prize.KitchenItemId.empty())
        reward->Show(prize.ItemID, prize.Quantity);
    else
        exclusiveImage->picture = event.Picture(fmt::format("ExclusiveRewardImage{}Rel", patternId));
    tooltipBackgroundImage->picture =
        event.Picture(prize.IsRewardExclusive ? "PatternViewExclusiveTooltipImageRel" : "PatternViewTooltipImageRel");
    patternNameTooltipLabel->text = event.Text(fmt::format("Pattern{}NameRel", patternId));
    rewardNameTooltipLabel->text =
        event.Text(fmt::format("{}{}Rel", isBackup ? "BackupPrize" : "PrizeName", patternId));
}

void BingoPatternView::UnlockItem() {
    exclusiveRibbon->SetActive(false);
    completedMark->SetActive(true);
    animator->Play("Unlock");
}

void BingoPatternView::Describe(Fields& fields) {
    fields("card", card).Required();
    fields("patternImage", patternImage).Required();
    fields("exclusiveImage", exclusiveImage).Required();
    fields("tooltipBackgroundImage", tooltipBackgroundImage).Required();
    fields("reward", reward).Required();
    fields("exclusiveRibbon", exclusiveRibbon).Required();
    fields("completedMark", completedMark).Required();
    fields("patternNameTooltipLabel", patternNameTooltipLabel).Required();
    fields("rewardNameTooltipLabel", rewardNameTooltipLabel).Required();
    fields("animator", animator).Required();
    fields.Operation("OnButtonPressed", &BingoPatternView::OnButtonPressed).Required();
}
