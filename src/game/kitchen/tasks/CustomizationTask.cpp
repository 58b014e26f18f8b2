/*
 * Fills one row of the task list from a task model and switches it to its bought look. Initialize
 * comes first; ShowAsUnlocked then changes only what is visible, since the purchase itself is made
 * by the popup.
 */
#include "CustomizationTask.h"

#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/widgets/ObjectIdentifier.h"

void CustomizationTask::Initialize(const CustomizationTaskModel& taskModel, const std::string& optionID, bool asNew) {
    taskData = taskModel;
    // Appended to the key the template came with, so each row has to be initialised once: a second
    // call would add a second id.
    Object().Get<ObjectIdentifier>()->Key += taskData.TaskId;
    thumbnail->ShowLook(optionID);
    itemName->LocaliseWithKey(taskData.TaskTextMtfKey);
    cashPriceLabel->text = std::to_string(taskData.CashPrice);
    newLabel->SetActive(asNew);
}

void CustomizationTask::ShowAsUnlocked() {
    unlockButton->SetActive(false);
    unlockedButton->SetActive(true);
    newLabel->SetActive(false);
}

void CustomizationTask::Describe(Fields& fields) {
    fields("thumbnail", thumbnail).Required();
    fields("itemName", itemName).Required();
    fields("cashPriceLabel", cashPriceLabel).Required();
    fields("unlockButton", unlockButton).Required();
    fields("unlockedButton", unlockedButton).Required();
    fields("newLabel", newLabel).Required();
    fields("buttonAnimator", buttonAnimator).Required();
    fields.Operation("UnlockItem", &CustomizationTask::UnlockItem).Required();
}
