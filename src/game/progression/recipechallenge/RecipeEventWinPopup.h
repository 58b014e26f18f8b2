#pragma once
#include "RecipeEventController.h"
#include "game/framework/popups/AbstractPopupController.h"

// The ceremony of a won dish: a cloche waits for a tap and lifts, and then the medal flies to the recipe book.  The
// recipe is won when the player leaves; if the game is killed before that, the ceremony comes again.
class RecipeEventWinPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/RecipeWinCeremonyPopup";
    static void Open(const Recipe& recipe, bool isBought);

    void Setup(const Recipe& recipe, bool isBought);  // a bought one is the player's already
    void InitWithSpoofData() override;
    void Escape() override;
    void Describe(Fields& fields) override;

private:
    void LiftCloche();
    void OnClocheLifted() { canLeave = true; }
    void Collect();
    void OpenRecipe();
    bool TakeRecipe();  // false: a button was pressed before
    void FlyMedal();
    std::string AnyLine() const;

    Ref<RecipeEventController> event;
    const Recipe* recipe = nullptr;
    bool isBought = false, isFirst = false;
    bool isLifted = false, canLeave = false, hasLeft = false;
    std::string medalPicture;

    Ref<SceneObject> dishPlace, tutorialFinger, tutorialText, goToRecipeBookButton;
    Ref<Image> coveredDish, medal;
    Ref<Label> recipeName;
    std::vector<std::string> levelWonDialogues;
};
