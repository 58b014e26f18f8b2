/*
 * Holds the league rank and trophies from setup until the reward has been paid, then sends them
 * with the payouts in one claim signal.
 */
#include "VIPRewardHamperPopup.h"

#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/Fire.h"

void VIPRewardHamperPopup::SetupReward(int rewardId, int rank, int trophies) {
    // Both numbers are stored before the base sets up the reward, so they are in place whenever
    // OnCollected runs.
    playerRank = rank;
    playerTrophies = trophies;
    SetupReward(rewardId);
}

void VIPRewardHamperPopup::InitWithSpoofData() {
    playerRank = playerTrophies = 1;
    RewardHamperPopup::InitWithSpoofData();
}

void VIPRewardHamperPopup::OnCollected() {
    EventRewardClaimedSignal signal = {.EventIdentifier = "eoc_league",
                                       .FinalTournamentPosition = playerRank,
                                       .FinalTournamentTokensCollected = playerTrophies,
                                       .RewardedADWatched = hamper->ExtraRewardsUnlocked()};
    for (const RewardPayout& payout : PayoutsReceived()) signal.AddPayout(payout.name, payout.quantity);
    Fire(signal);
}
