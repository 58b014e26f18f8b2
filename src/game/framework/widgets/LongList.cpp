#include "LongList.h"

#include "engine/Widgets.h"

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
    for (const Row& each : rows)
        if (each.object) each.object->SetActive(each.index >= first && each.index < end);
    KeepInSight(top, bottom);
}

void LongList::KeepInSight(float top, float bottom) {
    constexpr float fullShadowAt = 40;
    const bool isThere = heldIndex >= 0 && heldIndex < count;
    heldShadow->SetActive(isThere);
    if (held.object) held.object->SetActive(isThere);
    if (!isThere) return;
    Put(held, heldIndex);
    const float place = Top(heldIndex), y = std::max(top, std::min(place, bottom - rowHeight));
    held.object->y = -y;
    heldShadow->y = -y;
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
