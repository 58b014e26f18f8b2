/*
 * Frames a look into the shop with two timestamps in the PlayerBehaviour model and reports the
 * stay as one signal. Begin has to run first, because End takes the time spent from the start that
 * Begin stored there.
 */
#include "ShopVisit.h"

#include "game/framework/Refs.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/ShopSignals.h"
#include "game/framework/time/TimeUtils.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/shop/catalogue/Shop.h"

void ShopVisit::Begin(const std::string& shopContext) {
    Ref<PlayerBehaviour> behaviour = Project().Player->Model<PlayerBehaviour>();
    behaviour->ShopStartTime = TimeUtils::GetUtcNow();
    behaviour->ShopContext = shopContext;
}

// The signal takes its context from the argument, not from the ShopContext that Begin stored.
// Times are in seconds: a start of 1000 and an end of 1090 give a TimeSpent of 90. A bonus without
// a time limit is sent as -1.
void ShopVisit::End(const std::string& openingContext, bool purchaseMade) {
    Ref<PlayerBehaviour> behaviour = Project().Player->Model<PlayerBehaviour>();
    behaviour->ShopEndTime = TimeUtils::GetUtcNow();
    const auto bonus =
        IFirstPurchaseBonus::FactsOf(LevelServices::Current().metaGame->TryGetFeature<Shop>()->firstPurchaseBonus);
    Fire(StoreInteractionSignal{.Context = openingContext,
                                .Outcome = purchaseMade ? "purchase" : "no_purchase",
                                .TimeSpent = int(behaviour->ShopEndTime - behaviour->ShopStartTime),
                                .PurchaseBonusShown = bonus.isShown,
                                .PurchaseBonusItems = bonus.items,
                                .PurchaseBonusTime = bonus.secondsLeft.value_or(-1)});
}
