#pragma once
#include "EventPopup.h"
#include "game/events/leagues/RankedEvent.h"

// The popups that most events share: they announce an event, begin it, ask for patience while it registers, and end it.
class BaseEventPopup : public PopupOf<SharedEvent> {
public:
    struct Content {
        std::string banner, title, description;  // a picture by its name, and words
        std::string button = "";                 // empty: the screen's own
        // The event's words about its time, in place of the game's: "Ends in {0}", and what follows at the end.
        std::string endsIn = "", ended = "";
        std::string started = "";  // takes the place of an announcement's description when the event begins
        std::string context = "";  // for analytics; empty: where it was opened from, and what it is
    };
    void Fill(const Content& content);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

protected:
    void ShowSample(const char* titleKey, const char* descriptionKey);  // of the first-try event
    virtual void OnContinueButtonPressed() { OnCloseButtonPressed(); }
    virtual void ShowTime(const Content& content);
    Ref<Label> description;

private:
    Ref<Image> banner;
    Ref<Label> button;
};

class BaseEventAnnouncingPopup : public BaseEventPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/BaseEventAnnouncingPopup";
    void InitWithSpoofData() override {
        ShowSample("eventAnnouncingPopupTitleLabelRel", "eventAnnouncingPopupDescriptionLabelRel");
    }

private:
    const char* ContextSuffix() const override { return "/AnnouncingPopup"; }
    void OnSetup() override { CountTo(event->StartTime, "Info[Event_StartsIn_OneLine]", "Info[Event_Started]"); }
    void ShowTime(const Content& content) override;
};

class BaseEventStartPopup : public BaseEventPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/BaseEventStartPopup",
                          TallHeraldPopupPath = "Prefabs/UI/Popups/BaseEventStartTallHeraldPopup";
    Event<bool> OnContinuePressed;  // once, when it has closed: whether the player wants to take part

private:
    const char* ContextSuffix() const override { return "/StartPopup"; }
    void OnSetup() override {
        OnPopupClosed.Add(this, [this] { OnContinuePressed.Raise(pressedContinue); });
    }
    void OnContinueButtonPressed() override {
        pressedContinue = true;
        OnCloseButtonPressed();
    }
    bool pressedContinue = false;
};

// When the event is ready, it gives way to what the medallion then leads to.
class BaseEventStillRegisteringPopup : public BaseEventPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/BaseEventStillRegisteringPopup";
    void Update(float seconds) override;
    void InitWithSpoofData() override {
        ShowSample("stillRegisteringPopupTitleLabelRel", "stillRegisteringPopupDescriptionLabelRel");
    }

private:
    const char* ContextSuffix() const override { return "/StillRegisteringPopup"; }
    virtual bool IsWaiting() const { return event->IsInState(RankedEvent::Registering); }
    bool hasWaited = false;  // not in the testers' view
};

class BaseEventEndPopup : public BaseEventPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/BaseEventEndPopup",
                          TallHeraldPopupPath = "Prefabs/UI/Popups/BaseEventEndTallHeraldPopup";
    void InitWithSpoofData() override;

private:
    const char* ContextSuffix() const override { return "/EndPopup"; }
    void ShowTime(const Content& content) override;
};
