#pragma once
#include "game/events/popups/EventPopup.h"

// Says when the double reward begins, and closes when it does.
class DoubleCollectableEventAnnouncingPopup : public EventPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/DoubleCollectableEventAnnouncingPopup";

private:
    GMCEventType SampleType() const override { return GMCEventType::DoubleRewardEvent; }
    void OnSetup() override;
    bool IsOver() const override { return !event || event->Category() > EventStateCategory::Announcement; }
};

// Says that the double reward is on, and leads into the next level.
class DoubleCollectableEventMainPopup : public EventPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/DoubleCollectableEventMainPopup";
    void Describe(Fields& fields) override;

private:
    GMCEventType SampleType() const override { return GMCEventType::DoubleRewardEvent; }
    void OnPlayButtonPressed();
};
