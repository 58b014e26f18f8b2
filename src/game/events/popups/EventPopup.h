#pragma once
#include "engine/Widgets.h"
#include "game/events/SharedEvent.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/time/TimerLabel.h"

// Gives the picture or label on the same object what came with the event, by the key of it:
//   <Label name="title" EventSkin.key="eventTitleLabelRel"/>
class EventSkin : public Component {
public:
    void Wear(const SharedEvent& event);
    void Describe(Fields& fields) override { fields("key", key).Required(); }

private:
    std::string key;
};

// Base of an event's popups.  Its screen is drawn in berry, and takes on the event's colour, pictures and words.  It
// counts down to the event's end, reports how it was closed, and never outlives the event.
class EventPopup : public AbstractPopupController {
public:
    void Setup(Ref<SharedEvent> shown, const std::string& openedFrom);
    void InitWithSpoofData() override;  // with an event of the calendar, if none runs
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

protected:
    virtual GMCEventType SampleType() const = 0;
    virtual void OnSetup() {}
    virtual bool IsOver() const { return !event; }  // it then closes by itself
    void CountTo(DateTime end, const std::string& text, const std::string& endedText = "Info[Event_Ended]");

    Ref<SharedEvent> event;
    std::string context, outcome = "PopupClosed";
    Ref<Label> title;

private:
    void WearColour();
    void Report();
    Ref<AnimatedTimerLabel> countdown;
    std::string titleKey;  // of the event
};
