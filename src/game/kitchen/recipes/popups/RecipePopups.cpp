/*
 * Fills the recipe popups and binds their widgets. The unlock popup gets its content once, through
 * Setup, while the inactive popup writes its countdown when it starts and again from Update. Each
 * Describe calls the base class first, so that the base's fields are bound along with its own.
 */
#include "RecipePopups.h"

#include "game/framework/Refs.h"
#include "game/framework/text/LocalizationManager.h"
#include "game/kitchen/recipes/featured/FeaturedDishController.h"

void RecipeEventUnlockPopup::Setup(const Recipe& recipe) {
    title->text = recipe.ShortenedRecipeNameKey();
    // The recipes are compared by address, so the caller has to pass the recipe controller's own
    // object: a copy of the featured recipe would count as not featured. Without a featured dish
    // the pointer is null and matches nothing.
    const bool isFeatured = &recipe == MainMenu().FeaturedDishController->CurrentRecipe();
    const std::string day = Project().RecipeController->tellDayOfRecipe(recipe);
    // Being featured outranks the day. A day that is not empty is itself the text.
    descriptionText->text = isFeatured    ? "Info[RecipeLocked_Featured]"
                            : day.empty() ? "Info[RecipeLocked_NotFeatured]"
                                          : day;
    dishImage->picture = recipe.PictureOfDish();
}

void RecipeEventUnlockPopup::InitWithSpoofData() {
    Setup(*Project().RecipeController->GetDishByRecipeNumber(RecipeController::InitialDishNumber));
}

void RecipeEventUnlockPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("title", title).Required();
    fields("descriptionText", descriptionText).Required();
    fields("dishImage", dishImage).Required();
}

void RecipeEventInactivePopup::Started() {
    AbstractPopupController::Started();
    ShowTimeLeft();
}

std::int64_t RecipeEventInactivePopup::ShowTimeLeft() {
    const std::int64_t seconds = std::max(MainMenu().FeaturedDishController->GetTimeUntilNextDish(), std::int64_t());
    descriptionText->LocaliseWithKey(
        "Info[RecipeChallenge_StartsInDescription]",
        {LocalizationManager::LocalizeTimeSpan(std::chrono::seconds(seconds), TimeFormatType::LongVariable)});
    return seconds;
}

void RecipeEventInactivePopup::Update(float) {
    // The closing test comes first, so a popup on its way out keeps its last text and is not
    // closed a second time.
    if (!IsClosing() && ShowTimeLeft() == 0) OnCloseButtonPressed();
}

void RecipeEventInactivePopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("descriptionText", descriptionText).Required();
}

void RecipeShareErrorPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("descriptionText", descriptionText).Required();
}
