#include "ButtonWithTextureState.h"

void ButtonWithTextureState::SetState(State state) {
    InactiveSprite->SetActive(state == State::Inactive);
    ActiveSprite->SetActive(state == State::Active);
}

void ButtonWithTextureState::Describe(Fields& fields) {
    fields("InactiveSprite", InactiveSprite).Required();
    fields("ActiveSprite", ActiveSprite).Required();
}
