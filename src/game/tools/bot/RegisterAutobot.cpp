#include "RegisterAutobot.h"

#include "AutobotStateTracker.h"

void RegisterAutobot(Types& types) { types.Add<AutobotStateTracker>("Vantrel.Autobot.AutobotStateTracker"); }
