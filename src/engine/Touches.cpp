/*
 * Follows each finger from its beginning to its end through an entry in `held`. Step receives the
 * input, Begin finds the target under the finger, and Move may hand the touch to an object further
 * up. Tell converts points from the canvas to the target's own space, and passes over a target
 * that is gone or inactive.
 */
#include "Touches.h"

#include "Engine.h"

bool TouchTarget::Covers(Vec2 point) const { return Object().LocalRect().Contains(point); }

static void Tell(Ref<TouchTarget> target, void (TouchTarget::*happened)(Vec2), Vec2 onCanvas) {
    if (target && target->IsActive())
        Guard("a touch", [&] { (target.Get()->*happened)(target->Object().ToScreen().Inverse() * onCanvas); });
}

static bool Listens(Ref<TouchTarget> target) {
    return target && target->Object().IsInteractable() && target->Object().TakesTouches();
}

static void CancelTouch(Ref<TouchTarget> target) {
    if (target) Guard("a touch", [&] { target->TouchCancelled(); });
}

void Touches::Step(const Input& input) {
    for (const Touch& touch : input.touches) {
        if (touch.finger < Touch::mouse) continue;  // the other buttons press nothing
        Vec2 point = Engine::Current().ToCanvas(touch.position);
        if (touch.phase == TouchPhase::Began) {
            Begin(touch.finger, point);
            continue;
        }
        auto found = std::ranges::find(held, touch.finger, &Held::finger);
        if (found == held.end()) continue;
        // The exchange makes the cancellation happen once, however long the finger stays down.
        if (!Listens(found->target) && !std::exchange(found->isIgnored, true)) CancelTouch(found->target);
        if (touch.phase == TouchPhase::Moved) Move(*found, point);
        if (touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Canceled) continue;
        Ref<TouchTarget> target = found->isIgnored ? nullptr : found->target;
        // The entry goes before the target is told, so `found` must not be used below; hence the
        // copy of the target.
        held.erase(found);
        if (touch.phase == TouchPhase::Ended)
            Tell(target, &TouchTarget::TouchEnded, point);
        else
            CancelTouch(target);
    }
}

void Touches::Begin(int finger, Vec2 point) {
    Ref<SceneObject> hit = Engine::Current().HitAt(point);
    Ref<TouchTarget> target = hit ? hit->GetInParents<TouchTarget>() : nullptr;
    held.push_back({.finger = finger, .target = target, .start = point, .isIgnored = !Listens(target)});
    if (!held.back().isIgnored) Tell(target, &TouchTarget::TouchBegan, point);
}

void Touches::Move(Held& held, Vec2 point) {
    if (!held.target) return;
    // Climbs from the target until one wants the drag, after which the owner is settled. With a
    // button in a scroll view, the button is cancelled, so it is not pressed, and the view gets
    // TouchBegan at the old start and then TouchMoved at the present point.
    for (auto* object = &held.target->Object(); object && !held.isDrag; object = object->Parent()) {
        Ref<TouchTarget> taker = object->Get<TouchTarget>();
        held.isDrag = Listens(taker) && taker->WantsDrag(point - held.start);
        if (!held.isDrag || taker == held.target) continue;
        if (!std::exchange(held.isIgnored, false)) CancelTouch(held.target);
        held.target = taker;
        Tell(taker, &TouchTarget::TouchBegan, held.start);
    }
    if (!held.isIgnored) Tell(held.target, &TouchTarget::TouchMoved, point);
}
