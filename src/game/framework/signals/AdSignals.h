#pragma once
#include "AppSignals.h"
#include "packages/adservice/AdImpressionData.h"

inline constexpr auto adSignalProvider = "Ironsource";  // under which analytics know all ads, whoever shows them

struct AdSignal {
    std::string Provider, Context = {};
};
struct AdRequestedSignal : AdSignal {};
struct AdShownSignal : AdSignal {};
struct AdSeenSignal : AdSignal {};
struct AdClickedSignal : AdSignal {};
struct AdAvailableSignal : AdSignal {};
struct AdUnavailableSignal : AdSignal {};

struct AdWatchedSignal {
    AdImpressionData data;
};
struct AdReturnedSignal {};  // the player is back from one

struct AdWatcherSignal {
    int Quantity = 0;
    bool IsFirstWatcherSignal = false;
};

ENUM(PromoType, Map, Popup);
struct XPromoShownSignal {  // for another game
    PromoType Type = PromoType::Map;
    std::string Name, Context;
};
struct CrossPromoPopupShownSignal {
    std::string Context, Outcome;
    std::vector<std::string> GamesShown;
};
