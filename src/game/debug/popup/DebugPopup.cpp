/*
 * Loads the testers' popup from a prefab, has a fill function add its rows and hands it to the
 * popup manager. Rows can be added only after SetUp, which names the object that holds them. The
 * game's input is suspended from Started until Destroyed.
 */
#include "DebugPopup.h"

#include "game/framework/Refs.h"
#include "game/framework/input/InputService.h"
#include "game/framework/popups/PopupManager.h"

Ref<DebugPopup> DebugPopup::Create(const std::string& title, const char* path) {
    auto popup = LoadScreen<DebugPopup>(path, nullptr, false);
    popup->SetUp(title);
    return popup;
}

void DebugPopup::SetUp(const std::string& text) {
    title->text = text;
    SetUpRows(*content);
}

void DebugPopup::Open() { CurrentScene().PopupManager->Open(this); }
void DebugPopup::OpenInPlaceOfCurrent() { CurrentScene().PopupManager->OpenInPlaceOfCurrent(this); }

void DebugPopup::OpenInPlaceOf(DebugPopup& menu) {
    // Opened first, so this popup is already waiting when the other one closes.
    Open();
    menu.OnCloseButtonPressed();
}

static Ref<DebugPopup> CreateFilled(const std::string& title, const DebugPopup::Fill& fill) {
    auto popup = DebugPopup::Create(title);
    fill(*popup);
    return popup;
}

void DebugPopup::AddPopupButton(const std::string& caption, Fill fill) {
    // The popup is built at each press, so its rows show the state of that moment.
    AddButton(caption, [=] { CreateFilled(caption, fill)->OpenInPlaceOfCurrent(); });
}

void DebugPopup::AddNextPopupButton(const std::string& caption, Fill fill) {
    AddButton(caption, [=, this] { CreateFilled(caption, fill)->OpenInPlaceOf(*this); });
}

void DebugPopup::OnCloseButtonPressed() {
    // A second press during closing must not raise the event again.
    if (IsClosing()) return;
    // A listener may destroy the popup; the reference tells whether it is still there to close.
    Ref<DebugPopup> self = this;
    OnPopupCloseButtonPressed.Raise();
    if (self) Close(true);
}

void DebugPopup::Started() {
    // Kept so that Destroyed resumes the same service that was suspended here, or none if there
    // was none.
    suspendedInput = Project().InputService;
    if (suspendedInput) suspendedInput->Suspend();
}

void DebugPopup::Destroyed() {
    if (suspendedInput) suspendedInput->Resume();
}

void DebugPopup::LogText(const std::string& text) {
    if (!logBox) return;
    logBoxText->text += logBoxText->text.empty() ? text : "\n" + text;
    // The layout has to be redone before Range is read, or the log would scroll only to the end of
    // the old, shorter text.
    logBox->Object().LayOut();
    logBox->SetOffset(logBox->Range());
}

// One row of each kind.
void DebugPopup::InitWithSpoofData() {
    SetUp("Debug Popup");
    AddHeading("Heading");
    AddLabel("A label, which wraps when its text is longer than a line.");
    AddButton("Button", nullptr);
    AddButton("Dangerous", nullptr)->MarkDangerous();
    AddLink("Link", nullptr);
    AddToggle("Toggle", true, nullptr);
    AddSlider("Slider", 0.5f, 0, 1, [](float) {});
    AddIntValueEditor("Number", 12, 1, 10, [](int) {});
    AddMultiStepItem("steps", 3, {1, 10}, [](int step) { return step; });
    AddChoice("Choice", {"First", "Second"});
    AddTextField("Text field");
    LogText("A line of the log");
}

void DebugPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("content", content).Required();
    fields("title", title).Required();
    fields("logBox", logBox);
    fields("logBoxText", logBoxText);
}
