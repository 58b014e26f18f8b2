#pragma once
#include "GiveawayProgressionEvent.h"
#include "game/events/popups/EventPopup.h"
#include "game/framework/slideshow/SlideshowPopup.h"

// What a prize draw has to say.  The last three come when the player could not enter.
enum class GiveawayNotice {
    Announcement,
    Start,
    RegistrationComplete,
    Main,
    Daily,
    Completed,
    Ended,
    Error,
    NoConnection,
    AlreadyRegistered
};

// Says one of these things.  They differ in their words, and in where the button leads.
class GiveawayProgressionEventPopup : public PopupOf<GiveawayProgressionEvent> {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/GiveawayProgressionEventPopup";
    static void Open(GiveawayProgressionEvent& event, GiveawayNotice notice);  // unless it is open
    void Tell(GiveawayNotice notice);                                          // after the set-up
    void InitWithSpoofData() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void Report() override;
    void OnMainButtonPressed();
    void OnCarrouselButtonPressed();
    void OnTooltipButtonPressed();
    void OpenFormWhenClosed();

    GiveawayNotice notice = GiveawayNotice::Main;
    Ref<Label> eventDescriptionText, eventToCText, mainButtonText, numberOfTicketsText;
    Ref<Image> scene;
    Ref<SceneObject> tickets, timer, infoButton, carrouselButton;
};

// Explains how tickets are won.  It comes above any popup, also those around a level.
class GiveawayProgressionEventInfoPopup : public PopupOf<GiveawayProgressionEvent> {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/RWGInfoPopup";
    static void Open(GiveawayProgressionEvent& event);

private:
    const char* ContextSuffix() const override { return "RWGInfoPopup"; }
    void Report() override {}
};

// The prizes, page by page, with a link to each.
class GiveawayProgressionEventCarrouselPopup : public SlideshowPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/GiveawayProgressionEventCarrouselPopup";
    void Setup(Ref<GiveawayProgressionEvent> shown) { event = shown; }
    void InitWithSpoofData() override { Setup(SampleOf<GiveawayProgressionEvent>()); }
    void Started() override;
    void Describe(Fields& fields) override;

private:
    void ShowPage(int index) override;
    void ViewPlacement();
    bool MarkElementsAsViewed() const;  // whether any of them was new

    Ref<GiveawayProgressionEvent> event;
    Ref<Image> productImage;
    Ref<Label> headerText, descriptionText, buttonLabelText;
    Ref<SceneObject> newTag, viewButton;
};
