#include "ChainOfferEventPopup.h"

#include "ChainOfferEvent.h"

static constexpr int mostShown = 3;

ChainOfferEvent& ChainOfferEventPopup::Chain() const { return *event.As<ChainOfferEvent>(); }

void ChainOfferEventPopup::OnSetup() {
    isLastChance = event->IsEventEnded();
    description->text = event->Text(isLastChance ? "lastChanceDescriptionLabelRel" : "chainDescriptionLabelRel");
    for (int i = 0; i < mostShown; ++i) AddOffer(Chain().GetEventProgress() + i);
    Chain().OnOfferTaken.Add(this, &ChainOfferEventPopup::OnOfferTaken);
    if (isLastChance) OnPopupClosed.Add(this, &ChainOfferEventPopup::OnLastChanceSeen);
}

void ChainOfferEventPopup::AddOffer(int position) {
    if (position >= Chain().GetEventGoal()) return;
    const std::string type = fmt::format("{}", Chain().Offers()[position].OfferType);
    Ref<ChainOfferView> view = chainOfferViews.at(type).Create(*chainOfferRoot);
    view->Setup(Chain(), position);
    view->OnWanted.Add(this, [this] { Chain().BuyOffer(); });
    view->OnShrink.Add(this, &ChainOfferEventPopup::OnShrinkStarted);
    view->OnShrunken.Add(this, &ChainOfferEventPopup::UnlockTopOffer);
    shown.push_back(view);
}

void ChainOfferEventPopup::OnOfferTaken() {
    outcome = "Tiers_Claimed";
    if (!shown.empty()) shown.front()->PlayClaim();
}

void ChainOfferEventPopup::OnShrinkStarted() {
    if (Chain().HasClaimedAllOffers()) return OnCloseButtonPressed();
    AddOffer(Chain().GetEventProgress() + mostShown - 1);
}

void ChainOfferEventPopup::UnlockTopOffer() {
    if (shown.size() < 2) return;
    shown.front()->Object().Destroy();
    shown.erase(shown.begin());
    shown.front()->Unlock();
}

void ChainOfferEventPopup::OnLastChanceSeen() {
    if (event) Chain().SetLastChanceSeen();
}

void ChainOfferEventPopup::Describe(Fields& fields) {
    EventPopup::Describe(fields);
    fields("chainOfferViews", chainOfferViews).Required();
    fields("chainOfferRoot", chainOfferRoot).Required();
    fields("description", description).Required();
}
