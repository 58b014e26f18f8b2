#pragma once
#include "RewardHamperPopup.h"
#include "engine/Template.h"

// The reward for a finished group of kitchen tasks.  The kitchen's save model says which look the hamper has.
class KitchenCustomisationRewardHamperPopup : public RewardHamperPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/KitchenCustomisationRewardHamperPopup";
    KitchenCustomisationRewardHamperPopup();

    void Describe(Fields& fields) override;

private:
    void PrepareHamper() override;
    void OnFirstShow() override;

    Ref<SceneObject> hamperRoot;
    std::vector<Template<Hamper>> hamperVariants;
};
