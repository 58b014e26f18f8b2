#include "RewardRow.h"

#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "game/framework/text/LocalisationUtils.h"

void RewardRow::Show(const WinLoseItems& items, const std::string& sign) {
    for (auto& object : std::exchange(shown, {}))
        if (object) object->Destroy();
    Object().SetActive(!items.empty());
    for (const WinLoseItem& item : items) {
        auto& object = shown.emplace_back(LoadObject(item.view.empty() ? itemPrefab : item.view, &Object()));
        if (item.setUp) item.setUp(*object);
        if (!item.view.empty()) continue;
        object->GetInChildren<Image>()->picture = item.picture;
        object->GetInChildren<Label>()->text =
            item.quantity > 0 ? sign + LocalisationUtils::GetLocalisedDouble(item.quantity) : "";
    }
}
