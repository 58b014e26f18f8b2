/*
 * Declares a slideshow that works on its own copy of the placements, taken when it starts. Page
 * numbers are indices into that copy.
 */
#pragma once
#include "ProductPlacementSettingsModel.h"
#include "engine/Widgets.h"
#include "game/framework/slideshow/SlideshowPopup.h"

// The partners' products as a slideshow.
class ProductPlacementPopup : public SlideshowPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ProductPlacementPopup";
    void Setup(int index);
    void InitWithSpoofData() override;

    void Started() override;
    void Describe(Fields& fields) override;

private:
    void ShowPage(int index) override;
    void ViewPlacement();

    Ref<SceneObject> newObject;
    Ref<Label> headingText, infoText, popupButton;
    Ref<Image> productImage;

    // Being a copy, it keeps its pages in place when the settings change while the popup is open.
    std::vector<ProductPlacement> placements;
    int selectedIndex = 0;
    bool isSample = false;  // it then keeps the picture of the screen
};
