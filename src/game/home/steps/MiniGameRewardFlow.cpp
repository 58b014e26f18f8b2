/*
 * Grants the waiting mini-game payouts first and shows them afterwards, so the payment does not
 * hang on the flight. PayWhatIsUnclaimed returns only what was newly granted; Run flies that list
 * and, once called back, fires one signal that carries all of it.
 */
#include "MiniGameRewardFlow.h"

#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/menu/HomeServices.h"
#include "game/menu/steps/StepWaits.h"
#include "game/save/Player.h"

Routine MiniGameRewardFlow::Run() {
    // Waits only if there is something to pay; the rewards are then read afresh, as the login may
    // have changed them.
    if (home.miniGames && !home.miniGames->UnclaimedRewards().empty()) co_await UntilLoginHasEnded();
    const std::vector<RewardPayout> payouts = PayWhatIsUnclaimed();
    if (payouts.empty()) co_return;
    co_await UntilCalledBack([&](std::function<void()> done) { rewards.Fly(FlightsOf(payouts), std::move(done)); });
    EventRewardClaimedSignal claimed{"mini_game"};
    for (const RewardPayout& payout : payouts) claimed.AddPayout(payout.name, payout.quantity);
    Fire(claimed);
}

std::vector<RewardPayout> MiniGameRewardFlow::PayWhatIsUnclaimed() {
    std::vector<RewardPayout> paid;
    bool hasClaimed = false;
    if (Ref<IMiniGameRewards> miniGames = home.miniGames)
        for (const auto& [levelId, payout] : miniGames->UnclaimedRewards()) {
            const GrantResult result =
                rewards.GrantPayouts({payout}, RewardType::eMiniGame, "", "mini-game:" + levelId);
            if (result == GrantResult::Refused) continue;  // it is paid on the next visit
            miniGames->SetRewardClaimed(levelId);
            hasClaimed = true;
            // A result that is neither Refused nor Granted still marks the level as claimed, but
            // is not flown or reported.
            if (result == GrantResult::Granted) paid.push_back(payout);
        }
    // One save covers all claims of the run, and is requested even if nothing is left to fly.
    if (hasClaimed)
        player.RequestWriteProgressSaveDataToExternal("MiniGameRewardFlow: claimed reward", {.immediate = true});
    return paid;
}

std::vector<PayoutFlight> MiniGameRewardFlow::FlightsOf(const std::vector<RewardPayout>& payouts) const {
    std::vector<PayoutFlight> flights;
    for (const RewardPayout& payout : payouts) {
        Ref<SceneObject> counter = RewardPayoutCollectionHelper::CounterOf(payout.name);
        flights.push_back({payout, {.object = startPoint}, {.object = counter ? counter : homeTab}});
    }
    return flights;
}
