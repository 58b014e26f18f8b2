/*
 * Plays the ceremony in a fixed order: LiftCloche starts the animation, OnClocheLifted allows
 * leaving, and then Collect or OpenRecipe ends it. Both exits pass through TakeRecipe, which lets
 * one of them through and wins the recipe unless it was bought. Collect also sends the medal
 * flying, and the mascot may speak when it lands.
 */
#include "RecipeEventWinPopup.h"

#include "base/RandomNumberProvider.h"
#include "engine/Animator.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/collection/CollectionManager.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/utilities/ListUtils.h"
#include "game/framework/widgets/ObjectIdentifier.h"
#include "game/kitchen/recipes/featured/DishOnPlate.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"

void RecipeEventWinPopup::Open(const Recipe& recipe, bool isBought) {
    CurrentScene().PopupManager->Open<RecipeEventWinPopup>(recipe, isBought);
}

void RecipeEventWinPopup::Setup(const Recipe& won, bool wasBought) {
    event = LevelServices::Current().metaGame->TryGetFeature<RecipeEventController>();
    const RecipeController& recipes = *Project().RecipeController;
    recipe = &won;
    isBought = wasBought;
    // This is read before the recipe is won, since winning it would change the count. The first
    // recipe gets the tutorial hints in place of the button to the recipe book.
    isFirst = recipes.AllUnlockedRecipesCount() == 0;
    // A bought recipe has been granted already, so its current medallion is the prize. For one
    // still to be won PrizeFor tells what is coming.
    medalPicture = isBought ? recipes.GetCurrentMedallionImage(won.dishID) : event->PrizeFor(won);
    if (medalPicture.empty()) medalPicture = "recipe-card";

    recipeName->text = won.ShortenedRecipeNameKey();
    medal->picture = medalPicture;
    coveredDish->Object().SetActive(!ServeDish(won, RecipeContextFlags::RecipeWinCeremonyPopup, *dishPlace));
    for (const auto& hint : {tutorialFinger, tutorialText}) hint->SetActive(isFirst);
    goToRecipeBookButton->SetActive(!isFirst);
}

void RecipeEventWinPopup::LiftCloche() {
    // Further taps must not start the animation again.
    if (std::exchange(isLifted, true)) return;
    Animator->Play("Recipe_Cloche_Open_Reward_x1");
}

// The first Escape lifts the cloche and later ones collect, but TakeRecipe refuses them until the
// cloche has been lifted.
void RecipeEventWinPopup::Escape() { isLifted ? Collect() : LiftCloche(); }

// ---- Two ways to leave ----

bool RecipeEventWinPopup::TakeRecipe() {
    // The order matters: while canLeave is false, hasLeft is not touched, so an early press does
    // not use up the single exit.
    if (!canLeave || std::exchange(hasLeft, true)) return false;
    if (!isBought) event->WinRecipe(*recipe);
    return true;
}

void RecipeEventWinPopup::Collect() {
    if (!TakeRecipe()) return;
    FlyMedal();
    Close(false);
}

void RecipeEventWinPopup::OpenRecipe() {
    if (!TakeRecipe()) return;
    if (IHomeScreenContext* home = HomeServices::Current().screen.Get()) home->OpenRecipe(recipe->dishID, AnyLine());
    Close(false);
}

void RecipeEventWinPopup::FlyMedal() {
    medal->Object().SetActive(false);
    // The line is chosen now and kept in the callback, which uses nothing of the popup, because
    // the popup closes while the medal flies. For the first recipe the line is empty and the
    // mascot stays silent.
    CurrentScene().CollectionManager->CollectItem({.type = "Recipe",
                                                   .start = &medal->Object(),
                                                   .end = ObjectIdentifier::Find("RecipeTabButton"),
                                                   .OnLastComplete =
                                                       [line = isFirst ? "" : AnyLine()] {
                                                           if (Ref<IHomeMascot> mascot = HomeServices::Current().mascot;
                                                               mascot && !line.empty())
                                                               mascot->ShowDialogue(line, /*withAnimations=*/true, 0);
                                                       },
                                                   .imagePath = medalPicture});
}

std::string RecipeEventWinPopup::AnyLine() const {
    RandomNumberProvider random;
    return levelWonDialogues.empty() ? "" : ListUtils::RandomElement(levelWonDialogues, random);
}

void RecipeEventWinPopup::InitWithSpoofData() { Setup(Project().RecipeController->RecipeList().back(), false); }

void RecipeEventWinPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("dishPlace", dishPlace).Required();
    fields("coveredDish", coveredDish).Required();
    fields("medal", medal).Required();
    fields("recipeName", recipeName).Required();
    fields("tutorialFinger", tutorialFinger).Required();
    fields("tutorialText", tutorialText).Required();
    fields("goToRecipeBookButton", goToRecipeBookButton).Required();
    // This list is not marked as required, and AnyLine returns an empty line when it has no
    // entries.
    fields("levelWonDialogues", levelWonDialogues);
    fields.Operation("LiftCloche", &RecipeEventWinPopup::LiftCloche).Required();
    // Without this call canLeave stays false, and neither exit works.
    fields.Operation("OnClocheLifted", &RecipeEventWinPopup::OnClocheLifted).Required();
    fields.Operation("Collect", &RecipeEventWinPopup::Collect).Required();
    fields.Operation("OpenRecipe", &RecipeEventWinPopup::OpenRecipe).Required();
}
