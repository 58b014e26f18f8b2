/*
 * Flips the open state and mirrors it into the animator's "Open" flag; without an animator only
 * the state changes.
 */
#include "AccordionController.h"

#include "engine/Animator.h"

void AccordionController::Toggle() {
    isOpen = !isOpen;
    if (auto animator = Object().Get<Animator>()) animator->SetBool("Open", isOpen);
}

void AccordionController::Describe(Fields& fields) { fields.Operation("Toggle", &AccordionController::Toggle); }
