/*
 * Adds the kitchen's task components and popups to the type registry, each under a fixed name
 * written out as a string. The names are independent of the C++ identifiers, so renaming a class
 * does not change its registered name.
 */
#include "RegisterTasks.h"

#include "CustomizationTasksBadge.h"
#include "CustomizationTasksPopup.h"
#include "KitchenCashPopups.h"

void RegisterKitchenTasks(Types& types) {
    types.Add<CustomizationEarnCurrencyPopup>("Vantrel.Kitchen.CustomizationEarnCurrencyPopup");
    types.Add<CustomizationLockedCategoryPopup>("Vantrel.Kitchen.CustomizationLockedCategoryPopup");
    types.Add<CustomizationNewSeasonalOptionsPopup>("Vantrel.Kitchen.CustomizationNewSeasonalOptionsPopup");
    types.Add<CustomizationNotEnoughCurrencyPopup>("Vantrel.Kitchen.CustomizationNotEnoughCurrencyPopup");
    types.Add<CustomizationTask>("Vantrel.Kitchen.CustomizationTask");
    types.Add<CustomizationTasksBadge>("Vantrel.Kitchen.CustomizationTasksBadge");
    types.Add<CustomizationTasksPopup>("Vantrel.Kitchen.CustomizationTasksPopup");
    // Its header comes in through CustomizationTasksPopup.h.
    types.Add<TasksProgressBar>("Vantrel.Kitchen.TasksProgressBar");
}
