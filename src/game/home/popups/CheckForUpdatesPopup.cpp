/*
 * Opens the store page from the popup's download button; the press does not itself close the
 * popup.
 */
#include "CheckForUpdatesPopup.h"

#include "game/menu/StorePage.h"

void CheckForUpdatesPopup::DownloadButtonPressed() { OpenStorePage(); }

void CheckForUpdatesPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields.Operation("DownloadButtonPressed", &CheckForUpdatesPopup::DownloadButtonPressed).Required();
}
