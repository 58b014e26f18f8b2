/*
 * Makes the popups, the inbox item and the controller of the lives known by name, and adds their
 * settings and save models. The names are plain strings, so renaming a C++ class leaves them as
 * they are.
 */
#include "RegisterLives.h"

#include "GiftsInventoryModel.h"
#include "LivesInboxPopup.h"
#include "LivesPopup.h"
#include "LivesSettingsModel.h"
#include "OutOfLivesController.h"
#include "PlayerLivesStatusModel.h"
#include "game/save/SaveModels.h"
#include "game/settings/SettingsModels.h"

void RegisterLives(Types& types) {
    types.Add<InboxItem>("Vantrel.Economy.InboxItem");
    types.Add<LivesInboxPopup>("Vantrel.Economy.LivesInboxPopup");
    types.Add<LivesPopup>("Vantrel.Economy.LivesPopup");
    types.Add<OutOfLivesController>("Vantrel.Economy.OutOfLivesController");

    AddSettingsModel<LivesSettingsModel>("Vantrel.LivesSettingsModel");
    AddSaveModel<GiftsInventoryModel>("GiftsInventoryModel", 1);
    AddSaveModel<PlayerLivesStatusModel>("Vantrel.PlayerLivesStatusModel", 1);
}
