/*
 * Makes the autofill data provider from the setup's player string and publishes it through
 * Project().
 */
#include "game/events/giveaway/AutofillDataProvider.h"
#include "game/framework/Refs.h"
#include "game/startup/routine/Startup.h"

STARTUP_STEP(CreateAndInitAutofillDataProvider) {
    Project().AutofillDataProvider = &startup.Make<AutofillDataProvider>(startup.setup.player.string());
}
