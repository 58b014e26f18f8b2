#pragma once
#include "PiggyBankHUD.h"
#include "game/framework/Flow.h"

// Flies the coins of the last level into the piggy bank.  If it is full by that, some bounce off.
class ProcessPiggyBankCollectionFlow : public Flow {
public:
    ProcessPiggyBankCollectionFlow(PiggyBankEventController& bank, Ref<PiggyBankHUD> hud, Ref<SceneObject> startPoint)
        : bank(bank),
          hud(hud),
          startPoint(startPoint) {}
    std::string GetFlowName() const override { return "ProcessPiggyBankCollectionFlow"; }
    Routine Run() override;

private:
    PiggyBankEventController& bank;
    const Ref<PiggyBankHUD> hud;
    const Ref<SceneObject> startPoint;
};
