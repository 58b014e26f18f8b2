/*
 * Small button behaviours: a held finger raises an event, and the others pass a state on to
 * sprites or to an animator.
 */
#include "Buttons.h"

#include "Refs.h"
#include "engine/Engine.h"

void HoldButton::Enabled() {
    // Each enabling makes a fresh gesture, as Disabled destroys the old one.
    holdGesture.emplace().OnHoldCompletedEvent.Add(this, &HoldButton::OnHoldCompleted);
    if (auto gestures = Project().GestureService) gestures->AddGesture(&*holdGesture);
}

void HoldButton::OnHoldCompleted(HoldGesture& gesture) {
    Vec2 begin = Engine::Current().ToCanvas(gesture.BeginPosition());
    // The place where the finger came down decides, brought from the canvas into the object's own
    // space.
    if (Object().LocalRect().Contains(Object().ToScreen().Inverse() * begin)) onHoldEvent.Raise();
}

void ButtonWithTextureState::SetState(State state) {
    InactiveSprite->SetActive(state == State::Inactive);
    ActiveSprite->SetActive(state == State::Active);
}

void ButtonWithTextureState::Describe(Fields& fields) {
    fields("InactiveSprite", InactiveSprite).Required();
    fields("ActiveSprite", ActiveSprite).Required();
}

void ButtonAnimationStateSwapper::SetState(int state) {
    if (auto animator = Object().Get<Animator>()) animator->SetInteger("IdleAnimation", state);
}

void AccordionController::Toggle() {
    isOpen = !isOpen;
    // isOpen has changed even if there is no animator to show it.
    if (auto animator = Object().Get<Animator>()) animator->SetBool("Open", isOpen);
}

void AccordionController::Describe(Fields& fields) { fields.Operation("Toggle", &AccordionController::Toggle); }
