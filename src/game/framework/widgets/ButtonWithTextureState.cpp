/*
 * Activates the object that belongs to the given state and deactivates the other, so SetState
 * leaves exactly one look switched on.
 */
#include "ButtonWithTextureState.h"

void ButtonWithTextureState::SetState(ButtonTextureState state) {
    InactiveSprite->SetActive(state == ButtonTextureState::Inactive);
    ActiveSprite->SetActive(state == ButtonTextureState::Active);
}

void ButtonWithTextureState::Describe(Fields& fields) {
    fields("InactiveSprite", InactiveSprite).Required();
    fields("ActiveSprite", ActiveSprite).Required();
    fields.Operation("SetState", &ButtonWithTextureState::SetState);
}
