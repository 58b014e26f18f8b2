#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"

// Tells the player which level to win for the next level reward.
class LevelRewardPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/LevelRewardPopup";

    void Show() override;
    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override;

private:
    Ref<Label> unlockText;
    std::string unlockTextLocKey;
};
