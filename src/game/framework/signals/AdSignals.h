#pragma once
#include "base/Base.h"

struct AdSignal {
    std::string Provider, Context = {};
};
struct AdRequestedSignal : AdSignal {};
struct AdShownSignal : AdSignal {};
struct AdSeenSignal : AdSignal {};
struct AdClickedSignal : AdSignal {};
struct AdAvailableSignal : AdSignal {};
struct AdUnavailableSignal : AdSignal {};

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
