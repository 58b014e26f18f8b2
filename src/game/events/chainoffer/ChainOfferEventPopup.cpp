/*
 * Keeps up to three offer views in line with the progress of the chain. A press on the open one
 * goes to the event's BuyOffer, and the event answers through OnOfferTaken, now or later. The
 * front view then plays its claim, whose shrinking first adds a view at the end and then removes
 * the front one and unlocks the next.
 */
#include "ChainOfferEventPopup.h"

static constexpr int mostShown = 3;

void ChainOfferEventPopup::OnSetup() {
    outcome = "Popup_Closed";
    isLastChance = event->IsEventEnded();
    description->text = event->Text(isLastChance ? "lastChanceDescriptionLabelRel" : "chainDescriptionLabelRel");
    ShowOffers();
    event->OnOfferTaken.Add(this, &ChainOfferEventPopup::OnOfferTaken);
    if (isLastChance) OnPopupClosed.Add(this, &ChainOfferEventPopup::OnLastChanceSeen);
}

// Another device may take offers, too.
void ChainOfferEventPopup::Update(float seconds) {
    PopupOf::Update(seconds);
    // OnOfferTaken sets taken itself, so only progress that came another way rebuilds the views;
    // otherwise this would cut off the running claim.
    if (!event || IsClosing() || taken == event->GetEventProgress()) return;
    ShowOffers();
    if (shown.empty()) OnCloseButtonPressed();
}

void ChainOfferEventPopup::ShowOffers() {
    for (const Ref<ChainOfferView>& view : std::exchange(shown, {})) view->Object().Destroy();
    taken = event->GetEventProgress();
    for (int i = 0; i < mostShown; ++i) AddOffer(taken + i);
}

void ChainOfferEventPopup::AddOffer(int position) {
    if (position >= event->GetEventGoal()) return;
    const std::string type = fmt::format("{}", event->Offers()[position].OfferType);
    Ref<ChainOfferView> view = chainOfferViews.at(type).Create(*chainOfferRoot);
    view->Setup(*event, position);
    view->OnWanted.Add(this, [this, position] {
        // A view stays for a while after its offer was taken, and a press on it must not buy the
        // next one.
        if (position == event->GetEventProgress()) event->BuyOffer();
    });
    view->OnShrink.Add(this, &ChainOfferEventPopup::OnShrinkStarted);
    view->OnShrunken.Add(this, &ChainOfferEventPopup::UnlockTopOffer);
    shown.push_back(view);
}

void ChainOfferEventPopup::OnOfferTaken() {
    outcome = "Tiers_Claimed";
    taken = event->GetEventProgress();
    if (!shown.empty()) shown.front()->PlayClaim();
}

void ChainOfferEventPopup::OnShrinkStarted() {
    if (event->HasClaimedAllOffers()) return OnCloseButtonPressed();
    // With offer 0 taken, progress is 1 and 1 + 3 - 1 = 3: position 3 joins 1 and 2, which are on
    // screen already.
    AddOffer(event->GetEventProgress() + mostShown - 1);
}

void ChainOfferEventPopup::UnlockTopOffer() {
    if (shown.size() < 2) return;
    shown.front()->Object().Destroy();
    shown.erase(shown.begin());
    shown.front()->Unlock();
}

void ChainOfferEventPopup::OnLastChanceSeen() {
    if (event) event->SetLastChanceSeen();
}

void ChainOfferEventPopup::Describe(Fields& fields) {
    EventPopup::Describe(fields);
    fields("chainOfferViews", chainOfferViews).Required();
    fields("chainOfferRoot", chainOfferRoot).Required();
    fields("description", description).Required();
}
