#pragma once
#include "IDeeplinkHandler.h"

class SalesController;
struct SaleItem;

// "sale": opens the running sale with that "sale_id", or else the first one, of that "sale_type" if the link has one.
class SalesDeeplinkHandler : public IDeeplinkHandler {
public:
    explicit SalesDeeplinkHandler(SalesController& sales) : sales(sales) {}
    bool Handle(const DeepLinkData& link, bool insideLevel) override;

private:
    const SaleItem* Choose(const DeepLinkData& link) const;
    SalesController& sales;
};
