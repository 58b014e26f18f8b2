/*
 * Shows the cache popup's close button after a delay and ties that button to its field.
 */
#include "AdPopups.h"

#include "engine/Animator.h"

Routine AdCachePopup::ShowCloseButtonAfter(float seconds) {
    co_await Seconds(seconds);
    closeButton->SetActive(true);
}

void AdCachePopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("closeButton", closeButton).Required();
}
