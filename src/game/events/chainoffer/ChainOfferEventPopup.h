#pragma once
#include "ChainOfferView.h"
#include "game/events/popups/EventPopup.h"

class ChainOfferEvent;

// Shows the next three offers of a chain, of which only the first is open.  After the event's end it is the last chance
// to take the others.
class ChainOfferEventPopup : public EventPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ChainOfferEventPopups/ChainOfferEventPopup";
    void Describe(Fields& fields) override;

private:
    GMCEventType SampleType() const override { return GMCEventType::ChainOfferEvent; }
    void OnSetup() override;
    bool IsOver() const override { return !event || (event->IsEventEnded() && !isLastChance); }
    void AddOffer(int position);
    void OnOfferTaken();
    void OnShrinkStarted();
    void UnlockTopOffer();
    void OnLastChanceSeen();
    ChainOfferEvent& Chain() const;

    std::map<std::string, Template<ChainOfferView>> chainOfferViews;  // by the type of the offer
    Ref<SceneObject> chainOfferRoot;
    Ref<Label> description;
    std::vector<Ref<ChainOfferView>> shown;  // the top one first
    bool isLastChance = false;
};
