/*
 * Opens the link that the application settings give for this build's store vendor, or does nothing
 * without settings.
 */
#include "StorePage.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/application/ApplicationSettings.h"
#include "packages/BuildManager/Build.h"

void OpenStorePage() {
    if (auto settings = Project().ApplicationSettings)
        Engine::Current().OpenAddress(settings->StoreLink(ToJson(Build::Data().StoreVendor)));
}
