#pragma once
#include "ChainOfferEvent.h"
#include "game/shop/purchases/IPurchaseGranter.h"

// Grants the offers of chains that are sold for money.  A purchase may come long after its popup has closed.
class ChainOfferSales : public IPurchaseGranter {
public:
    explicit ChainOfferSales(const EventService& service) : service(service) {}
    bool Sells(const std::string& purchaseId) const override { return bool(ChainWith(purchaseId)); }
    bool Grant(const std::string& purchaseId, const std::string& receipt) override {
        return ChainWith(purchaseId)->TakeBoughtOffer(receipt);
    }

private:
    // Whose next offer it is.  One that is over counts only if no other sells the same.
    Ref<ChainOfferEvent> ChainWith(const std::string& purchaseId) const {
        Ref<ChainOfferEvent> found;
        for (const auto& event : service.GetAllEvents()) {
            auto chain = event.As<ChainOfferEvent>();
            if (!chain || !chain->CurrentOffer() || chain->CurrentOffer()->PurchaseId != purchaseId) continue;
            if (!found || found->IsInState(EventStates::Terminated)) found = chain;
        }
        return found;
    }
    const EventService& service;
};
