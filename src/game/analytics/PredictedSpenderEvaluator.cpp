/*
 * Watches one player for signs of a likely buyer and announces them with a signal. Spent coins are
 * added up in the behaviour model as they go, and the start of a local save update then tests the
 * figures. The flag for a sent signal lives in that same model.
 */
#include "PredictedSpenderEvaluator.h"

#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/time/TimeUtils.h"
#include "game/kitchen/recipes/RecipeModel.h"
#include "game/save/models/MatchTwoLevelsProgressModel.h"
#include "game/save/models/kitchen/KitchenCustomizationModel.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/social/clans/ClanCacheDataModel.h"

PredictedSpenderEvaluator::PredictedSpenderEvaluator(Player& player) : player(player) {
    player.Inventory.OnItemSpent.Add(this, &PredictedSpenderEvaluator::UpdateCoinsSpent);
    player.OnStartUpdatingLocalSaveData.Add(this, &PredictedSpenderEvaluator::TrySendEvent);
}

// With a first boot at 1000, this can hold up to 87399 but not at 87400, a full 86400 seconds
// later.
bool PredictedSpenderEvaluator::MeetsCriteria() const {
    return TimeUtils::GetUtcNow() - TimeUtils::kDayInSeconds < player.Model<PlayerBehaviour>()->FirstBootDate
           && DoAnyCriteriaSatisfy();
}

// Times are in seconds.
bool PredictedSpenderEvaluator::DoAnyCriteriaSatisfy() const {
    const PlayerBehaviour& behaviour = *player.Model<PlayerBehaviour>();
    // Play time and coins have to reach their limits together, and a joined clan needs a linked
    // network; the other signs are enough alone.
    return behaviour.Spender || (behaviour.TotalPlayTime() >= 2700 && behaviour.TotalCoinsSpent >= 300)
           || behaviour.AdsWatched >= 10
           || (!player.Model<ClanCacheDataModel>()->ClanJoinDates.empty() && isSocialNetworkLinked())
           || player.Model<MatchTwoLevelsProgressModel>()->TotalLevelAttempts >= 100
           || player.Model<RecipeModel>()->TotalTimeSpentViewingRecipes >= 60
           || player.Model<KitchenCustomizationModel>()->TotalTimeSpentViewingOptions >= 400;
}

void PredictedSpenderEvaluator::TrySendEvent() {
    if (player.Model<PlayerBehaviour>()->PredictedSpenderEventSent || !MeetsCriteria()) return;
    player.Model<PlayerBehaviour>()->PredictedSpenderEventSent = true;  // first, since a listener may ask for a save
    Fire(PredictedSpenderSignal{});
}

void PredictedSpenderEvaluator::UpdateCoinsSpent(const std::string& item, int quantity) {
    if (item != "Coin") return;
    int& total = player.Model<PlayerBehaviour>()->TotalCoinsSpent;
    // Added in 64 bits, so a large sum doesn't wrap: 2147483600 plus 100 stops at 2147483647.
    total = int(std::min<std::int64_t>(std::int64_t(total) + quantity, std::numeric_limits<int>::max()));
}
