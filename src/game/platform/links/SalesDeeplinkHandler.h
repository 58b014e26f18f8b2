#pragma once
#include "IDeeplinkHandler.h"

class Player;
class SalesController;
struct SaleItem;

// "sale": opens the running sale with that "sale_id", or else the first one, of that "sale_type" if the link has one.
class SalesDeeplinkHandler : public IDeeplinkHandler {
public:
    SalesDeeplinkHandler(SalesController& sales, const Player& player) : sales(sales), player(player) {}
    bool Handle(const DeepLinkData& link, bool insideLevel) override;

private:
    const SaleItem* Choose(const DeepLinkData& link) const;

    SalesController& sales;
    const Player& player;
};
