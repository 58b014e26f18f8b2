#pragma once
#include "FirstTimePurchaseController.h"
#include "game/framework/Refs.h"
#include "game/hub/MetaGameHandler.h"

// Reminds the player of the bonus on a popup that sells something.  Whoever sees it has been told: its time runs.
class FirstPurchasePopupDecorator : public Component {
public:
    void Created() override {
        auto bonus = Project().MetaGameHandler->TryGetFeature<FirstTimePurchaseController>();
        const bool isShown = bonus && bonus->CanDisplayOffer();
        if (isShown) bonus->Activate();
        popupDecorator->SetActive(isShown);
    }
    void Describe(Fields& fields) override { fields("popupDecorator", popupDecorator).Required(); }

private:
    Ref<SceneObject> popupDecorator;
};
