/*
 * Each time the mascot's animation completes, the next queued one is taken and played; with an
 * empty queue the default animation runs instead.
 */
#include "QueuedAnimations.h"

void QueuedAnimations::Created() { zorbel->OnAnimationComplete.Add(this, &QueuedAnimations::OnAnimationComplete); }

void QueuedAnimations::OnAnimationComplete() {
    if (queue.empty()) return PlayDefaultAnimation();
    ZorbelAnimationInfo next = std::move(queue.front());
    queue.pop();
    PlayAnimation(next);
}

void QueuedAnimations::Describe(Fields& fields) {
    fields("zorbel", zorbel).Required();
    fields("defaultAnimation", defaultAnimation).Required();
}
