/*
 * Settles in each frame whether a finger belongs to a list or to the pager. Update first switches
 * the lists by the pager's motion, then reads the touches against the speeds of the frame before,
 * and last notes which lists glide now. That order matters, as IsMovingUnder relies on the older
 * set.
 */
#include "ScrollableTab.h"

#include "engine/Engine.h"
#include "engine/Widgets.h"

void ScrollableTab::FindScrollLists() { scrollRectsInChildren = Object().GetAll<ScrollView>(/*inactiveToo=*/true); }

void ScrollableTab::Update(float) {
    if (!Owner) return;
    // Empty references go first, because the loops below dereference each entry.
    std::erase_if(scrollRectsInChildren, [](auto& list) { return !list; });
    for (auto& list : scrollRectsInChildren) list->SetEnabled(!Owner->ScrollActive());

    for (const Touch& touch : Engine::Current().input.touches) {
        Vec2 point = Engine::Current().ToCanvas(touch.position);
        auto isMoving = [&](auto& list) { return IsMovingUnder(*list, point); };
        if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled)
            isHeldByList = false;
        else if (TabInteractable() && std::ranges::any_of(scrollRectsInChildren, isMoving))
            isHeldByList = true;
    }

    gliding.clear();
    // With the usual threshold of 0.2, a speed of -0.3 counts as gliding and exactly 0.2 does not.
    for (auto& list : scrollRectsInChildren)
        if (std::abs(list->Speed().y) > scrollVelocityThreshold) gliding.insert(list.Get());
}

bool ScrollableTab::IsMovingUnder(const ScrollView& list, Vec2 point) const {
    return list.IsActive() && (list.IsDragging() || gliding.contains(&list)) && list.Object().Bounds().Contains(point);
}

void ScrollableTab::Describe(Fields& fields) {
    Tab::Describe(fields);
    fields("scrollVelocityThreshold", scrollVelocityThreshold);
}
