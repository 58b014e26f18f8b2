#include "Touches.h"

#include "Engine.h"

bool TouchTarget::Covers(Vec2 point) const { return Object().LocalRect().Contains(point); }

static void Tell(Ref<TouchTarget> target, void (TouchTarget::*happened)(Vec2), Vec2 onCanvas) {
    if (target && target->IsActive())
        Guard("a touch", [&] { (target.Get()->*happened)(target->Object().ToScreen().Inverse() * onCanvas); });
}

void Touches::Step(const Input& input) {
    Engine& engine = Engine::Current();
    for (const Touch& touch : input.touches) {
        if (touch.finger < Touch::mouse) continue;  // the other buttons press nothing
        Vec2 point = engine.ToCanvas(touch.position);
        if (touch.phase == TouchPhase::Began) {
            Ref<SceneObject> hit = engine.HitAt(point);
            held.push_back({touch.finger, hit ? hit->GetInParents<TouchTarget>() : nullptr, point, false});
            Tell(held.back().target, &TouchTarget::TouchBegan, point);
            continue;
        }
        auto found = std::ranges::find(held, touch.finger, &Held::finger);
        if (found == held.end()) continue;
        if (touch.phase == TouchPhase::Moved) Move(*found, point);
        if (touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Canceled) continue;
        Ref<TouchTarget> target = found->target;
        held.erase(found);
        if (touch.phase == TouchPhase::Ended)
            Tell(target, &TouchTarget::TouchEnded, point);
        else if (target)
            Guard("a touch", [&] { target->TouchCancelled(); });
    }
}

void Touches::Move(Held& held, Vec2 point) {
    if (!held.target) return;
    for (auto* object = &held.target->Object(); object && !held.isDrag; object = object->Parent()) {
        Ref<TouchTarget> taker = object->Get<TouchTarget>();
        held.isDrag = taker && taker->WantsDrag(point - held.start);
        if (!held.isDrag || taker == held.target) continue;
        Guard("a touch", [&] { held.target->TouchCancelled(); });
        held.target = taker;
        Tell(taker, &TouchTarget::TouchBegan, held.start);
    }
    Tell(held.target, &TouchTarget::TouchMoved, point);
}
