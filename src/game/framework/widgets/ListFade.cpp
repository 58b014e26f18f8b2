/*
 * Fades its object out as the scrolling left below shrinks from the object's own height to zero.
 */
#include "ListFade.h"

#include "ListView.h"

void ListFade::LateUpdate(float) {
    const LockableScrollRect& scroll = Object().GetInParents<ListView>()->Scroll();
    const float following = scroll.Range().y - scroll.Offset().y;
    Object().alpha = isCovered ? 0 : std::clamp(following / Object().height, 0.0f, 1.0f);
}
