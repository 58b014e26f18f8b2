#include "ForceUpdatePopup.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/application/ApplicationSettings.h"
#include "game/framework/popups/EscapeSystem.h"
#include "packages/BuildManager/Build.h"

void ForceUpdatePopup::UpdateButtonCallback() {
    std::string vendor = ToJson(Build::Data().StoreVendor);
    if (auto settings = Project().ApplicationSettings) Engine::Current().OpenAddress(settings->StoreLink(vendor));
}

void ForceUpdatePopup::Escape() { Project().QuitGameController->Execute(); }

void ForceUpdatePopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields.Operation("UpdateButtonCallback", &ForceUpdatePopup::UpdateButtonCallback).Required();
}
