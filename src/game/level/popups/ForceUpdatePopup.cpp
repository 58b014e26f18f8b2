/*
 * Binds the one button to the store page and hands Escape to the quit controller; neither path
 * closes the popup from here.
 */
#include "ForceUpdatePopup.h"

#include "game/framework/Refs.h"
#include "game/framework/popups/EscapeSystem.h"
#include "game/menu/StorePage.h"

void ForceUpdatePopup::UpdateButtonCallback() { OpenStorePage(); }

void ForceUpdatePopup::Escape() { Project().QuitGameController->Execute(); }

void ForceUpdatePopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields.Operation("UpdateButtonCallback", &ForceUpdatePopup::UpdateButtonCallback).Required();
}
