#pragma once
#include "WelcomeBackGiftController.h"
#include "game/framework/Flow.h"

// Pays the welcome-back gift that is due in the moment in which it shows it.
class WelcomeBackGiftFlow : public Flow {
public:
    explicit WelcomeBackGiftFlow(WelcomeBackGiftController& gifts) : gifts(gifts) {}
    std::string GetFlowName() const override { return "WelcomeBackGiftFlow"; }
    Routine Run() override;

private:
    WelcomeBackGiftController& gifts;
};
