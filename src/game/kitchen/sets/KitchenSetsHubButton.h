#pragma once
#include "game/kitchen/room/CustomizeCategoryButton.h"

// The furnishing mode's button for the list of sets.  It shows on each page, and wobbles until the player has been
// introduced to the list.
class KitchenSetsHubButton : public CustomizeCategoryButton {
public:
    void UpdateState() override;
    void ShowButton() override;

protected:
    bool IsOnOpenPage() const override { return true; }
    void OnClick() override;
};
