// The facts that targeting rules ask for.  They are made before any feature, so that each can connect its answers.
#include "game/framework/text/LocalisationUtils.h"
#include "game/level/LevelServices.h"
#include "game/save/GameDataModelProvider.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/settings/targeting/PlayerTargeting.h"
#include "game/shop/purchases/PurchaseHistoryTracker.h"
#include "game/social/clans/ClanCacheDataModel.h"
#include "game/startup/routine/Startup.h"
#include "packages/gamemanager/GameManagerService.h"

// Collects what targeting rules may ask about the player, as functions in one shared facts object.
// The first step fills in what is fixed for the run, such as version, store and region, and makes
// the targeting on top of it. The last step adds the answers that need the save, the purchases and
// the level services, and then marks the targeting as initialised. It therefore has to run after
// the models, the tracker and the game manager have been made.
STARTUP_STEP(CreatePlayerTargeting) {
    auto& facts = startup.Make<IPlayerFacts>();
    facts.appVersion = *Project().CurrentAppVersion;
    facts.storeVendor = Build::Data().StoreVendor;
    facts.deviceRegion = LocalisationUtils::GetCountryCode();
    Project().PlayerTargeting = &startup.Make<PlayerTargeting>(facts);
}

// Each answer asks the registry anew, since a load replaces the models.
static void AnswerFromBehaviour(IPlayerFacts& facts, GameDataModelProvider& models) {
    // The registry is captured by reference and each answer below holds a copy of this function,
    // so no answer keeps a model that a load has replaced.
    auto behaviour = [&models] { return models.Get<PlayerBehaviour>(); };
    facts.isSpender = [=] { return behaviour()->Spender; };
    facts.lastPurchaseDate = [=] { return behaviour()->LastPurchaseDate; };
    facts.levelCompletionTimes = [=] { return behaviour()->LevelsCompletedAdvancedData; };
    facts.rewardedAdTimes = [=] { return behaviour()->AdsWatchedAdvancedData; };
    // Zero stands for a date not yet set. With 0 stored and a clock at 5000 the answer is 5000;
    // with 4000 stored it stays 4000. The facts are captured by reference, so the clock is the one
    // in place when the question is asked.
    facts.firstBootDate = [=, &facts] {  // until it is set, this is the first start, and not one of 1970
        return behaviour()->FirstBootDate != 0 ? behaviour()->FirstBootDate : facts.now();
    };
    facts.saleViews = [=] {
        std::vector<IPlayerFacts::SaleView> views;
        for (const auto& view : behaviour()->SaleBrowsingAdvancedData) views.emplace_back(view.saleId, view.time);
        return views;
    };
}

static void AnswerFromPurchases(IPlayerFacts& facts, const PurchaseHistoryTracker& tracker) {
    // Builds a new list for each question, so the caller can keep it while the tracker records
    // further purchases.
    facts.purchaseHistory = [&tracker] {
        std::vector<IPlayerFacts::Purchase> history;
        for (const auto& entry : tracker.GetAllPurchases())
            history.emplace_back(entry.productID, entry.time, entry.value);
        return history;
    };
    facts.lastProductPurchased = [&tracker] {
        // The test guards back(), which must not be called on an empty list. It relies on a
        // spender having at least one entry, and on the newest entry being the last.
        return tracker.IsSpender() ? std::optional(tracker.GetAllPurchases().back().productID) : std::nullopt;
    };
    facts.hasPurchased = [&tracker](const std::string& productId) {  // the game's id; the tracker goes by the store's
        return std::ranges::count(tracker.GetAllPurchases(), productId, &PurchaseHistoryEntry::productID) > 0;
    };
    // This and the next two bind the tracker's address alone; the arguments of the question are
    // passed on as they come. The tracker has to outlive the facts.
    facts.highestPurchaseValue =
        std::bind_front(&PurchaseHistoryTracker::GetHighestPurchaseValueOverLastTime, &tracker);
    facts.averagePurchaseValue =
        std::bind_front(&PurchaseHistoryTracker::GetAveragePurchaseValueOverLastTime, &tracker);
    facts.purchaseCount = std::bind_front(&PurchaseHistoryTracker::GetPurchaseCountOverLastTime, &tracker);
}

STARTUP_STEP(InitValidationCriteria) {
    auto& facts = startup.Get<IPlayerFacts>();
    GameDataModelProvider& models = startup.Get<GameDataModelProvider>();
    AnswerFromBehaviour(facts, models);
    AnswerFromPurchases(facts, startup.Get<PurchaseHistoryTracker>());
    facts.clanId = [&models] { return models.Get<ClanCacheDataModel>()->JoinedClanId(); };
    // Captured by reference, with player and inventory looked up at each question. They may be
    // filled after this step, but must be there before a rule asks for a level or an item.
    LevelServices& services = LevelServices::Current();
    facts.playerGmId = [&gameManager = startup.Get<GameManagerService>()] { return gameManager.Id(); };
    facts.level = [&services] { return services.player->ReachedLevel(); };
    facts.itemQuantity = [&services](const std::string& item) { return services.inventory->GetShownQuantity(item); };
    // Set last, so that whoever sees the targeting as initialised finds all the answers above in
    // place.
    Project().PlayerTargeting->IsInitialised = true;
}
