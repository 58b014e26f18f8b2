/*
 * Swaps coins for boosts in the inventory and signals the spending only when the swap succeeded.
 */
#include "BoostShop.h"

#include "game/framework/signals/Fire.h"
#include "game/framework/signals/ShopSignals.h"
#include "game/level/LevelServices.h"

bool BuyBoosts(const BoostOffer& offer) {
    const LevelServices& services = LevelServices::Current();
    if (!services.inventory->TryExchange({{"Coin", offer.cost}}, {{offer.item, offer.quantity}})) return false;
    // Without a scene controller no level is running, and the signal reports level 0.
    const bool isInLevel = bool(services.matchGame.MatchGameSceneController);
    Fire(CurrencySpentSignal{offer.cost, "BuyBoostPopup", offer.item, offer.quantity,
                             isInLevel ? services.levels.LevelIndex() : 0});
    return true;
}
