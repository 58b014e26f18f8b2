#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/kitchen/recipes/Recipe.h"

// Tells how the recipe book works.
class RecipeInfoPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/RecipeInfoPopup";
    void InitWithSpoofData() override {}
};

// Tells how a recipe is won that is still locked.
class RecipeEventUnlockPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/RecipeEventUnlockPopup";
    void Setup(const Recipe& recipe);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    Ref<Label> title, descriptionText;
    Ref<Image> dishImage;
};

// Counts down to the next dish while no recipe challenge runs, and then closes itself.
class RecipeEventInactivePopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/RecipeEventInactivePopup";
    void InitWithSpoofData() override {}
    void Started() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    std::int64_t ShowTimeLeft();
    Ref<Label> descriptionText;
};

// Sharing to a network has failed.
class RecipeShareErrorPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/RecipeShareErrorPopup";
    void Setup(const std::string& networkName) { descriptionText->Localise({networkName}); }
    void InitWithSpoofData() override { Setup("NETWORK"); }
    void Describe(Fields& fields) override;

private:
    Ref<Label> descriptionText;
};
