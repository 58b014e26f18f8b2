#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/kitchen/recipes/Recipe.h"

ENUM(RecipeSharingState, eProcessing, eProcessingComplete, eOutOfStorage, eGenericError);

// Makes the card of a recipe, hands it to the device's share sheet, and says where it has gone.  It can't be closed
// before that has ended, well or badly.
class RecipeSharingPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ShareRecipePopup";
    void Setup(Recipe shared, IngredientUnit unit);
    void InitWithSpoofData() override {}  // would write a file

    void Started() override;
    void Update(float seconds) override;
    void OnCloseButtonPressed() override;
    void Describe(Fields& fields) override;

private:
    struct TextGroup {  // what it says in a state
        std::string titleKey, descriptionKey;
        void Describe(Fields& fields) {
            fields("titleKey", titleKey);
            fields("descriptionKey", descriptionKey);
        }
    };
    Task<> Share();
    void End(RecipeSharingState state, const std::string& savedAs = "");
    void ShowState(RecipeSharingState shown, const std::string& savedAs = "");
    void ShowProgress(float progress);

    std::map<RecipeSharingState, TextGroup> texts;
    Ref<Label> title, descriptionText, progressText;
    Ref<Image> progressBar;
    Ref<SceneObject> progressRoot, errorBadge, doneBadge, closeButton, okButton;
    std::optional<Recipe> recipe;
    IngredientUnit unit = IngredientUnit::Imperial;
    RecipeSharingState state = RecipeSharingState::eProcessing;
};
