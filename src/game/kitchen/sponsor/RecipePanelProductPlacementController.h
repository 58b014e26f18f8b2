#pragma once
#include "ProductPlacementSettingsModel.h"
#include "engine/Animator.h"
#include "engine/Widgets.h"

// The partners' products in the recipe book, one after another.  It hides when there is none.
class RecipePanelProductPlacementController : public Component {
public:
    void Setup();  // whenever the book is opened
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void ShowNext();
    void Change();
    void OpenPlacement();

    Ref<Image> productImage;
    Ref<Label> brandText, productNameText, buttonText;
    Ref<SceneObject> newTag;
    Ref<Animator> slides;
    std::vector<Ref<Label>> fadingTexts;  // with the picture: a name that stays the same stands still

    std::vector<ProductPlacement> placements;
    std::size_t selectedIndex = 0;
    float displayTime = 3, secondsShown = 0;
};
