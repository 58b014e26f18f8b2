#pragma once
#include "game/framework/Flow.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"

// Flies the cash of the last level to its counter.  Then it shows a new set, or reminds of tasks that can be bought,
// and waits for what the player does with them.
class ProcessKitchenCustomizationCollectionFlow : public Flow {
public:
    ProcessKitchenCustomizationCollectionFlow(KitchenCustomizationController& kitchen, const Player& player,
                                              Ref<SceneObject> startPoint)
        : kitchen(kitchen),
          player(player),
          startPoint(startPoint) {}
    std::string GetFlowName() const override { return "ProcessKitchenCustomizationCollectionFlow"; }
    Routine Run() override;

private:
    void CollectCash();
    Routine WaitForKitchen();
    void OnSetCompleteFlowEnded() { hasSetFlowEnded = true; }

    KitchenCustomizationController& kitchen;
    const Player& player;
    const Ref<SceneObject> startPoint;
    bool hasSetFlowEnded = false;
};
