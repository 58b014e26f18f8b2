#pragma once
#include "EventPopup.h"

// The popups that most events share: they announce an event, begin it, ask for patience while it registers, and end it.
class BaseEventPopup : public PopupOf<SharedEvent> {
public:
    struct Content {
        std::string banner, title, description;  // a picture by its name, and words
        std::string button = "";                 // empty: the screen's own
    };
    void Fill(const Content& content);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

protected:
    virtual void OnContinueButtonPressed() { OnCloseButtonPressed(); }

private:
    Ref<Image> banner;
    Ref<Label> description, button;
};

class BaseEventAnnouncingPopup : public BaseEventPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/BaseEventAnnouncingPopup";

private:
    const char* ContextSuffix() const override { return "/AnnouncingPopup"; }
    void OnSetup() override { CountTo(event->StartTime, "Info[Event_StartsIn_OneLine]", "Info[Event_Started]"); }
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

class BaseEventStillRegisteringPopup : public BaseEventPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/BaseEventStillRegisteringPopup";

private:
    const char* ContextSuffix() const override { return "/StillRegisteringPopup"; }
};

class BaseEventEndPopup : public BaseEventPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/BaseEventEndPopup",
                          TallHeraldPopupPath = "Prefabs/UI/Popups/BaseEventEndTallHeraldPopup";

private:
    const char* ContextSuffix() const override { return "/EndPopup"; }
};
