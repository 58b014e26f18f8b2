#include "RewardView.h"

#include "RewardSpriteConfig.h"
#include "engine/Widgets.h"
#include "game/framework/Refs.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/text/LocalizationManager.h"

void RewardView::Created() {
    if (!isFilled && !item.empty()) Show(item, quantity);
}

void RewardView::Show(const std::string& newItem, int newQuantity) {
    isFilled = true;
    item = newItem;
    quantity = std::max(newQuantity, 0);
    auto sprites = Project().RewardSpriteConfig;
    icon->picture = sprites ? sprites->GetSpriteForItem(item) : "gift";
    Object().SetActive(!icon->picture.empty());  // a server may list items that this build does not know, and can't pay

    bool isTimed = item.starts_with("Infinite"), isMoney = item == "Coin" || item == "KitchenCash";
    infiniteTimerRoot->SetActive(isTimed);
    infinitySymbol->SetActive(isTimed && item != "InfiniteLives");  // a heart says it all
    if (isTimed)
        infiniteTimerText->text =
            LocalizationManager::LocalizeTimeSpan(std::chrono::seconds(quantity), TimeFormatType::SingleDigit);
    else if (quantity == 1 && !isMoney)
        quantityText->text = "";
    else
        quantityText->text = (isMoney ? "" : "x") + LocalisationUtils::GetLocalisedDouble(quantity);
    quantityText->Object().SetActive(!isTimed && !quantityText->text.empty());  // so the picture takes its room
}

Ref<SceneObject> RewardView::CollectionStart() const { return icon ? Ref(&icon->Object()) : nullptr; }

void RewardView::SetTrigger(const std::string& trigger) {
    if (animator) animator->SetTrigger(trigger);
}

void RewardView::SetState(const std::string& state) {
    if (animator) animator->Play(state);
}

void RewardView::Describe(Fields& fields) {
    fields("item", item);
    fields("quantity", quantity);
    fields("icon", icon);
    fields("quantityText", quantityText);
    fields("infiniteTimerRoot", infiniteTimerRoot);
    fields("infiniteTimerText", infiniteTimerText);
    fields("infinitySymbol", infinitySymbol);
    fields("animator", animator);
}

std::vector<int> RewardContainerUtils::CalculateRewardContainer(int rewards, int rows) {
    std::vector<int> counts(std::size_t(std::max(rows, 0)));
    int used = std::min(int(std::sqrt(float(rewards))), rows);
    if (used < 1) return counts;
    int longest = (rewards + used - 1) / used, shorter = used * longest - rewards;
    for (int i = 0; i < used; ++i) counts[std::size_t(i)] = i < used - shorter ? longest : longest - 1;
    return counts;
}
