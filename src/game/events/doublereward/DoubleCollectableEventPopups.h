#pragma once
#include "game/events/popups/EventPopup.h"

// Says when the double reward begins, and closes when it does.
class DoubleCollectableEventAnnouncingPopup : public EventPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/DoubleCollectableEventAnnouncingPopup";
    void Update(float seconds) override;

private:
    GMCEventType SampleType() const override { return GMCEventType::DoubleRewardEvent; }
    void OnSetup() override;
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
