/*
 * Fills a row with one object for each item. Show removes the earlier objects, builds the new ones
 * and calls ShrinkToFit last, since that adds up their final widths.
 */
#include "RewardRow.h"

#include "engine/Layout.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "game/framework/text/LocalisationUtils.h"

void RewardRow::Show(const WinLoseItems& items) {
    for (auto& object : std::exchange(shown, {}))
        if (object) object->Destroy();
    Object().SetActive(!items.empty());
    for (const WinLoseItem& item : items) {
        auto& object = shown.emplace_back(LoadObject(item.view.empty() ? itemPrefab : item.view, &Object()));
        if (item.setUp) item.setUp(*object);
        // An item with a view of its own gets no picture or number here.
        if (!item.view.empty()) continue;
        auto picture = object->GetInChildren<Image>();
        picture->picture = item.picture;
        auto quantity = object->GetInChildren<Label>();
        quantity->text = "x" + LocalisationUtils::GetLocalisedDouble(item.quantity);
        quantity->Object().SetActive(item.quantity > 1);
        // Without its number a single item needs only the width of its picture.
        if (item.quantity <= 1) object->width = picture->Object().width;
    }
    ShrinkToFit();
}

void RewardRow::ShrinkToFit() {
    static constexpr float margin = 24;
    float needed = 0, available = Object().width - 2 * margin;
    for (auto& object : shown) needed += object->width;
    if (!shown.empty()) available -= Object().Get<Row>()->spacing * float(shown.size() - 1);
    // Objects 400 wide together with 300 to spare are scaled to 0.75; the limit of 1 keeps a few
    // items from growing.
    for (auto& object : shown) object->scale = std::min(available / needed, 1.0f);
}
