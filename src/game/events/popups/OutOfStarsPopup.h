#pragma once
#include "game/framework/popups/AbstractPopupController.h"

// Says that there are not enough stars.  Whoever opens it decides where its button leads.
class OutOfStarsPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/OutOfStarsPopup";
    std::function<void()> primaryAction;

    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override {
        AbstractPopupController::Describe(fields);
        fields.Operation("PrimaryButtonCallback", &OutOfStarsPopup::PrimaryButtonCallback).Required();
    }

private:
    void PrimaryButtonCallback() {
        if (primaryAction) primaryAction();
        OnCloseButtonPressed();
    }
};
