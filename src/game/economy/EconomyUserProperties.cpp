/*
 * Collects the player's economy as one flat JSON object: single figures first, then item
 * quantities, then the time left on unlimited items. The last two groups come from tables that
 * pair a property name with an inventory id, so another item needs just another entry.
 */
#include "EconomyUserProperties.h"

#include "game/economy/lives/UnlimitedResourcesHelper.h"
#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/economy/rewards/XPManager.h"
#include "game/menu/IGiftInbox.h"
#include "game/save/Player.h"

Json EconomyUserProperties::GetUserProperties() const {
    Json properties = {
        {"current_inbox_lives", gifts.GiftCount()},
        {"player_level", experience.GetUserLevel()},
        {"progression_Reward_progress", rewards.GetLevelRewardProgress(rewards.LevelRewardProgression()).progress}};
    // The name under which the value is reported comes first, the inventory id second. The first
    // entry spells out std::pair and so fixes the type that the others take.
    for (auto [name, item] : {std::pair{"current_coin", "Coin"},
                              {"current_lives", "Heart"},
                              {"current_boost_hammer", "InGameBoostDamageCell"},
                              {"current_boost_peeler", "InGameBoostDamageColumn"},
                              {"current_boost_knife", "InGameBoostDamageRow"},
                              {"current_boost_whisk", "InGameBoostShuffle"},
                              {"current_boost_rocket", "PreGameBoostLineBomb"},
                              {"current_boost_bomb", "PreGameBoostAreaBomb"},
                              {"current_boost_chilli", "PreGameBoostColorBomb"}})
        properties[name] = player.Inventory.GetQuantity(item);
    for (auto [name, item] : {std::pair{"unlimited_lives_remaining", ItemCurrencyId::InfiniteLives},
                              {"unlimited_rockets_remaining", "InfinitePreGameLineBomb"},
                              {"unlimited_bombs_remaining", "InfinitePreGameAreaBomb"},
                              {"unlimited_chillis_remaining", "InfinitePreGameColorBomb"}}) {
        // These items are reported by the time they still run, not by quantity.
        Duration left = UnlimitedResourcesHelper::GetInfiniteResourceTimeRemaining(player.Inventory, item);
        // Turns the duration into seconds with a fraction: an hour and a half becomes 5400.0.
        properties[name] = std::chrono::duration<double>(left).count();
    }
    return properties;
}
