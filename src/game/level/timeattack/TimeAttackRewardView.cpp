/*
 * Fills a prize view from one item and its quantity: the picture comes from the sprite
 * configuration, and exactly one of two containers is shown, for a count or for a length of time.
 * Setup uses the widgets unchecked, so they have to be bound through Describe first.
 */
#include "TimeAttackRewardView.h"

#include "engine/Widgets.h"
#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/framework/Refs.h"
#include "game/framework/text/LocalizationManager.h"
#include "game/framework/widgets/RewardSpriteConfig.h"

void TimeAttackRewardView::Setup(const ItemQuantity& payout) {
    // Without a sprite configuration the picture stays as it was.
    if (auto sprites = Project().RewardSpriteConfig) rewardImage->picture = sprites->GetSpriteForItem(payout.itemId);
    bool isInfinite = ItemCurrencyId::IsInfinite(payout.itemId);  // its quantity is seconds
    quantityContainer->SetActive(!isInfinite);
    timeContainer->SetActive(isInfinite);
    // A negative time is shown as zero, while a count is written as it stands: 3 becomes x3.
    if (isInfinite)
        timeText->text = LocalizationManager::LocalizeTimeSpan(std::chrono::seconds(std::max(payout.quantity, 0)),
                                                               TimeFormatType::SingleDigit);
    else
        quantityText->text = fmt::format("x{}", payout.quantity);
}

void TimeAttackRewardView::Describe(Fields& fields) {
    fields("rewardImage", rewardImage).Required();
    fields("quantityContainer", quantityContainer).Required();
    fields("quantityText", quantityText).Required();
    fields("timeContainer", timeContainer).Required();
    fields("timeText", timeText).Required();
}
