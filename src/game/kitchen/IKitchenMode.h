#pragma once
#include "game/kitchen/customization/KitchenCustomizationSO.h"
#include "game/menu/services/IFurnishingMode.h"

// The mode in which the player furnishes, as the kitchen's buttons, tasks and popups see it.
class IKitchenMode : public IFurnishingMode {
public:
    static constexpr int CentreTab = 2;  // the page in the middle of the kitchen

    // ---- In and out.  The context is what analytics are told; without one they hear nothing ----
    virtual void EnterExitCustomizationMode(int navigationIndex, const std::string& context,
                                            bool calledFromExitButton) = 0;
    virtual void EnterExitCustomizationModeWithTaskReturn(int navigationIndex, const std::string& context,
                                                          bool returnToTasks) = 0;  // always enters
    virtual void ForceExitCustomizationMode() = 0;

    // Goes to the slot and opens its drawer with that look.  On the way back the group's present is shown, then the
    // completed set, and last of all KitchenSetCompleteFlowEnded is raised, whatever of it there was.
    virtual void GoToKitchenFromTaskUnlock(KitchenCustomizationCategoriesEnum category,
                                           const std::string& optionId) = 0;
    virtual void ShowKitchenTheme(const std::string& themeId, bool returnToTasks) = 0;  // tries a whole set
    Event<> KitchenSetCompleteFlowEnded;

    virtual void RegisterFlowExitAction(std::function<void()> action) = 0;  // called once, when the mode is left
    virtual void RegisterOpenTasksPopupOnExit() = 0;
    virtual void ScheduleShowDialogueOnCustomizationModeExit(const std::string& dialogueId) = 0;

    // ---- While it is on ----
    virtual void OpenOptionDrawer(KitchenCustomizationCategoriesEnum category, const std::string& itemToFocusOn) = 0;
    virtual bool IsDrawerOpen() const = 0;
    virtual void LockScrolling(bool isLocked) = 0;  // of the pages

    // ---- Popups ----
    virtual void OpenTasksPopup(const std::string& context, bool launchInstantly) = 0;
    virtual void OnOpenTaskButtonPressed() = 0;
    virtual void KitchenSetsHubButtonPressed(const std::string& themeId) = 0;  // scrolls to that set, if any
    virtual bool SetHubPopupOpen() const = 0;
    virtual void TryCloseKitchenSetsHubPopup() = 0;
};
