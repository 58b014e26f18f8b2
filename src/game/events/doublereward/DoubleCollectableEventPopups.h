#pragma once
#include "DoubleCollectableEvent.h"
#include "game/events/popups/EventPopup.h"

// Shows what counts double.
class DoubleCollectableEventPopup : public PopupOf<DoubleCollectableEvent> {
public:
    void Describe(Fields& fields) override;

protected:
    void OnSetup() override;

private:
    Ref<Image> collectible;
};

// Says when the double reward begins, and closes when it does.
class DoubleCollectableEventAnnouncingPopup : public DoubleCollectableEventPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/DoubleCollectableEventAnnouncingPopup";

private:
    const char* ContextSuffix() const override { return "/AnnouncingPopup"; }
    void OnSetup() override;
    bool IsOver() const override { return !event || event->Category() > EventStateCategory::Announcement; }
};

// Says that the double reward is on, and leads into the next level.
class DoubleCollectableEventMainPopup : public DoubleCollectableEventPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/DoubleCollectableEventMainPopup";
    void Describe(Fields& fields) override;

private:
    const char* ContextSuffix() const override { return "/MainPopup"; }
};
