/*
 * Dresses an event's popup in the event's colour, pictures and words, and keeps it in step with
 * the event while it is open. Setup does this once; Update then rewrites the title when the game's
 * words have a new version, and closes the popup when IsOver says so. EventSkin does the dressing
 * for single pictures and labels that carry a key.
 */
#include "EventPopup.h"

#include "EventPicture.h"
#include "engine/Engine.h"
#include "game/menu/HomeServices.h"

void EventSkin::Wear(const SharedEvent& event) {
    if (key.empty()) return;  // a frame leaves it to its user
    const Ref<Image> image = Object().Get<Image>();
    if (image) ShowEventPicture(*image, event.Picture(key));
    if (!Object().Get<Label>()) return;
    worn = &event;
    ShowText();
}

void EventSkin::ShowText() {
    wordsVersion = Engine::Current().words.version;
    Object().Get<Label>()->text = text = worn->Text(key);
}

// What the screen itself has written there since stays, unless the event has other words.
void EventSkin::Update(float) {
    if (!worn || wordsVersion == Engine::Current().words.version) return;
    wordsVersion = Engine::Current().words.version;
    if (worn->Text(key) != text) ShowText();
}

void EventSkin::Dress(SceneObject& root, const SharedEvent& event) {
    static constexpr std::string_view drawnIn = "berry";
    const std::string colour = event.Colour();
    auto change = [&](std::string& name) {
        // With the colour "teal", "panel_berry" becomes "panel_teal"; a name that ends otherwise
        // stays.
        if (name.ends_with(drawnIn)) name.replace(name.size() - drawnIn.size(), drawnIn.size(), colour);
    };
    for (const Ref<Image>& image : root.GetAll<Image>(true)) change(image->picture);
    for (const Ref<Label>& label : root.GetAll<Label>(true)) change(label->style);
    // Skins come after the colour change, so that a picture name brought by the event is not
    // altered by it.
    for (const Ref<EventSkin>& skin : root.GetAll<EventSkin>(true)) skin->Wear(event);
}

void EventPopup::Setup(Ref<SharedEvent> shown, const std::string& openedFrom) {
    shownEvent = shown;
    Take(shown);
    context = openedFrom + ContextSuffix();
    EventSkin::Dress(Object(), *shown);
    shown->ApplyOptionalSeasonalAssetsToGameObjectHierarchy(&Object());
    ShowTitle();
    if (!ribbonKey.empty()) ShowEventPicture(*ribbon, shown->Picture(ribbonKey));
    if (!panelKey.empty()) ShowEventPicture(*panel, shown->Picture(panelKey));
    CountTo(shown->EndTime, "Info[Event_EndsIn]");
    OnPopupClosed.Add(this, &EventPopup::Report);
    // Last, so that a derived popup finds the event and context in place and can replace the
    // countdown begun above.
    OnSetup();
}

void EventPopup::ShowTitle() {
    wordsVersion = Engine::Current().words.version;
    if (titleKey.empty()) return;
    const std::string before = std::exchange(titleText, shownEvent->Text(titleKey));
    // The first call finds no earlier text and writes the title. Later ones write only while the
    // label still shows what was written last time.
    if (before.empty() || title->text == before) title->text = titleText;
}

void EventPopup::Update(float) {
    if (shownEvent && wordsVersion != Engine::Current().words.version) ShowTitle();
    // The context is empty until Setup, which keeps a popup that has no event yet from closing
    // itself.
    if (!context.empty() && IsOver() && !IsClosing()) OnCloseButtonPressed();
}

void EventPopup::CountTo(DateTime end, const std::string& text, const std::string& endedText) {
    if (!countdown) return;
    auto timeLeft = [event = shownEvent, end] { return event ? end - event->Now() : Duration(); };
    countdown->SetupTimerVerbose(timeLeft, TimeFormatType::LongVariable, endedText, text);
}

void EventPopup::CloseAndPlay() {
    OnPopupClosed.Add(this, [] { HomeServices::PlayOnceReady(); });
    OnCloseButtonPressed();
}

void EventPopup::Report() {
    if (shownEvent) shownEvent->FireInteractionAnalytic(context, outcome);
}

void EventPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("countdown", countdown);
    fields("title", title);
    fields("titleKey", titleKey);
    fields("ribbon", ribbon);
    fields("ribbonKey", ribbonKey);
    fields("body", panel);
    fields("panelKey", panelKey);
}
