/*
 * Plain records about limited events, bingo, giveaways and the collect shop, which carry values
 * from the sender to subscribers. Only the reward claim has logic, for summing its payouts.
 */
#pragma once
#include "AppSignals.h"

struct EventInteractionSignal {
    std::string EventIdentifier, Context;
    int Goal = 0, Progress = 0;
    std::string Outcome;
};
struct EventRewardClaimedSignal {
    std::string EventIdentifier;
    std::map<std::string, int> EventRewardCollected = {};
    int CoinsAdded = 0, FinalTournamentPosition = 0;
    std::string BucketID = {};
    int FinalTournamentTokensCollected = 0;
    bool RewardedADWatched = false;
    std::string Context = {};

    /* Can be called once per reward, as quantities add up. Coins are counted in both places: two
       calls with "Coin" and 50 leave CoinsAdded at 100 and the map's "Coin" entry at 100 too. */
    void AddPayout(const std::string& item, int quantity) {
        if (item == "Coin") CoinsAdded += quantity;
        EventRewardCollected[item] += quantity;
    }
};
struct BingoNumbersDrawnSignal {
    SignalProperties Data;
};
struct JoinEventPopupSignal {
    std::string EventIdentifier, Context, Outcome;
};
struct GiveAwayEventEnteredSignal {
    std::string GiveawayId, Outcome;
    bool EntryValid = false, MarketingConsent = false;
};
struct CollectShopEventAsPopupShownSignal {
    std::string Context, PlacementId;
    std::map<std::string, int> RewardOffered;
    std::string Outcome;
};
struct CollectShopEventTokenSpentSignal {
    std::string Context;
    int CollectShopTokensSpent = 0, LevelId = 0;
    std::string Purchase;
};
