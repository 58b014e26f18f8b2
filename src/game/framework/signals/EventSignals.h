#pragma once
#include "AppSignals.h"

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
