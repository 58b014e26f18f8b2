#pragma once
#include "engine/Template.h"
#include "game/economy/hampers/Hamper.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/records/ShopItem.h"

// Shows what was bought: a box drops and opens, and at the next tap its contents fly to their counters.  All of it is
// the player's already.
class InAppPurchasePopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/IAPPurchasePopup";
    void Setup(const ShopItem& item, const Reward& heldBack);

    void InitWithSpoofData() override;
    bool RequiresOverlay() const override { return false; }
    void Escape() override { CollectReward(); }
    void Describe(Fields& fields) override;

private:
    void OpenHamper();
    void CollectReward();

    std::vector<Template<Hamper>> rewardObjects;  // a box for each IapHamperType
    std::vector<std::string> audioEventNames;     // played when it opens
    Ref<SceneObject> hamperRoot;
    Ref<Hamper> hamper;
    std::size_t hamperIndex = 0;
};
