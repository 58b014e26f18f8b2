/*
 * Fills the main popup of a reward track from the state the player has been shown, which can lag
 * behind the count collected. OnSetup sets the bar, the texts and one row per tier, and leaves the
 * popup in live mode; a caller that wants another mode calls SetMode afterwards. Scrolling to the
 * present tier waits until the intro has finished.
 */
#include "RewardTrackEventPopup.h"

#include "RewardTrackProgressBar.h"
#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/events/popups/EventPicture.h"
#include "game/framework/layout/UIUtils.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/widgets/ListView.h"
#include "game/framework/widgets/RewardView.h"
#include "game/framework/widgets/TierView.h"

void RewardTrackEventPopup::OnSetup() {
    context = "MainPopup/" + context;
    // The bar and the objective text use this one fill, so they can't disagree about the tier.
    const TierFill fill = event->ShownFill();
    progressBar->Show(event->Tiers(), fill);
    objectiveDescription->text = LocalisationUtils::GetLocalisedTextWithSingleParamFromKey(
        event->Text("ObjectiveDescriptionLabelRel"), fill.objective);
    grandPrizeValue->text = LocalisationUtils::GetLocalisedDouble(event->GrandPrizeAmount());
    // Tiers count from 1. ScrollToPresentTier finds a row by its place, so the rows must be added
    // in this order.
    for (int tier = 1; tier <= event->Tiers().MaxTier(); ++tier) AddTier(tier);
    tiers->ShowRows();
    OnIntroFinished.Add(this, &RewardTrackEventPopup::ScrollToPresentTier);
    SetMode(MainPopupMode::LiveEvent);
}

void RewardTrackEventPopup::AddTier(int tier) {
    using enum TierView::State;
    const RewardTrackEventTierModel& model = event->Tiers().Tier(tier);
    // A tier that ends at 30 is Claimed once 30 items have been shown, and Locked at 29.
    const bool isPaid = event->CollectedAndShown() >= event->Tiers().End(tier);
    Ref<TierView> view = tierTemplate.Create(tiers->Rows());
    view->Show(tier, isPaid ? Claimed : Locked, model.CurrencyToCompleteTier);
    ShowEventPicture(*view->Object().Find("tierItem")->Get<Image>(), event->GetCollectibleSprite());
    // Credits in the AdReward currency get no payout view.
    for (const RewardCredit& credit : model.Credits)
        if (credit.currency != ItemCurrencyId::AdReward)
            payoutTemplate.Create(view->Rewards())->Show(credit.currency, credit.quantity);
    EventSkin::Dress(view->Object(), *event);
}

void RewardTrackEventPopup::ScrollToPresentTier() {
    // Children count from 0 and tiers from 1, so tier 4 is child 3.
    const SceneObject& present = *tiers->Rows().Children().at(std::size_t(event->ShownFill().tier - 1));
    const float position = UIUtils::GetNormalizedVerticalPositionInScrollRect(tiers->Scroll(), present, 0.5f);
    (void)tiers->Scroll().VerticalScrollToAsync(position, 0.5f);
}

void RewardTrackEventPopup::SetMode(MainPopupMode mode) {
    // EventStarted keeps the live content and adds the new label; EventCompleted swaps the content
    // for the won label. Each call sets all of them, so modes can follow one another.
    const bool isCompleted = mode == MainPopupMode::EventCompleted;
    liveContent->SetActive(!isCompleted);
    wonLabel->SetActive(isCompleted);
    newLabel->SetActive(mode == MainPopupMode::EventStarted);
    ShowEventPicture(*zorbelPose,
                     event->Picture(isCompleted ? "ZorbelEventCompletedImageRel" : "ZorbelMainPopupImageRel"));
}

void RewardTrackEventPopup::Describe(Fields& fields) {
    EventPopup::Describe(fields);
    fields("progressBar", progressBar).Required();
    fields("objectiveDescription", objectiveDescription).Required();
    fields("grandPrizeValue", grandPrizeValue).Required();
    fields("zorbelPose", zorbelPose).Required();
    fields("newLabel", newLabel).Required();
    fields("liveContent", liveContent).Required();
    fields("wonLabel", wonLabel).Required();
    fields("tiers", tiers).Required();
    fields("tierTemplate", tierTemplate).Required();
    fields("payoutTemplate", payoutTemplate).Required();
}
