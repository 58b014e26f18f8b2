#include "LongList.h"

#include "ListFade.h"
#include "ListView.h"

static constexpr float heldFromEdge = 16;  // room for its shadow, which would else be cut off there

void LongList::ShowRows(int newCount, int newHeldIndex, Fill newFill) {
    count = newCount;
    heldIndex = newHeldIndex;
    fill = std::move(newFill);
    Object().SetActive(count > 0);
    Object().Resize({Object().Size().x, std::max(Top(count) - spacing, 0.0f)});
    Refresh();
}

void LongList::Refresh() {
    for (Row& each : rows) each.index = -1;
    held.index = -1;
}

void LongList::Put(Row& place, int index) {
    if (place.index == index) return;
    place.index = index;
    if (!place.object) {
        place.object = row.Create(Object());
        place.object->isLaidOut = false;
        place.object->anchor = Anchor::FromText("FillTop");
        place.object->pivot = {0.5f, 1};
        place.object->width = 0;
    }
    place.object->y = -Top(index);
    fill(*place.object, index);
}

void LongList::LateUpdate(float) {
    Ref<ScrollView> scroll = Object().GetInParents<ScrollView>();
    if (!scroll || count == 0) return;
    const Rect view = scroll->Object().Bounds(), own = Object().Bounds();
    const float scale = Object().Size().y / std::max(own.height, 1.0f);
    const float top = (own.Max().y - view.Max().y) * scale, bottom = top + view.height * scale;

    const float pitch = rowHeight + spacing;
    const std::size_t needed = std::size_t((bottom - top) / pitch) + 2;
    if (rows.size() < needed) {
        rows.resize(needed);
        Refresh();
    }
    const int first = std::max(int(top / pitch), 0), end = std::min(first + int(rows.size()), count);
    for (int index = first; index < end; ++index)
        if (index != heldIndex) Put(rows[std::size_t(index) % rows.size()], index);
    const float heldAt = std::max(top + heldFromEdge, std::min(Top(heldIndex), bottom - rowHeight - heldFromEdge));
    for (const Row& each : rows)
        if (each.object) each.object->SetActive(each.index >= first && each.index < end && !IsCovered(each, heldAt));
    ShowHeld(heldAt);
}

// Of a row that has gone below the held one, a strip would look out at the edge of the view.
bool LongList::IsCovered(const Row& each, float heldAt) const {
    if (!HoldsOne()) return false;
    const float place = Top(heldIndex), other = Top(each.index);
    return place > heldAt ? other >= heldAt : place < heldAt && other <= heldAt;
}

void LongList::ShowHeld(float y) {
    constexpr float fullShadowAt = 40;
    if (Ref<ListView> list = Object().GetInParents<ListView>())
        list->Object().GetInChildren<ListFade>()->isCovered = HoldsOne() && y < Top(heldIndex);
    heldShadow->SetActive(HoldsOne());
    if (held.object) held.object->SetActive(HoldsOne());
    if (!HoldsOne()) return;
    Put(held, heldIndex);
    const float place = Top(heldIndex);
    held.object->y = -y;
    heldShadow->y = heldFromEdge - y;
    heldShadow->height = rowHeight + 2 * heldFromEdge;
    heldShadow->alpha = std::min(1.0f, std::abs(y - place) / fullShadowAt);
    heldShadow->SetSiblingIndex(int(Object().Children().size()) - 1);
    held.object->SetSiblingIndex(int(Object().Children().size()) - 1);
}

void LongList::Describe(Fields& fields) {
    fields("row", row);
    fields("rowHeight", rowHeight);
    fields("spacing", spacing);
    fields("heldShadow", heldShadow).Required();
}
