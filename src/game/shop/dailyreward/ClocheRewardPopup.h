#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"

// Says when the next daily reward is ready.
class ClocheRewardPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ClocheRewardPopup";
    void OnAwake() override;
    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override;

private:
    Ref<Label> descriptionText;
};
