/*
 * Shows one set in the list as locked, in progress or unlocked. Setup works out the mode from the
 * controller and the tasks under way, fills in the texts and picture, and leaves it to
 * UpdateVisuals to switch the views. The buttons pass their requests on to the kitchen's mode, and
 * do nothing while there is none. Setup must come first, since the other methods rely on the theme
 * it stores.
 */
#include "KitchenSetHubItemView.h"

#include "KitchenPicture.h"
#include "engine/Engine.h"
#include "game/framework/widgets/ObjectIdentifier.h"
#include "game/kitchen/IKitchenMode.h"

void KitchenSetHubItemView::Setup(const KitchenCustomizationThemeSO& newTheme,
                                  const std::optional<CompletionValues>& tasksUnderWay) {
    kitchen = KitchenCustomizationController::Find();
    // Only the address is kept, so the theme must outlive this view.
    theme = &newTheme;
    setMode = SetHubItemMode::eLocked;
    // Completion is tested first, so a finished set stays unlocked even if tasks are passed in
    // with it.
    if (Contains(kitchen->GetCompletedSetIds(), theme->ThemeId))
        setMode = SetHubItemMode::eUnlocked;
    else if (tasksUnderWay && !kitchen->CanShowNewSetCeremony())
        setMode = SetHubItemMode::eInProgress;
    // Filled in for a locked set, too, since the mode alone decides whether the progress is seen.
    if (tasksUnderWay) {
        const auto [completed, total] = *tasksUnderWay;
        progressPercentage->text = fmt::format("{} / {}", completed, total);
        // 2 of 5 tasks fill the bar to 0.4. A total of 0 is divided by 1 instead.
        progressBar->fill = float(completed) / float(std::max(total, 1));
    }
    setImage->ShowSet(theme->ThemeId);
    Object().Get<ObjectIdentifier>()->Key = "KitchenSetHubItem_" + theme->ThemeId;
    UpdateVisuals();
}

// Derives everything from the mode and the controller, so it can be called again after each change
// of mode.
void KitchenSetHubItemView::UpdateVisuals() {
    title->text = IsLocked() ? "Heading[Locked]" : theme->ThemeNameLocKey;
    lockedView->SetActive(IsLocked());
    inProgressView->SetActive(setMode == SetHubItemMode::eInProgress);
    unlockedView->SetActive(setMode == SetHubItemMode::eUnlocked);
    // The controller is asked only for a set that is not locked; a locked one never shows the
    // label.
    newLabel->SetActive(!IsLocked() && kitchen->ShouldShowUnlockAnimationForSet(theme->ThemeId));
}

void KitchenSetHubItemView::RelockSetVisualsIfRequired() {
    // Completed and locked sets are left alone; only one in progress falls back to locked, while
    // its texts and bar keep their values.
    if (setMode != SetHubItemMode::eInProgress) return;
    setMode = SetHubItemMode::eLocked;
    UpdateVisuals();
}

// The list is also built while its page is out of sight, and then the player has not seen what is new.
void KitchenSetHubItemView::Update(float) {
    // Only a label whose position is inside the window counts as seen. Marking does not hide it:
    // it stays until UpdateVisuals runs again.
    if (newLabel->IsActive() && kitchen && Engine::Current().Root().Bounds().Contains(newLabel->Position()))
        kitchen->MarkSetUnlockCeremonyAsShown(theme->ThemeId);
}

void KitchenSetHubItemView::OnSeeProgressButtonPressed() {
    if (kitchen && kitchen->mode) kitchen->mode->OpenTasksPopup("KitchenSetsHub", /*launchInstantly=*/true);
}

void KitchenSetHubItemView::OnApplyButtonPressed() {
    // Here the player comes from the list of sets, so leaving the theme is not to lead to the
    // tasks.
    if (kitchen && kitchen->mode) kitchen->mode->ShowKitchenTheme(theme->ThemeId, /*returnToTasks=*/false);
}

void KitchenSetHubItemView::Describe(Fields& fields) {
    fields("lockedView", lockedView).Required();
    fields("inProgressView", inProgressView).Required();
    fields("unlockedView", unlockedView).Required();
    fields("newLabel", newLabel).Required();
    fields("title", title).Required();
    fields("progressPercentage", progressPercentage).Required();
    fields("setImage", setImage).Required();
    fields("progressBar", progressBar).Required();
    fields("padlockAnimator", padlockAnimator).Required();
    // The operations are bound by these strings, so a changed name must also change wherever it is
    // used.
    fields.Operation("OnSeeProgressButtonPressed", &KitchenSetHubItemView::OnSeeProgressButtonPressed).Required();
    fields.Operation("OnApplyButtonPressed", &KitchenSetHubItemView::OnApplyButtonPressed).Required();
    fields.Operation("OnLockedInteraction", &KitchenSetHubItemView::OnLockedInteraction).Required();
}
