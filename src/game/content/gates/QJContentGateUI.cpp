/*
 * Shows a waiting gate either as progress or as an error with advice, and turns button presses
 * into events for its owner. The blocker follows the presentation state at once, but a panel that
 * has been shown is hidden only in ExecuteAnimationCallback. End relies on that callback as well
 * to destroy a presented screen, so the exit animation has to call it. SetStatus chooses anew
 * between the two displays on each call, and Update alone decides whether the retry button can be
 * pressed.
 */
#include "QJContentGateUI.h"

#include "engine/Animator.h"
#include "engine/Engine.h"
#include "engine/Screen.h"

using enum ContentGateUIPresentationState;

// Both are hidden here to agree with the initial NotPresented: SetPresentationState returns early
// on an equal state, so it would not hide them.
void QJContentGateUI::Created() {
    Blocker->SetActive(false);
    Panel->SetActive(false);
    details = LoadScreen<ContentGateDetails>(ContentGateDetails::path, Panel.Get());
}

void QJContentGateUI::SetPresentationState(ContentGateUIPresentationState state) {
    if (state == presentationState) return;
    // The old state is read and replaced in one step, because the exit animation is due only when
    // the panel was up. From BlockInputOnly to NotPresented just the blocker goes.
    bool wasPresented = std::exchange(presentationState, state) == Presented;
    Blocker->SetActive(state != NotPresented);
    if (state == Presented) {
        Panel->SetActive(true);
        Object().Get<Animator>()->Play("Entry");
    } else if (wasPresented)
        Object().Get<Animator>()->Play("Exit");
}

// Without an earlier End this only hides the panel, and the screen can be presented again.
void QJContentGateUI::ExecuteAnimationCallback() {
    Panel->SetActive(false);
    if (hasEnded) Object().Destroy();
}

// A presented screen plays its exit first, and the callback destroys it because hasEnded is set.
// In the other states no exit animation is started from here, so nothing would call back and the
// object is destroyed directly.
void QJContentGateUI::End() {
    hasEnded = true;
    if (presentationState == Presented)
        SetPresentationState(NotPresented);
    else
        Object().Destroy();
}

// ---- How far it has come ----

static std::string AdviceFor(const AggregateAvailabilityStatus& status) {
    // While the catalogue is being retried, the errors of single packs are not looked at.
    if (status.CatalogState == CatalogAvailabilityState::Retrying) return "Info[DLCErrorServerSerious]";
    static constexpr std::pair<DLCFileError, const char*> advice[] = {
        {DLCFileError::MissingFiles, "Info[DLCErrorServerSerious]"},  // the player can do nothing
        {DLCFileError::VerificationFailure, "Info[DLCErrorServerSerious]"},
        {DLCFileError::InstallationFailure, "Info[DLCErrorLowStorage]"},
        {DLCFileError::DiskFull, "Info[DLCErrorLowStorage]"},
        {DLCFileError::DownloadFailure, "Info[DLCErrorNoConnection]"},
    };
    auto errors = status.GetErrorInformation();
    // The order of the table decides between several errors: with DiskFull and DownloadFailure
    // together the player reads about low storage, since DiskFull stands first.
    for (auto [error, text] : advice)
        if (errors.contains(error)) return text;
    return "Info[DLCErrorServer]";
}

void QJContentGateUI::SetStatus(const AggregateAvailabilityStatus& status) {
    bool isFailing = status.IsFailing();
    for (Ref<SceneObject> part : {ProgressDisplay, cookWhenLoading}) part->SetActive(!isFailing);
    for (Ref<SceneObject> part : {ErrorDisplay, cookWhenFailing}) part->SetActive(isFailing);
    details->SetStatus(status);
    if (isFailing)
        ErrorMessage->text = AdviceFor(status);
    else
        ShowProgress(status);
}

void QJContentGateUI::ShowProgress(const AggregateAvailabilityStatus& status) {
    bool isListed = status.CatalogState == CatalogAvailabilityState::Available;
    // Until the packs are listed and their information is gathered, the bar stays at 0 and the
    // amounts are hidden.
    bool isKnown = isListed && status.State() != AvailabilityState::GatheringInformation;
    float progress = isKnown ? status.Progress() : 0;
    ProgressFill->fill = progress;
    // The percentage is cut, not rounded: 0.999 gives 99%. From 1 on the text speaks of
    // installing, so 100% is not shown.
    PercentText->text = !isListed      ? "Info[DLCWaitingForManifest]"
                        : !isKnown     ? "Info[DLCInitializing]"
                        : progress < 1 ? fmt::format("{}%", int(progress * 100))
                                       : "Info[DLCInstalling]";
    // A megabyte is 1048576 bytes here: 44040192 bytes come out as 42.
    auto megabytes = [](std::int64_t bytes) { return double(bytes) / (1 << 20); };
    DataText->Object().SetActive(isKnown);
    DataText->LocaliseWithKey("Info[DLCAmount]", {megabytes(status.ProgressBytes()), megabytes(status.TotalBytes())});
}

// ---- What the player can do ----

void QJContentGateUI::OnCloseButtonPressed() {
    if (hasEnded || !closeButton->IsActive()) return;  // it can be pressed while it goes, and the back key always
    OnUserRequestedCancel.Raise();
}

void QJContentGateUI::OnRetryButtonPressed() {
    static constexpr double retryCooldownSeconds = 2;
    if (hasEnded) return;
    // A press at 10 seconds keeps the button disabled until 12, as Update compares the time with
    // this value on each call.
    nextRetryTime = Engine::Current().loop.realTime + retryCooldownSeconds;
    OnRequestedRetry.Raise();
}

void QJContentGateUI::Update(float) { RetryButton->interactable = Engine::Current().loop.realTime >= nextRetryTime; }

// ---- Without a game ----

static AggregateAvailabilityStatus SampleStatus(float progress, AvailabilityState state) {
    static constexpr std::int64_t size = 42 << 20;
    AvailabilityStatus pack{state, DLCFileError::DownloadFailure, std::int64_t(progress * float(size)), size};
    return {CatalogAvailabilityState::Available, "sample", {{"V1_ALL_ANY_UNI_MATCH_LEVELS_1-100", pack}}};
}

static Routine FillAndFail(Ref<QJContentGateUI> screen) {
    // Grows by 0.2 times the frame's delta, one step a frame, so with a delta in seconds it takes
    // about four seconds to reach 0.8.
    for (float progress = 0; progress < 0.8f; progress += 0.2f * Engine::Current().delta) {
        screen->SetStatus(SampleStatus(progress, AvailabilityState::Progressing));
        co_await NextFrame();
    }
    screen->SetStatus(SampleStatus(0.8f, AvailabilityState::NotProgressing));
}

// There is no gate to listen here, so the screen answers its own events: cancel leads to End, and
// retry runs FillAndFail again from 0.
void QJContentGateUI::PlaySample() {
    SetPresentationState(Presented);
    OnUserRequestedCancel.Add(this, &QJContentGateUI::End);
    OnRequestedRetry.Add(this, [this] { StartRoutine(FillAndFail(this)); });
    StartRoutine(FillAndFail(this));
}

void QJContentGateUI::Describe(Fields& fields) {
    fields("Blocker", Blocker).Required();
    fields("Panel", Panel).Required();
    fields("ProgressDisplay", ProgressDisplay).Required();
    fields("ProgressFill", ProgressFill).Required();
    fields("PercentText", PercentText).Required();
    fields("DataText", DataText).Required();
    fields("ErrorDisplay", ErrorDisplay).Required();
    fields("ErrorMessage", ErrorMessage).Required();
    fields("RetryButton", RetryButton).Required();
    fields("closeButton", closeButton).Required();
    fields("cookWhenLoading", cookWhenLoading).Required();
    fields("cookWhenFailing", cookWhenFailing).Required();
    fields.Operation("ExecuteAnimationCallback", &QJContentGateUI::ExecuteAnimationCallback).Required();
    fields.Operation("OnRetryButtonPressed", &QJContentGateUI::OnRetryButtonPressed).Required();
    fields.Operation("OnCloseButtonPressed", &QJContentGateUI::OnCloseButtonPressed).Required();
}
