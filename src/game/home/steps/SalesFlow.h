#pragma once
#include "game/framework/Flow.h"
#include "game/menu/services/IHomeSales.h"

// Opens the popup of each running sale that is due, one after another.
class SalesFlow : public Flow {
public:
    explicit SalesFlow(Ref<IHomeSales> sales) : sales(sales) {}
    std::string GetFlowName() const override { return "SalesFlow"; }
    Routine Run() override;

private:
    bool IsStillOn(const SaleItem& sale) const;
    bool TakeTurn(const SaleItem& sale);  // false: it is passed over

    const Ref<IHomeSales> sales;
};
