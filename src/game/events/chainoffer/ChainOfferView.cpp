/*
 * Draws one offer and plays what happens to it, while the decision to pay stays with the event. A
 * press on an open view raises OnWanted; PlayClaim waits for its popup to be in front and then
 * starts the panel's animation. The later steps, from the flight of the rewards to the shrinking
 * that the popup listens to, come in through operations registered by name in Describe. isLocked
 * picks the skin and what a press does, and the copied payouts serve all steps after Setup.
 */
#include "ChainOfferView.h"

#include "ChainOfferEvent.h"
#include "engine/Engine.h"
#include "game/economy/hampers/CollectionTargets.h"
#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/events/popups/EventPicture.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/menu/steps/StepWaits.h"
#include "game/shop/purchases/IAPManager.h"
#include "game/shop/purchases/PriceText.h"

// Three rewards still lie open; a fourth puts them all into a chest.
static constexpr std::size_t mostWithoutChest = 3;

void ChainOfferView::Setup(ChainOfferEvent& chain, int position) {
    event = &chain;
    // Only the offer at the event's progress is open; later positions start locked and wait for
    // Unlock.
    isLocked = position != event->GetEventProgress();
    const ChainOfferData& offer = event->Offers()[position];
    const bool isSold = offer.OfferType == ChainOfferEventOfferType::eIAP;
    WearSkin();
    // A copy, so that the claim can still show and fly these rewards when the event has moved on
    // to the next offer.
    payouts = offer.Rewards;
    ShowRewards(isSold ? "rewardChestPremiumRel" : "rewardChestStandardRel");
    buttonText->text = PriceOf(offer);
    tip->text = event->Text("chainTipLabelRel");
    ShowEventPicture(*arrow, event->Picture("progressArrowRel"));
    arrow->Object().SetActive(isLocked);
    padlockAnimator->Object().SetActive(isLocked);
    if (!isLocked) panelAnimator->Play("GlowStart");
}

// Runs in Setup and again from OnPanelSwap. Unlock only clears isLocked, and the pictures of an
// open offer appear when the swap calls this.
void ChainOfferView::WearSkin() {
    ShowEventPicture(*background, event->Picture(isLocked ? "panelMiddleRel" : "panelTopRel"));
    ShowEventPicture(*inset, event->Picture(isLocked ? "panelBannerMiddleRel" : "panelBannerTopRel"));
    ShowEventPicture(*highlight, event->Picture("panelHighlightRel"));
    highlight->Object().SetActive(!isLocked);
}

std::string ChainOfferView::PriceOf(const ChainOfferData& offer) const {
    using enum ChainOfferEventOfferType;
    switch (offer.OfferType) {
    case eIAP: return TextShaper::Literal(PriceTextOf(offer.PurchaseId));
    case eAdWatch: return event->Text("adWatchLabelRel");
    case eCoin: return "0";
    default: return event->Text("freeLabelRel");
    }
}

void ChainOfferView::ShowRewards(const std::string& chestKey) {
    isInChest = payouts.size() > mostWithoutChest;
    if (isInChest) {  // what is in the chest stands beside it
        auto chest = rewardChestVisual.Create(*rewards);
        // Index 0 puts the chest ahead of its siblings.
        chest->Object().SetSiblingIndex(0);
        chest->Setup({.chest = event->Picture(chestKey),
                      .tooltipArrow = event->Picture("toolTipTailRel"),
                      .tooltipPanel = event->Picture("panelToolTipRel")},
                     payouts);
    }
    for (const RewardPayout& payout : payouts) rewardVisual.Create(*payoutRow)->Show(payout.name, payout.quantity);
}

void ChainOfferView::OnButtonPressed() {
    // The view remains while its claim plays, and further presses in that time do nothing.
    if (isClaimed) return;
    if (!isLocked) return OnWanted.Raise();
    notAvailableAnimator->Play("Show");
    padlockAnimator->Play("SinglePadlock_InvalidPress");
}

void ChainOfferView::Unlock() {
    // Has to be cleared before the swap of the panel, as WearSkin reads it then.
    isLocked = false;
    arrow->Object().SetActive(false);
    panelAnimator->Play("PanelWait");
    padlockAnimator->Play("SinglePadlock_LockedtoActiveQuick");
    Engine::Current().sounds.Play("ui/padlockAndChain");
}

void ChainOfferView::PlayClaim() {
    isClaimed = true;
    StartRoutine(PopInSight());
}

// The thanks for a purchase cover the popup at first.
Routine ChainOfferView::PopInSight() {
    // The wait also ends when the popup has no manager any more, as it could never become the
    // current one then.
    auto popup = Object().GetInParents<AbstractPopupController>();
    co_await Until([popup] { return !popup->manager || popup->manager->CurrentPopup() == popup; });
    Engine::Current().sounds.Play("ui/giftRewardClaim");
    panelAnimator->Play(isInChest ? "ChestPop" : "GoldPanelPop");
    if (isInChest) co_await OpenChest();
}

Routine ChainOfferView::OpenChest() {
    rewards->SetActive(false);
    std::vector<Ref<RewardView>> views;
    for (const RewardPayout& payout : payouts) {
        // The upper row takes the odd one: of 5 payouts (5 + 1) / 2 = 3 go up and 2 down, of 4
        // there are 2 in each.
        const bool isInUpperRow = views.size() < (payouts.size() + 1) / 2;
        views.push_back(rewardVisual.Create(isInUpperRow ? *upperChestCeremonyRoot : *lowerChestCeremonyRoot));
        views.back()->Show(payout.name, payout.quantity);
        // All views are made at once but stay invisible until their turn in the loop below.
        views.back()->Object().alpha = 0;
    }
    // With the default times and four payouts the views appear after 0.1, 0.19, 0.28 and 0.37
    // seconds.
    co_await Seconds(initialCeremonyDelay);
    for (const Ref<RewardView>& view : views) {
        view->Object().alpha = 1;
        view->SetState("Appear");
        co_await Seconds(ceremonyGap);
    }
}

// They are in the inventory already.
void ChainOfferView::OnPanelFadeOutEnded() {
    const std::vector<Ref<RewardView>> views = Object().GetAll<RewardView>();
    for (std::size_t i = 0; i < views.size(); ++i) {
        views[i]->SetState("Collect");
        // A chest leaves views in the row as well as in the ceremony, so there can be more views
        // than payouts. Those beyond the payouts only play their state and send nothing to a
        // counter.
        if (i >= payouts.size()) continue;
        const RewardPayout& payout = payouts[i];
        const FlightPlace counter = HomeTabCollectionTargetProvider().GetTargetForPayoutType(payout.name);
        // Coins fly as several pieces, but never more than were won: if the helper names 10 and
        // the payout is 4, then 4 fly. Anything else flies as one piece.
        FlyMeanwhile(
            {.type = payout.name,
             .start = views[i]->CollectionStart(),
             .end = counter.object,
             .startPos = views[i]->CollectionStart()->Position(),  // when it flies, its panel may be gone
             .endPos = counter.point,
             .vfxQuantity =
                 payout.name == ItemCurrencyId::Coin
                     ? std::min(CollectionManager::GetBlockCoinValueAndQuantity(payout.quantity).first, payout.quantity)
                     : 1});
    }
}

void ChainOfferView::Describe(Fields& fields) {
    fields("background", background).Required();
    fields("inset", inset).Required();
    fields("highlight", highlight).Required();
    fields("arrow", arrow).Required();
    fields("buttonText", buttonText).Required();
    fields("tip", tip).Required();
    fields("rewards", rewards).Required();
    fields("payoutRow", payoutRow).Required();
    fields("upperChestCeremonyRoot", upperChestCeremonyRoot).Required();
    fields("lowerChestCeremonyRoot", lowerChestCeremonyRoot).Required();
    // Not required, as both times have defaults in the header.
    fields("initialCeremonyDelay", initialCeremonyDelay);
    fields("ceremonyGap", ceremonyGap);
    fields("panelAnimator", panelAnimator).Required();
    fields("padlockAnimator", padlockAnimator).Required();
    fields("notAvailableAnimator", notAvailableAnimator).Required();
    fields("rewardVisual", rewardVisual).Required();
    fields("rewardChestVisual", rewardChestVisual).Required();
    // Nothing in this class calls these operations; they are reached by their names. Without the
    // two for shrinking, the popup would neither add the next offer nor unlock it.
    fields.Operation("OnButtonPressed", &ChainOfferView::OnButtonPressed).Required();
    fields.Operation("OnPanelFadeOutEnded", &ChainOfferView::OnPanelFadeOutEnded).Required();
    fields.Operation("OnShrinkStarted", &ChainOfferView::OnShrinkStarted).Required();
    fields.Operation("OnShrinkEnded", &ChainOfferView::OnShrinkEnded).Required();
    fields.Operation("OnPanelSwap", &ChainOfferView::OnPanelSwap).Required();
}
