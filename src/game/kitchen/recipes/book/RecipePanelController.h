#pragma once
#include "engine/Animator.h"
#include "engine/Widgets.h"
#include "game/framework/time/TimerLabel.h"
#include "game/kitchen/recipes/RecipeController.h"
#include "game/kitchen/recipes/featured/DishOnPlate.h"

// One dish of the recipe book: on a page of a pair, or the featured one on top.  A place without a recipe shows a
// covered dish.
class RecipePanelController : public Component {
public:
    void Setup(const Recipe* recipe, const RecipeContextTransformationData& place);
    Event<RecipePanelController&> Pressed;

    const std::string& DishId() const { return dishId; }
    int RecipeNumber() const { return recipeNumber; }  // 0 without a recipe
    int TrueMastery() const { return trueMastery; }
    int MasteryBeforeAnimations() const { return masteryBeforeAnimations; }  // what it shows until the reveal
    bool IsLocked() const { return trueMastery < 0; }

    void CheckIfShouldShowUnlockAnimation();
    void ChangeMastery();          // to the new medal
    Routine ShakePadlock() const;  // ends with its motion

    void Describe(Fields& fields) override;

private:
    void SetupComingSoon();
    void ShowMedal(int level);
    Routine Unlock();
    void OnViewButtonPressed() { Pressed.Raise(*this); }

    Ref<Image> dishImage, medal;
    Ref<SceneObject> dishPlace, newTag, exclusiveTag;
    Ref<Label> titleText;
    Ref<Animator> padlock;             // on the pages of a pair
    Ref<AnimatedTimerLabel> timeLeft;  // of the featured dish
    std::string comingSoonKey = "Heading[RecipeLocked_MysteryDish]";
    float lockedAlpha = 0.455f;
    std::string dishId;
    int recipeNumber = 0;
    int trueMastery = -1, masteryBeforeAnimations = -1;
};
