#pragma once
#include "game/framework/Flow.h"
#include "game/menu/services/IHomeSales.h"

// Opens the popup of the first running sale that is due.  The next one waits for another visit.
class SalesFlow : public Flow {
public:
    explicit SalesFlow(Ref<IHomeSales> sales) : sales(sales) {}
    std::string GetFlowName() const override { return "SalesFlow"; }
    Routine Run() override;

private:
    bool TakeTurn(const SaleItem& sale);  // false: it is passed over

    const Ref<IHomeSales> sales;
};
