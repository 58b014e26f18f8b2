#pragma once
#include "KitchenSetsHubScrollView.h"
#include "game/framework/popups/AbstractPopupController.h"

// The list of sets, as the furnishing mode opens it.
class KitchenSetsHubPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/KitchenSetsHubPopup";
    static Ref<AbstractPopupController> Create(const std::string& themeId);  // set up, but not launched

    void Setup(const std::string& themeId);  // scrolls to that set, if any
    void InitWithSpoofData() override { Setup(""); }
    void Describe(Fields& fields) override;

private:
    Ref<KitchenSetsHubScrollView> kitchenSetsHubScrollView;
};
