/*
 * Shows one form line in one of four states, with its rim, checkmark, caption and error; the
 * judging is left to the caller.
 */
#include "VerifiableInputField.h"

void VerifiableInputField::Setup(const Texts& texts) {
    caption->text = texts.label;
    error->text = texts.error;
    entry->hint = texts.hint;
    SetState(InputFieldState::Unfocused);
}

void VerifiableInputField::SetState(InputFieldState state) {
    // Indexed by InputFieldState, so the order must match. Unfocused has alpha 0, which hides the
    // rim.
    static const Color rims[] = {{235, 228, 229, 0}, {245, 245, 245, 255}, {66, 142, 47, 255}, {143, 49, 56, 255}};
    rim->color = rims[std::size_t(state)];
    if (state == InputFieldState::Focused) return;  // what is wrong stays in sight while he mends it
    checkmark->SetActive(state == InputFieldState::Accepted);
    // Error and caption take turns: only a rejected field shows the error instead of its caption.
    error->Object().SetActive(state == InputFieldState::Rejected);
    caption->Object().SetActive(state != InputFieldState::Rejected);
}

void VerifiableInputField::Describe(Fields& fields) {
    fields("entry", entry).Required();
    fields("caption", caption).Required();
    fields("error", error).Required();
    fields("rim", rim).Required();
    fields("checkmark", checkmark).Required();
}
