/*
 * Shows one recipe as a panel, or a covered dish when there is no recipe for it. Setup puts the
 * panel in the state before any pending reveal: the old medal, and the padlock still closed.
 * CheckIfShouldShowUnlockAnimation and ChangeMastery later play the change to the true state. The
 * padlock and the timer are optional parts, so each use of them is guarded.
 */
#include "RecipePanelController.h"

#include "engine/Engine.h"
#include "game/framework/widgets/ObjectIdentifier.h"
#include "game/kitchen/recipes/featured/FeaturedDishController.h"

// Both in seconds: how long Unlock and ShakePadlock wait for their animations.
static constexpr float padlockOpens = 0.9f, padlockShakes = 0.5f;

void RecipePanelController::Setup(const Recipe* recipe, const RecipeContextTransformationData& place) {
    dishId = recipe ? recipe->dishID : "";
    recipeNumber = recipe ? recipe->recipeNumber : 0;
    // Stays at -1 for a panel without a recipe, which its pair turns into no medal.
    trueMastery = masteryBeforeAnimations = -1;
    place.ApplyTo(*dishPlace);
    if (!recipe) return SetupComingSoon();

    const RecipeController& recipes = *Project().RecipeController;
    const FeaturedDishController& featured = *MainMenu().FeaturedDishController;
    trueMastery = recipes.GetMasteryLevelForRecipe(recipe);
    // The bool counts as 1: with a true mastery of 3 and an update not yet shown, the panel starts
    // at 2 and ChangeMastery later brings it to 3.
    masteryBeforeAnimations = trueMastery - recipes.DoesRecipeHaveUpdateMastery(*recipe);

    titleText->text = recipe->ShortenedRecipeNameKey();
    dishImage->picture = recipe->PictureOfDish();
    ShowMedal(masteryBeforeAnimations);
    newTag->SetActive(recipes.IsRecipeNew(recipe->recipeNumber));
    exclusiveTag->SetActive(featured.IsExclusiveDishId(dishId));
    if (timeLeft) {
        timeLeft->Object().Parent()->SetActive(true);
        // The lambda asks the controller for the time anew whenever it is called, so the
        // controller must outlive the timer.
        timeLeft->SetupTimer([&featured] { return std::chrono::seconds(featured.GetTimeUntilNextDish()); },
                             TimeFormatType::LongVariable, "Info[Event_Ended]");
    }
    if (padlock) {
        // A recipe won but not yet revealed still looks locked, although IsLocked is already
        // false, so that Unlock has a padlock to open.
        const bool isShownLocked = IsLocked() || recipes.ShouldShowUnlockAnimation(dishId);
        padlock->Object().SetActive(isShownLocked);
        if (isShownLocked) padlock->Play("SinglePadlock_Idle");
        dishImage->Object().alpha = isShownLocked ? lockedAlpha : 1;
        // Tutorials find the dish by this.
        if (auto identifier = Object().Get<ObjectIdentifier>()) identifier->Key = "BaseRecipe_" + dishId;
    }
}

// Switches off whatever an earlier recipe may have left on the panel, since the same panel is set
// up again and again.
void RecipePanelController::SetupComingSoon() {
    titleText->text = comingSoonKey;
    dishImage->picture = Recipe::CoveredDish;
    dishImage->Object().alpha = 0.8f;
    ShowMedal(0);
    newTag->SetActive(false);
    exclusiveTag->SetActive(false);
    if (padlock) padlock->Object().SetActive(false);
    if (timeLeft) timeLeft->Object().Parent()->SetActive(false);
}

void RecipePanelController::ShowMedal(int level) {
    medal->picture = RecipeController::MasteryLevelToMedallionImage(level);
    // Goes by the picture rather than the level: a level for which there is no image hides the
    // medal.
    medal->Object().SetActive(!medal->picture.empty());
}

// ---- The reveal of what was won ----

void RecipePanelController::CheckIfShouldShowUnlockAnimation() {
    // Unlock uses the padlock without a check of its own, so it must not be started on a panel
    // that has none.
    if (padlock && Project().RecipeController->ShouldShowUnlockAnimation(dishId)) StartRoutine(Unlock());
}

Routine RecipePanelController::Unlock() {
    padlock->Play("SinglePadlock_LockedtoActive");
    Engine::Current().sounds.Play("ui/recipeBook_stamp");
    co_await Seconds(padlockOpens);
    padlock->Object().SetActive(false);
    dishImage->Object().alpha = 1;
    Object().Get<Animator>()->Play("Transition_LockedToActive");
    // Reported last, so a reveal that is cut short is not recorded as shown.
    Project().RecipeController->ShowedUnlockAnimation(dishId);
}

void RecipePanelController::ChangeMastery() {
    ShowMedal(trueMastery);
    // With no medal on show there is nothing to award, so neither animation nor sound is played.
    if (!medal->Object().IsActiveSelf()) return;
    medal->Object().Get<Animator>()->Play("Award");
    Engine::Current().sounds.Play("ui/recipeBook_stamp");
}

Routine RecipePanelController::ShakePadlock() const {
    // Ends at once without a visible padlock, so whoever awaits it goes on without the half
    // second's delay.
    if (!padlock || !padlock->IsActive()) co_return;
    padlock->Play("SinglePadlock_InvalidPress");
    co_await Seconds(padlockShakes);
}

void RecipePanelController::Describe(Fields& fields) {
    fields("dishImage", dishImage).Required();
    fields("dishPlace", dishPlace).Required();
    fields("medal", medal).Required();
    fields("newTag", newTag).Required();
    fields("exclusiveTag", exclusiveTag).Required();
    fields("titleText", titleText).Required();
    // Not required, like timeLeft below, which is why the code tests both for null before use.
    fields("padlock", padlock);
    fields("timeLeft", timeLeft);
    fields("comingSoonKey", comingSoonKey);
    fields("lockedAlpha", lockedAlpha);
    fields.Operation("OnViewButtonPressed", &RecipePanelController::OnViewButtonPressed).Required();
}
