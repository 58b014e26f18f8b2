#pragma once
#include "engine/Widgets.h"
#include "game/events/SharedEvent.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/time/TimerLabel.h"

// An event for the testers' view of a screen: one that runs, or else one of the calendar.
template<class T> Ref<T> SampleOf() {
    EventService& service = *Project().EventService;
    if (!service.GetEarliestEventByType<T>()) service.takeUpSamples();
    return service.GetEarliestEventByType<T>();
}

// Gives the picture or label on the same object what came with the event, by the key of it.  A picture that the event
// lacks stays the general one:
//   <Label name="title" EventSkin.key="eventTitleLabelRel"/>
class EventSkin : public Component {
public:
    void Wear(const SharedEvent& event);
    void Update(float) override;  // the texts of a stored event may be in the language of the last run
    // All that lies below that object.  What is drawn in berry takes on the event's colour.
    static void Dress(SceneObject& root, const SharedEvent& event);
    void Describe(Fields& fields) override { fields("key", key).Required(); }

private:
    void ShowText();
    std::string key, text;
    Ref<const SharedEvent> worn;
    int wordsVersion = 0;
};

// Base of PopupOf.
class EventPopup : public AbstractPopupController {
public:
    void Setup(Ref<SharedEvent> shown, const std::string& openedFrom);
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

protected:
    template<class T> void SetupSample() {  // for the testers' view of the screen
        if (Ref<T> sample = SampleOf<T>()) Setup(sample, "Debug");
    }
    virtual void OnSetup() {}
    virtual bool IsOver() const { return !shownEvent; }  // it then closes by itself
    virtual void Report();                               // to analytics, once it has closed
    void CloseAndPlay();                                 // the next level
    void CountTo(DateTime end, const std::string& text, const std::string& endedText = "Info[Event_Ended]");

    std::string context, outcome = "PopupClosed";
    Ref<Label> title;

private:
    virtual const char* ContextSuffix() const { return ""; }  // tells the event's popups apart for analytics
    virtual void Take(Ref<SharedEvent> given) = 0;
    void ShowTitle();  // unless the popup has written another one there
    Ref<SharedEvent> shownEvent;
    std::string titleText;
    int wordsVersion = 0;
    Ref<AnimatedTimerLabel> countdown;
    Ref<Image> ribbon, panel;
    std::string titleKey, ribbonKey, panelKey;  // of the event
};

// A popup of that type of event.  Its screen is drawn in berry, and takes on the event's colour, pictures and words. It
// counts down to the event's end, reports how it was closed, and never outlives the event.
template<class T> class PopupOf : public EventPopup {
public:
    void InitWithSpoofData() override { SetupSample<T>(); }

protected:
    Ref<T> event;

private:
    void Take(Ref<SharedEvent> given) override { event = given.As<T>(); }
};
