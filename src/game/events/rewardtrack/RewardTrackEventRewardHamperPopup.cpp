/*
 * Presents credits that have already been paid in a hamper, adds an advert's extra when one is
 * available, and reports what was received once the player has collected it. Setup has to come
 * first, because it stores the event on which the report in OnCollected depends.
 */
#include "RewardTrackEventRewardHamperPopup.h"

#include "game/events/popups/EventPopup.h"
#include "game/events/rewards/EventRewards.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/menu/AdPlacements.h"
#include "game/menu/MenuServices.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

RewardTrackEventRewardHamperPopup::RewardTrackEventRewardHamperPopup()
    : RewardHamperPopup({.type = RewardType::eRewardTrackEvent, .adPlacement = AdPlacements::RewardTrackEvent}) {}

void RewardTrackEventRewardHamperPopup::Setup(Ref<RewardTrackEvent> shown, const std::vector<RewardCredit>& paid) {
    event = shown;
    EventSkin::Dress(Object(), *event);
    title->text = event->Text("RewardLabelRel");
    std::optional<Reward> ad;
    // Without an available advert this stays empty, and the hamper offers the base alone.
    if (MenuServices::Current().IsAdAvailable(kind.adPlacement))
        ad = {.items = AdPayoutsOf(
                  paid, Project().GlobalRemoteSettingsProvider->GetDataModelCopy<GMEventAdRewardSettingsModel>()),
              .type = kind.type};
    // isBasePaid marks the base as paid before. The advert's receipt is made of the event's id and
    // its collected count, so hampers shown at 20 and at 35 items have different receipts.
    Present(Offered{.base = {.items = PayoutsOf(paid), .type = kind.type},
                    .ad = std::move(ad),
                    .receipts = {.ad = fmt::format("{}/{}/ad", event->Id(), event->Collected())},
                    .isBasePaid = true});
}

void RewardTrackEventRewardHamperPopup::OnCollected() {
    if (!event) return;
    EventRewardClaimedSignal claimed{.EventIdentifier = event->AnalyticName(),
                                     .RewardedADWatched = hamper->ExtraRewardsUnlocked()};
    for (const RewardPayout& payout : PayoutsReceived()) claimed.AddPayout(payout.name, payout.quantity);
    Fire(claimed);
}

void RewardTrackEventRewardHamperPopup::InitWithSpoofData() {
    kind.adPlacement.clear();  // what an ad adds would be paid
    // Without a sample event nothing is set up, and OnCollected then returns at once.
    if (Ref<RewardTrackEvent> sample = SampleOf<RewardTrackEvent>())
        Setup(sample, sample->Tiers().Tier(sample->Tiers().MaxTier()).Credits);
}

void RewardTrackEventRewardHamperPopup::Describe(Fields& fields) {
    RewardHamperPopup::Describe(fields);
    fields("titleLabel", title).Required();
}
