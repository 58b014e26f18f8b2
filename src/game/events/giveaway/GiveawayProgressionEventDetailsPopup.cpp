/*
 * Runs the form for entering the draw. Each field exists twice, in the form and in the panel for
 * typing, and entry holds the text that both show. Selecting a form field raises the panel; when a
 * field there is left or submitted, its text goes to entry and back into the form. Submitting
 * checks entry, keeps the details for next time, waits for the answer of the server and closes the
 * form, after which the event popup opens with a notice. While the answer is awaited, isSubmitting
 * holds off further input.
 */
#include "GiveawayProgressionEventDetailsPopup.h"

#include "AutofillDataProvider.h"
#include "GiveawayPopups.h"
#include "engine/Engine.h"

using enum InputFieldType;

// The value of the type is the index into the rows, so their order must follow InputFieldType, and
// a new type needs a row at its own place.
static VerifiableInputField::Texts TextsOf(const GiveawayProgressionEvent& event, InputFieldType type) {
    static constexpr struct {
        const char *label, *error, *hint;
    } keys[] = {{"EventPopupDetailsNameFieldLabelRel", "EventPopupDetailsNameErrorLabelRel",
                 "EventPopupDetailsNameFieldDefaultLabelRel"},
                {"EventPopupDetailsEmailFieldLabelRel", "EventPopupDetailsEmailErrorLabelRel",
                 "EventPopupDetailsEmailFieldDefaultLabelRel"},
                {"EventPopupDetailsConfirmEmailFieldLabelRel", "EventPopupDetailsConfirmEmailErrorLabelRel",
                 "EventPopupDetailsConfirmEmailFieldDefaultLabelRel"}};
    const auto& [label, error, hint] = keys[std::size_t(type)];
    return {event.Text(label), event.Text(error), event.Text(hint)};
}

void GiveawayProgressionEventDetailsPopup::OnSetup() {
    const auto& before = Project().AutofillDataProvider->RealWorldPrizeData;
    // The confirmation starts with the stored address as well, so a player whose details are known
    // need not type it again.
    entry.texts = {before.PlayerName, before.Email, before.Email};
    // The toggles may already be on when the form opens; from here on their operations keep entry
    // in step.
    entry.acceptsTerms = terms->isOn;
    entry.marketingConsent = marketing->isOn;
    for (InputFieldType type : GiveawayEntry::fields) {
        for (VerifiableInputField* field : {&FormField(type), &OverlayField(type)}) {
            field->Setup(TextsOf(*event, type));
            // Both copies get the same limit, so that a text accepted by one also fits into the
            // other.
            field->Entry().mostBytes = int(GiveawayEntry::MostBytes(type));
            field->Entry().SetText(entry.Text(type));
        }
        Listen(type);
    }
}

// A form field only serves as the way into the panel, so just its selection is heard. All typing
// is taken from its twin there.
void GiveawayProgressionEventDetailsPopup::Listen(InputFieldType type) {
    FormField(type).Entry().selected.Add(this, [this, type](const std::string&) { OnFieldSelected(type); });
    TextEntry& typed = OverlayField(type).Entry();
    typed.selected.Add(this,
                       [this, type](const std::string&) { OverlayField(type).SetState(InputFieldState::Focused); });
    // Text reaches entry when the field is left or submitted, not with each key, so entry lags
    // behind while he types.
    typed.deselected.Add(this, [this, type](const std::string& text) { OnFieldChanged(type, text); });
    // The text must be in entry first, since OnFieldSubmitted judges what entry holds.
    typed.submitted.Add(this, [this, type](const std::string& text) {
        OnFieldChanged(type, text);
        OnFieldSubmitted(type);
    });
}

// ---- Typing ----

static InputFieldState StateOf(const GiveawayEntry& entry, InputFieldType type) {
    return entry.IsValid(type) ? InputFieldState::Accepted : InputFieldState::Rejected;
}

void GiveawayProgressionEventDetailsPopup::OnFieldSelected(InputFieldType type) {
    if (isSubmitting) return;
    // The panel is filled only as it opens. Were it done while it is up, older text from entry
    // could replace what is being typed.
    if (!IsTyping())
        for (InputFieldType each : GiveawayEntry::fields) {
            FormField(each).SetState(InputFieldState::Unfocused);
            OverlayField(each).Entry().SetText(entry.Text(each));
            // An empty field stays neutral here, so that he is not told of a mistake before he has
            // written anything.
            OverlayField(each).SetState(entry.Text(each).empty() ? InputFieldState::Unfocused : StateOf(entry, each));
        }
    termsError->SetActive(false);
    // FocusNext gives the focus only while this panel is active, so it has to be up before the
    // routine goes on.
    inputOverlay->SetActive(true);
    StartRoutine(FocusNext(type));
}

// In the next frame, since the field that reports this still lets go of the keyboard.
Routine GiveawayProgressionEventDetailsPopup::FocusNext(InputFieldType type) {
    co_await NextFrame();
    // The panel may have been closed since the last frame, and then no hidden field may take the
    // keyboard.
    if (IsTyping()) OverlayField(type).Entry().SetFocus(true);
}

// The tab key moves the focus to the next field of the panel, and from the last one back to the
// first. With no field focused the search gives the end, and nothing happens.
void GiveawayProgressionEventDetailsPopup::Update(float seconds) {
    PopupOf::Update(seconds);
    if (!Engine::Current().input.shortcuts.contains('\t')) return;
    auto isFocused = [](const Ref<VerifiableInputField>& field) { return field->Entry().IsFocused(); };
    const auto field = std::ranges::find_if(overlayFields, isFocused);
    if (field != overlayFields.end())
        (field + 1 == overlayFields.end() ? overlayFields.front() : *(field + 1))->Entry().SetFocus(true);
}

// The back key ends the writing in a field by itself, and no popup hears of it.  The panel for typing goes with it.
void GiveawayProgressionEventDetailsPopup::LateUpdate(float) {
    if (std::ranges::count(Engine::Current().input.keys, Key::Back) > 0) EndTyping();
}

// Entry, the form and the mark in the panel change together here, so the form shows the text as
// soon as the field is left.
void GiveawayProgressionEventDetailsPopup::OnFieldChanged(InputFieldType type, const std::string& text) {
    entry.Text(type) = text;
    FormField(type).Entry().SetText(text);
    OverlayField(type).SetState(StateOf(entry, type));
}

// An invalid field keeps the focus. Otherwise it goes from name to e-mail to confirmation, and
// after the last the panel closes if the whole entry is valid.
void GiveawayProgressionEventDetailsPopup::OnFieldSubmitted(InputFieldType type) {
    if (!entry.IsValid(type)) return void(StartRoutine(FocusNext(type)));
    if (type != EmailConfirmation) return void(StartRoutine(FocusNext(type == Name ? Email : EmailConfirmation)));
    // He may have tapped straight into the last field. With a valid confirmation but an invalid
    // name, this leads him back to the name.
    if (auto invalid = entry.FirstInvalidField()) return void(StartRoutine(FocusNext(*invalid)));
    EndTyping();
}

// Below the panel for typing the form is still in sight, and a tap there means what lies there.
void GiveawayProgressionEventDetailsPopup::OnCloseInputOverlayPressed() {
    // The panel has to be down before the hit is looked up, or it could itself be what lies under
    // the tap.
    EndTyping();
    Engine& engine = Engine::Current();
    auto touch = std::ranges::find(engine.input.touches, TouchPhase::Ended, &Touch::phase);
    if (touch == engine.input.touches.end()) return;
    const Ref<SceneObject> tapped = engine.HitAt(engine.ToCanvas(touch->position));
    // The hit may be a child, such as the label of a button, so the search goes up through the
    // parents. A button takes precedence over a field.
    if (auto button = tapped ? tapped->GetInParents<Button>() : nullptr) return button->Press();
    if (auto field = tapped ? tapped->GetInParents<TextEntry>() : nullptr) field->SetFocus(true);
}

void GiveawayProgressionEventDetailsPopup::EndTyping() {
    // Without this, pressing the back key on a form not yet touched would mark its unfinished
    // fields as rejected.
    if (!IsTyping()) return;
    // The focus is let go before the form is judged below, because the deselected listener is what
    // brings the last text into entry.
    for (InputFieldType type : GiveawayEntry::fields) OverlayField(type).Entry().SetFocus(false);
    inputOverlay->SetActive(false);
    for (InputFieldType type : GiveawayEntry::fields) FormField(type).SetState(StateOf(entry, type));
}

// ---- Entering ----

void GiveawayProgressionEventDetailsPopup::OnTocToggleValueChanged(bool isOn) {
    entry.acceptsTerms = isOn;
    // Taking the consent back does not bring the error up again; that waits for the next attempt
    // to submit.
    if (isOn) termsError->SetActive(false);
}

// Marks every field and the terms at once, not just the first mistake, and returns true if
// anything still stands in the way.
bool GiveawayProgressionEventDetailsPopup::ShowWhatIsMissing() {
    for (InputFieldType type : GiveawayEntry::fields) FormField(type).SetState(StateOf(entry, type));
    termsError->SetActive(!entry.acceptsTerms);
    return entry.FirstInvalidField() || !entry.acceptsTerms;
}

// The names cross here: AlreadyRegistered counts as a completed registration, while
// EmailAlreadyRegistered gives the notice AlreadyRegistered. A status without its own case becomes
// a general error.
static GiveawayNotice NoticeAfter(GiveawayStatus status) {
    switch (status) {
    case GiveawayStatus::Success:
    case GiveawayStatus::AlreadyRegistered: return GiveawayNotice::RegistrationComplete;
    case GiveawayStatus::ServerNotReachable: return GiveawayNotice::NoConnection;
    case GiveawayStatus::EmailAlreadyRegistered: return GiveawayNotice::AlreadyRegistered;
    default: return GiveawayNotice::Error;
    }
}

Task<> GiveawayProgressionEventDetailsPopup::Submit() {
    // ShowWhatIsMissing comes last because it changes the marks of the form, which must not happen
    // during a submission or while closing.
    if (isSubmitting || IsClosing() || !event || ShowWhatIsMissing()) co_return;
    // The popup may be gone when the answer comes. This reference is then empty, and no member may
    // be touched after the wait.
    Ref<GiveawayProgressionEventDetailsPopup> self = this;
    isSubmitting = true;
    registrationOverlay->SetActive(true);
    AutofillDataProvider& autofill = *Project().AutofillDataProvider;
    // Stored before the request, so that OnSetup can fill the form again even if the registration
    // fails.
    autofill.RealWorldPrizeData = {entry.Text(Name), entry.Text(Email)};
    autofill.SaveChangesToDisc();
    const GiveawayStatus status = co_await event->RequestRegistrationAsync(entry);
    if (!self) co_return;
    // This must be reset before the close below, as OnCloseButtonPressed does nothing during a
    // submission.
    isSubmitting = false;
    registrationOverlay->SetActive(false);
    // The event popup opens only once this one has closed. The handler keeps its own reference to
    // the event and checks it, since the event may have gone by then.
    OnPopupClosed.Add(this, [event = event, status] {
        if (event) event->OpenPopup<GiveawayProgressionEventPopup>("")->Tell(NoticeAfter(status));
    });
    OnCloseButtonPressed();
}

void GiveawayProgressionEventDetailsPopup::OnCloseButtonPressed() {
    // If the event has gone, closing is allowed even during a submission, so the player is not
    // held in a form without an event.
    if (!isSubmitting || !event) PopupOf::OnCloseButtonPressed();
}

void GiveawayProgressionEventDetailsPopup::Escape() {
    if (!IsTyping() && !isSubmitting) PopupOf::Escape();
}

void GiveawayProgressionEventDetailsPopup::Describe(Fields& fields) {
    using Self = GiveawayProgressionEventDetailsPopup;
    PopupOf::Describe(fields);
    // Both lists must be in the order of InputFieldType, because FormField and OverlayField use
    // the type as index.
    fields("formFields", formFields).Required();
    fields("overlayFields", overlayFields).Required();
    fields("inputOverlay", inputOverlay).Required();
    fields("registrationOverlay", registrationOverlay).Required();
    fields("termsError", termsError).Required();
    fields("terms", terms).Required();
    fields("marketing", marketing).Required();
    fields.Operation("OnTocToggleValueChanged", &Self::OnTocToggleValueChanged).Required();
    fields.Operation("OnMarketingToggleValueChanged", &Self::OnMarketingToggleValueChanged).Required();
    fields.Operation("OnSubmitButtonPressed", &Self::OnSubmitButtonPressed).Required();
    fields.Operation("OnCloseInputOverlayPressed", &Self::OnCloseInputOverlayPressed).Required();
}
