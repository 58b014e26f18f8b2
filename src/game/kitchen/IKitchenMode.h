#pragma once
#include "game/kitchen/customization/KitchenCustomizationSO.h"
#include "game/menu/services/IFurnishingMode.h"

// The mode in which the player furnishes, as the tasks and their popups see it.
class IKitchenMode : public IFurnishingMode {
public:
    // Goes to the slot and opens its drawer with that look.  On the way back the group's present is shown, then the
    // completed set, and last of all KitchenSetCompleteFlowEnded is raised, whatever of it there was.
    virtual void GoToKitchenFromTaskUnlock(KitchenCustomizationCategoriesEnum category,
                                           const std::string& optionId) = 0;
    virtual void ScheduleShowDialogueOnCustomizationModeExit(const std::string& dialogueId) = 0;
    Event<> KitchenSetCompleteFlowEnded;

    virtual void EnterExitCustomizationModeWithTaskReturn(int navigationIndex, const std::string& context,
                                                          bool returnToTasks) = 0;
    virtual void RegisterFlowExitAction(std::function<void()> action) = 0;  // called once, when the mode is left

    virtual bool SetHubPopupOpen() const = 0;
    virtual void TryCloseKitchenSetsHubPopup() = 0;
};
