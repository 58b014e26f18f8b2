/*
 * Builds the task list, sells its tasks and passes the player on to the kitchen or to a popup
 * about cash. Create loads the popup and runs Setup, which fills the widgets before launch; Show
 * then starts the reveal and the cascade of button animations. tasksInteractable is the gate for
 * the player's presses, shut during a reveal and once a press has been accepted. The step into the
 * kitchen hangs on OnPopupClosed, so it runs after the list has closed and works from the copy in
 * boughtTask.
 */
#include "CustomizationTasksPopup.h"

#include "KitchenCashPopups.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/KitchenSignals.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/kitchen/IKitchenMode.h"
#include "game/level/LevelServices.h"

static constexpr int maximumTasksInPopup = 3;
static constexpr float closesAfterPurchase = 1, pauseBeforeAttracting = 0.8f, pauseBetweenTasks = 0.125f,
                       pauseBetweenCascades = 3.5f;

static bool IsTutorialPlaying() {
    auto tutorials = LevelServices::Current().tutorials;
    return tutorials && tutorials->IsPlaying();
}

// Opened from the list of sets, the tasks and what follows them lie above that.  In the queue they would wait for its
// end.
static void OpenAboveSets(Ref<AbstractPopupController> popup) {
    auto kitchen = KitchenCustomizationController::Find();
    const bool areSetsOpen = kitchen && kitchen->mode && kitchen->mode->SetHubPopupOpen();
    CurrentScene().PopupManager->LaunchPopup(popup, /*launchInstantly=*/areSetsOpen, /*replaceCurrent=*/false);
}

Ref<CustomizationTasksPopup> CustomizationTasksPopup::Create(const std::string& context) {
    auto popup = LoadScreen<CustomizationTasksPopup>(PopupPath);
    popup->Setup(context);
    return popup;
}

void CustomizationTasksPopup::Open(const std::string& context) { OpenAboveSets(Create(context)); }

// ---- What it shows ----

void CustomizationTasksPopup::Setup(const std::string& openingContext) {
    context = openingContext;
    kitchen = KitchenCustomizationController::Find();
    // Kept apart from isRevealingSet, which ShowSet clears for the first set: the ceremony still
    // has to be marked as shown then.
    const bool isSetNew = kitchen->CanShowNewSetCeremony() || kitchen->DebugForceSetReveal;
    isRevealingSet = isSetNew;
    // Set before ShowSet, which takes an empty TaskGroupId to mean that no tasks are left.
    group = kitchen->GetCurrentTasksGroup().value_or(CustomizationTasksGroupModel());
    UpdateCash();
    ShowSet();
    AddRows();
    newSetLabel->SetActive(isRevealingSet);
    if (isSetNew) kitchen->MarkNewSetCeremonyShown();
}

void CustomizationTasksPopup::UpdateCash() {
    cashValueLabel->text = LocalisationUtils::GetLocalisedDouble(kitchen->GetCurrentCash());
}

void CustomizationTasksPopup::ShowSet() {
    auto set = kitchen->GetCurrentTasksSet();
    const bool hasTasks = set && !group.TaskGroupId.empty();
    tasksPanel->SetActive(hasTasks);
    progressBar->Object().SetActive(hasTasks);
    currencyInfoButton->SetActive(hasTasks && !IsTutorialPlaying());
    progressTextLabel->Object().SetActive(hasTasks);
    allTasksComplete->SetActive(!hasTasks);
    if (!hasTasks) {
        titleTextLabel->text = "Heading[KitchenCustomization_AllComplete]";
        upperInfoTextLabel->text = "Info[KitchenCustomization_AllComplete]";
        return;
    }
    setId = set->SetId;
    const bool isFirstSet = setId == KitchenCustomizationController::FtueSetId;
    // The first set gets an info text instead of a reveal. Setup reads the flag again for
    // newSetLabel, so that label has to be set after this call.
    isRevealingSet = isRevealingSet && !isFirstSet;
    upperInfoTextLabel->Object().SetActive(isFirstSet);
    auto* theme = kitchen->TryGetThemeSoById(setId);
    titleTextLabel->text = theme ? theme->ThemeNameFullTitleLocKey : "Info[TaskGroup_1_FTUE]";
    taskSetImage->ShowSet(KitchenCustomizationController::ThemesOfSet(setId).front());
    progressBar->Show(*set, kitchen->GetCompletedTasksIds());
    ShowRemainingTasks();
}

void CustomizationTasksPopup::ShowRemainingTasks() {
    // Counts within the group, not the whole set. With 4 of 5 done, 1 remains and the singular key
    // is taken; 2 or 0 take the plural one.
    const auto [completed, total] = group.GetCompletionValues(kitchen->GetCompletedTasksIds());
    const int remaining = total - completed;
    progressTextLabel->LocaliseWithKey(remaining == 1 ? "Info[KitchenCustomization_UpgradeToNextGift]"
                                                      : "Info[KitchenCustomization_UpgradesToNextGift]",
                                       {remaining});
}

void CustomizationTasksPopup::AddRows() {
    const std::vector<CustomizationTaskModel> tasks = kitchen->GetAvailableTasks();
    for (const CustomizationTaskModel& task : tasks) {
        auto row = taskTemplate.Create(*tasksContentRoot);
        row->Initialize(task, task.UnlockedOptionsIds.empty() ? "" : task.UnlockedOptionsIds.front(),
                        kitchen->IsTaskNew(task.TaskId));
        row->unlockPressed.Add(this, &CustomizationTasksPopup::OnUnlockPressed);
        rows.push_back(row);
        // Marked only after IsTaskNew was asked for this row, so that marking cannot cost the row
        // its label.
        kitchen->MarkTaskAsSeenAsAvailable(task.TaskId);
    }
    // Fills the list up to three places: 2 tasks get 1 placeholder, 3 get none. With no tasks at
    // all there are no placeholders either.
    for (int i = int(tasks.size()); !tasks.empty() && i < maximumTasksInPopup; ++i)
        placeholderTemplate.Create(*tasksContentRoot);
}

void CustomizationTasksPopup::Show() {
    AbstractPopupController::Show();
    // Has to be read before the exchange below clears the flag. During a reveal presses are
    // ignored until OnSetRevealed; the exchange keeps the animation from playing again if Show is
    // called a second time.
    tasksInteractable = !isRevealingSet;
    if (std::exchange(isRevealingSet, false)) Animator->Play("KitchenSetUnlock");
    // Ends a cascade from an earlier Show, so that two never run together.
    StopTasksAnimationCascade();
    if (!IsTutorialPlaying()) cascade = StartRoutine(PlayTasksAnimationCascade());
}

// Draws the eye to the tasks that the player can pay.
Routine CustomizationTasksPopup::PlayTasksAnimationCascade() {
    // Chosen once, from the cash at the start; a price equal to the cash counts as affordable.
    std::vector<Ref<CustomizationTask>> affordable;
    for (const auto& row : rows)
        if (row->TaskData().CashPrice <= kitchen->GetCurrentCash()) affordable.push_back(row);
    if (affordable.empty()) co_return;
    co_await Seconds(pauseBeforeAttracting);
    // Runs until the routine is stopped. With three affordable rows the buttons start at 0.8,
    // 0.925 and 1.05 seconds, and the next round begins at 4.675: the last short pause, then the
    // long one.
    while (true) {
        for (const auto& row : affordable) {
            row->PlayButtonAttractAnimation();
            co_await Seconds(pauseBetweenTasks);
        }
        co_await Seconds(pauseBetweenCascades);
    }
}

void CustomizationTasksPopup::StopTasksAnimationCascade() {
    cascade.Stop();
    // Stopping the routine does not touch an animation already started, so the rows are set back
    // one by one.
    for (const auto& row : rows) row->StopButtonAttractAnimation();
}

// ---- Buying ----

void CustomizationTasksPopup::OnUnlockPressed(Ref<CustomizationTask> row) {
    if (!tasksInteractable || !kitchen) return;
    // Shut at the first press, so that a second one, on this row or another, cannot buy again
    // while the list closes.
    tasksInteractable = false;
    boughtTask = row->TaskData();
    // Cash equal to the price is enough: 50 buys a task for 50, while 49 leads to the other popup.
    if (kitchen->GetCurrentCash() < boughtTask.CashPrice) return OpenNotEnoughCashPopup();

    kitchen->CompleteTask(boughtTask);
    outcome = "Task Purchased";
    Fire(CashSpentSignal{{{"context", "Task List"},
                          {"cash_spent", boughtTask.CashPrice},
                          {"level_id", Project().Player->ReachedLevel()},
                          {"purchase", boughtTask.TaskId}}});

    PlaySoundEffect("ui/task_completion");
    StopTasksAnimationCascade();
    row->ShowAsUnlocked();
    UpdateCash();
    // Looked up by setId, because the current set may already be the next one if this was the last
    // task.
    for (const CustomizationTasksSetModel& set : kitchen->TasksSetModels())
        if (set.SetId == setId) progressBar->FillTo(set, kitchen->GetCompletedTasksIds());
    ShowRemainingTasks();
    // Added only after a purchase, so that other ways of closing do not lead into the kitchen.
    OnPopupClosed.Add(this, &CustomizationTasksPopup::UnlockTask);
    StartRoutine(CloseAfterPurchase());
}

Routine CustomizationTasksPopup::CloseAfterPurchase() {
    co_await Seconds(closesAfterPurchase);
    // Called directly, since OnCustomCloseButtonPressed does nothing while the gate is shut.
    OnCloseButtonPressed();
}

void CustomizationTasksPopup::UnlockTask() {
    Ref<IKitchenMode> mode = kitchen ? kitchen->mode : nullptr;
    if (!mode) return;
    // Only the first unlocked look is shown, however many the task brings. If the controller has
    // no data for it, the Cabinet category is opened.
    const std::string option = boughtTask.UnlockedOptionsIds.empty() ? "" : boughtTask.UnlockedOptionsIds.front();
    auto* look = kitchen->GetOptionData(option);
    if (mode->SetHubPopupOpen()) mode->TryCloseKitchenSetsHubPopup();
    mode->GoToKitchenFromTaskUnlock(look ? look->CustomizationCategory : KitchenCustomizationCategoriesEnum::Cabinet,
                                    option);
    if (!boughtTask.AssociatedDialogueId.empty())
        mode->ScheduleShowDialogueOnCustomizationModeExit(boughtTask.AssociatedDialogueId);
}

void CustomizationTasksPopup::OpenNotEnoughCashPopup() {
    // Set before closing, because closing sends the outcome with its signal.
    outcome = "Not Enough Cash";
    OnCloseButtonPressed();
    OpenAboveSets(LoadScreen<CustomizationNotEnoughCurrencyPopup>(CustomizationNotEnoughCurrencyPopup::PopupPath));
}

// ---- Leaving ----

void CustomizationTasksPopup::ShowCurrencyPopUp() {
    if (!tasksInteractable) return;
    tasksInteractable = false;
    auto popup = LoadScreen<CustomizationEarnCurrencyPopup>(CustomizationEarnCurrencyPopup::PopupPath);
    // The listener captures nothing of this list, which closes next; Open creates a fresh one.
    popup->OnCurrencyPopupDismissed.Add(popup.Get(), [] { Open("ReturningFromEarnCurrencyPopup"); });
    OnCloseButtonPressed();
    OpenAboveSets(popup);
}

void CustomizationTasksPopup::OnCustomCloseButtonPressed() {
    if (tasksInteractable) OnCloseButtonPressed();
}

void CustomizationTasksPopup::OnCloseButtonPressed() {
    // A second call while closing would send the interaction signal twice.
    if (IsClosing()) return;
    StopTasksAnimationCascade();
    FireInteraction();
    AbstractPopupController::OnCloseButtonPressed();
}

void CustomizationTasksPopup::FireInteraction() const {
    // A finished group overrides the outcome: buying the fifth of 5 tasks reports "Reward
    // Unlocked", not "Task Purchased". The test for total > 0 keeps an empty group, where 0 equals
    // 0, from counting as finished.
    const auto [completed, total] = group.GetCompletionValues(kitchen->GetCompletedTasksIds());
    Fire(TaskListInteractionSignal{{{"context", context},
                                    {"task_group_identifier", group.TaskGroupId},
                                    {"task_group_goal", total},
                                    {"task_group_progress", completed},
                                    {"outcome", total > 0 && completed == total ? "Reward Unlocked" : outcome}}});
}

void CustomizationTasksPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("tasksContentRoot", tasksContentRoot).Required();
    fields("tasksPanel", tasksPanel).Required();
    fields("currencyInfoButton", currencyInfoButton).Required();
    fields("newSetLabel", newSetLabel).Required();
    fields("allTasksComplete", allTasksComplete).Required();
    fields("cashValueLabel", cashValueLabel).Required();
    fields("titleTextLabel", titleTextLabel).Required();
    fields("upperInfoTextLabel", upperInfoTextLabel).Required();
    fields("progressTextLabel", progressTextLabel).Required();
    fields("taskSetImage", taskSetImage).Required();
    fields("progressBar", progressBar).Required();
    fields("taskTemplate", taskTemplate).Required();
    fields("placeholderTemplate", placeholderTemplate).Required();
    fields.Operation("ShowCurrencyPopUp", &CustomizationTasksPopup::ShowCurrencyPopUp).Required();
    fields.Operation("OnCustomCloseButtonPressed", &CustomizationTasksPopup::OnCustomCloseButtonPressed).Required();
    fields.Operation("OnSetRevealed", &CustomizationTasksPopup::OnSetRevealed).Required();
}
