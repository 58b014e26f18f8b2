/*
 * Forwards the state number to the animator, if there is one.
 */
#include "ButtonAnimationStateSwapper.h"

#include "engine/Animator.h"

void ButtonAnimationStateSwapper::SetState(int state) {
    if (auto animator = Object().Get<Animator>()) animator->SetInteger("IdleAnimation", state);
}
