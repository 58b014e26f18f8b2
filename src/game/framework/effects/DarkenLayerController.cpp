/*
 * Turns show and hide requests into animator triggers, using `isShown` to pass on only real
 * changes. It starts as hidden, so a first Hide does nothing.
 */
#include "DarkenLayerController.h"

void DarkenLayerController::SetShown(bool shown) {
    if (std::exchange(isShown, shown) == shown) return;  // the clip would start again from its far end, and blink
    // Withdraws an opposite trigger that may still be pending, which could otherwise play after
    // the new one.
    animator->ResetTrigger(shown ? disappearTrigger : appearTrigger);
    animator->SetTrigger(shown ? appearTrigger : disappearTrigger);
}

void DarkenLayerController::Describe(Fields& fields) {
    fields("animator", animator).Required();
    fields("appearTrigger", appearTrigger);
    fields("disappearTrigger", disappearTrigger);
    fields.Operation("Show", &DarkenLayerController::Show);
    fields.Operation("Hide", &DarkenLayerController::Hide);
}
