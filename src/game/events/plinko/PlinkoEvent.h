#pragma once
#include "game/events/popups/EventPopup.h"

// An event around the game with the falling coin.  It is no row of EventTypes yet, so the calendar cannot start it.
class PlinkoEvent : public SharedEvent {
public:
    static constexpr auto TypeAndVersion = "vantrel.events.plinko.event.qj.v1", EventName = "PlinkoEvent",
                          ViewType = "plinko-view-v1";
    using SharedEvent::SharedEvent;
    GMCEventType EventType() const override { return GMCEventType(-1); }  // none that the game asks for
    EventKeys Keys() const override;
    std::vector<MedallionFace> Medallion() override;
    bool HasCompleted() const override { return false; }

private:
    std::vector<FSMState> States() override;
};

class PlinkoEventPopup : public PopupOf<PlinkoEvent> {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/PlinkoEvent/PlinkoEventPopup";
    void InitWithSpoofData() override {
        CountTo({}, "Info[Event_EndsIn]");
        OnSetup();
    }

private:
    void OnSetup() override { LoadObject("Prefabs/UI/Popups/PlinkoEvent/PlinkoGame", &Object()); }
};
