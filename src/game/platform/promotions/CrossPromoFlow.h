#pragma once
#include "CrossPromoController.h"
#include "game/framework/Flow.h"
#include "game/menu/steps/StepWaits.h"

// Opens the popup with other games at home, if a lost level has asked for it.
class CrossPromoFlow : public Flow {
public:
    explicit CrossPromoFlow(CrossPromoController& games) : games(games) {}
    std::string GetFlowName() const override { return "CrossPromoFlow"; }
    Routine Run() override {
        if (games.IsAnyPromoAvailableForPopup() && games.TakeAutoOpening())
            co_await ShowUntilClosed(games.CreatePopup("CrossPromoFlow", /*peek=*/true));
    }

private:
    CrossPromoController& games;
};
