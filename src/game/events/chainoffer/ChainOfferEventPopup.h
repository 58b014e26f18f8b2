#pragma once
#include "ChainOfferEvent.h"
#include "ChainOfferView.h"
#include "game/events/popups/EventPopup.h"

// Shows the next three offers of a chain, of which only the first is open.  After the event's end it is the last chance
// to take the others.
class ChainOfferEventPopup : public PopupOf<ChainOfferEvent> {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ChainOfferEventPopups/ChainOfferEventPopup";
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void OnSetup() override;
    bool IsOver() const override { return !event || (event->IsEventEnded() && !isLastChance); }
    void ShowOffers();
    void AddOffer(int position);
    void OnOfferTaken();
    void OnShrinkStarted();
    void UnlockTopOffer();
    void OnLastChanceSeen();

    std::map<std::string, Template<ChainOfferView>> chainOfferViews;  // by the type of the offer
    Ref<SceneObject> chainOfferRoot;
    Ref<Label> description;
    std::vector<Ref<ChainOfferView>> shown;  // the top one first
    int taken = 0;                           // of the chain, when they were last shown
    bool isLastChance = false;
};
