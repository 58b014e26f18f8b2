/*
 * Records about the kitchen, its tasks and recipes, several of which leave their property names to
 * the sender.
 */
#pragma once
#include "AppSignals.h"

struct CashSpentSignal {
    SignalProperties Data;
};
struct CustomKitchenSetViewedSignal {
    SignalProperties Data;
};
struct CustomKitchenSlotViewedSignal {
    SignalProperties Data;
};
struct TaskListInteractionSignal {
    SignalProperties Data;
};
struct CustomKitchenInteractionSignal {
    std::string Context;
};
// Handlers of GenericEventSignal don't receive this one, since the bus looks up the exact type.
struct RecipeViewedSignal : GenericEventSignal {};
struct RecipeSharingSignal {
    std::string Context, RecipeName;
    bool Outcome = false;  // it was shared
    std::string Type;
};
