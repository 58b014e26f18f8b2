#include "EventPopup.h"

void EventSkin::Wear(const SharedEvent& event) {
    if (Ref<Image> image = Object().Get<Image>()) image->picture = event.Picture(key);
    if (Ref<Label> label = Object().Get<Label>()) label->text = event.Text(key);
}

void EventPopup::Setup(Ref<SharedEvent> shown, const std::string& openedFrom) {
    shownEvent = shown;
    Take(shown);
    context = openedFrom + ContextSuffix();
    WearColour();
    for (const Ref<EventSkin>& skin : Object().GetAll<EventSkin>(true)) skin->Wear(*shown);
    shown->ApplyOptionalSeasonalAssetsToGameObjectHierarchy(&Object());
    if (!titleKey.empty()) title->text = shown->Text(titleKey);
    CountTo(shown->EndTime, "Info[Event_EndsIn]");
    OnPopupClosed.Add(this, &EventPopup::Report);
    OnSetup();
}

void EventPopup::Update(float) {
    if (!context.empty() && IsOver() && !IsClosing()) OnCloseButtonPressed();
}

void EventPopup::WearColour() {
    static constexpr std::string_view drawnIn = "berry";
    const std::string colour = shownEvent->Colour();
    auto change = [&](std::string& name) {
        if (name.ends_with(drawnIn)) name.replace(name.size() - drawnIn.size(), drawnIn.size(), colour);
    };
    for (const Ref<Image>& image : Object().GetAll<Image>(true)) change(image->picture);
    for (const Ref<Label>& label : Object().GetAll<Label>(true)) change(label->style);
}

void EventPopup::CountTo(DateTime end, const std::string& text, const std::string& endedText) {
    if (!countdown) return;
    auto timeLeft = [event = shownEvent, end] { return event ? end - event->Now() : Duration(); };
    countdown->SetupTimerVerbose(timeLeft, TimeFormatType::LongVariable, endedText, text);
}

void EventPopup::Report() {
    if (shownEvent) shownEvent->FireInteractionAnalytic(context, outcome);
}

void EventPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("countdown", countdown);
    fields("title", title);
    fields("titleKey", titleKey);
}
