#pragma once
#include "CustomizationTask.h"
#include "TasksProgressBar.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"

// The task list: what can be bought for the kitchen now, and the way to the next presents.  A purchase closes it and
// leads to the slot whose looks it has unlocked.
class CustomizationTasksPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/CustomizationTasksPopup";
    static Ref<CustomizationTasksPopup> Create(const std::string& context);  // set up, but not launched
    static void Open(const std::string& context);

    void Setup(const std::string& openingContext);
    void InitWithSpoofData() override { Setup("DEBUG"); }
    void Show() override;
    void OnCloseButtonPressed() override;
    void Describe(Fields& fields) override;

private:
    void ShowSet();
    void AddRows();
    void UpdateCash();
    void ShowRemainingTasks();

    void OnUnlockPressed(Ref<CustomizationTask> row);
    void OpenNotEnoughCashPopup();
    Routine CloseAfterPurchase();
    void UnlockTask();  // takes the player to what was bought

    void ShowCurrencyPopUp();
    void OnCustomCloseButtonPressed();
    void OnSetRevealed() { tasksInteractable = true; }
    Routine PlayTasksAnimationCascade();
    void StopTasksAnimationCascade();
    void FireInteraction() const;

    Ref<KitchenCustomizationController> kitchen;
    std::string context, outcome = "Closed";
    std::string setId;                   // what the list shows, also after the last task of it was bought
    CustomizationTasksGroupModel group;  // the same
    CustomizationTaskModel boughtTask;
    bool tasksInteractable = true, isRevealingSet = false;
    std::vector<Ref<CustomizationTask>> rows;
    Routine cascade;

    Ref<SceneObject> tasksContentRoot, tasksPanel, currencyInfoButton, newSetLabel, allTasksComplete;
    Ref<Label> cashValueLabel, titleTextLabel, upperInfoTextLabel, progressTextLabel;
    Ref<KitchenPicture> taskSetImage;
    Ref<TasksProgressBar> progressBar;
    Template<CustomizationTask> taskTemplate;
    Template<> placeholderTemplate;
};
