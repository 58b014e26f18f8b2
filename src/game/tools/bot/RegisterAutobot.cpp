/*
 * Adds two types to the registry that the caller passes in, each under a fixed name.
 */
#include "RegisterAutobot.h"

#include "AutobotStateTracker.h"
#include "game/tools/remote/AutoplayController.h"

void RegisterAutobot(Types& types) {
    types.Add<AutobotStateTracker>("Vantrel.Autobot.AutobotStateTracker");
    types.Add<AutoplayController>("Vantrel.Testing.AutoplayController");
}
