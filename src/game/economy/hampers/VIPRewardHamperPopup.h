/*
 * Adapts the hamper popup to the league reward by fixing its type and ad placement, and by taking
 * rank and trophies along with the id.
 */
#pragma once
#include "RewardHamperPopup.h"

// The reward of the league for players who have won all levels.
class VIPRewardHamperPopup : public RewardHamperPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/VIPRewardHamperPopup";
    VIPRewardHamperPopup()
        : RewardHamperPopup({.type = RewardType::eVIPLeagueAdvert,
                             .adPlacement = AdPlacements::RewardedTournament,
                             .alwaysRequestsAd = true}) {}

    using RewardHamperPopup::SetupReward;
    // Without the using declaration above, this overload would hide the base's SetupReward(int).
    void SetupReward(int rewardId, int rank, int trophies);
    void InitWithSpoofData() override;

private:
    void OnCollected() override;
    int playerRank = 0, playerTrophies = 0;
};
