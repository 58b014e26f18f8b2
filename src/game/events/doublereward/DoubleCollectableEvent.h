#pragma once
#include "game/events/SharedEvent.h"

// For a while, another event's items count double.  It goes as its target goes: announced, then live, and asleep while
// the target does not run.
class DoubleCollectableEvent : public SharedEvent {
public:
    static constexpr auto TypeAndVersion = "vantrel.events.double-reward.event.qj.v1.2",
                          EventName = "DoubleRewardEvent", ViewType = "double-reward-event-view-v1";
    using SharedEvent::SharedEvent;

    GMCEventType EventType() const override { return GMCEventType::DoubleRewardEvent; }
    EventKeys Keys() const override;
    std::vector<MedallionFace> Medallion() override;
    bool IsVisible() const override {  // its end is told even if its target has ended with it
        return IsEventStarted() && (IsInState(EventStates::Ending) || ActiveTarget());
    }
    void AddUserProperties(Json& properties) const override;
    bool IsActive() const override { return IsVisible() && !IsInAnnouncingState(); }

    GMCEventType GetTargetEvent() const;
    Ref<SharedEvent> ActiveTarget() const;  // null: none of that type runs
    float GetRewardCoefficient() const;
    int GetMultipliedRewardValue(int value) const;  // rounded up
    DateTime GetAnnouncementTimeEnd() const;

private:
    std::vector<FSMState> States() override;
    bool HasCompleted() const override { return false; }
    bool IsInAnnouncingState() const { return IsEventStarted() && Now() < GetAnnouncementTimeEnd(); }
    bool IsIneligible() const { return !IsVisible(); }
    bool IsAllNewsRead() const { return !Inbox.HasPendingNotifications(); }

    bool TakeEndNews();
    void OpenEndPopup();
};

// The double reward that runs for events of that type, or without a type for any.  Of several only the first one
// counts.
Ref<DoubleCollectableEvent> DoubleRewardFor(const EventService& service, std::optional<GMCEventType> target);
int MultiplyEventCurrencyIfNeeded(const EventService& service, std::optional<GMCEventType> target, int value);
