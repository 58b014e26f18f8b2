#pragma once
#include "ChainOfferEvent.h"
#include "game/shop/purchases/IPurchaseGranter.h"

// Grants the offers of chains that are sold for money.  A purchase may come long after its popup has closed.
class ChainOfferSales : public IPurchaseGranter {
public:
    explicit ChainOfferSales(const EventService& service) : service(service) {}
    bool Sells(const std::string& purchaseId) const override { return bool(ChainWith(purchaseId)); }
    bool Grant(const std::string& purchaseId, const std::string& receipt) override {
        return ChainWith(purchaseId)->TakeOffer(receipt);
    }

private:
    Ref<ChainOfferEvent> ChainWith(const std::string& purchaseId) const {  // whose next offer it is
        for (const auto& event : service.GetAllEvents())
            if (auto chain = event.As<ChainOfferEvent>(); chain && chain->CurrentOffer())
                if (chain->CurrentOffer()->PurchaseId == purchaseId) return chain;
        return {};
    }
    const EventService& service;
};
