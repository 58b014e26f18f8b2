#include "CheckForUpdatesPopup.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/application/ApplicationSettings.h"
#include "packages/BuildManager/Build.h"

void CheckForUpdatesPopup::DownloadButtonPressed() {
    Engine::Current().OpenAddress(Project().ApplicationSettings->StoreLink(ToJson(Build::Data().StoreVendor)));
}

void CheckForUpdatesPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields.Operation("DownloadButtonPressed", &CheckForUpdatesPopup::DownloadButtonPressed).Required();
}
