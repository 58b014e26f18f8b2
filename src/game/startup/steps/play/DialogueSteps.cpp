// What the mascot says at home, and what he knows of the game.
#include "game/economy/rewards/RewardManager.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/themes/ThemeManager.h"
#include "game/kitchen/recipes/featured/FeaturedDishController.h"
#include "game/level/LevelServices.h"
#include "game/mascot/dialogue/DialogueConditionsController.h"
#include "game/mascot/dialogue/DialogueFacts.h"
#include "game/mascot/dialogue/DialogueProvider.h"
#include "game/mascot/speech/HomeMascot.h"
#include "game/menu/HomeServices.h"
#include "game/startup/routine/Startup.h"

// Makes the dialogue provider, the conditions its lines depend on, and the mascot that speaks them
// at home. The conditions work on the provider's own model, so the provider is made first. A later
// task connects the conditions and texts to facts of the game, then reads the dialogue files. The
// facts are mostly functions, so they are worked out when a line is considered and not during the
// start-up.
STARTUP_STEP(CreateDialogueProvider) {
    LevelServices& level = LevelServices::Current();
    auto& dialogues = startup.Make<DialogueProvider>([&level] { return level.IsPlayingSideMap(); });
    auto& conditions = startup.Make<DialogueConditionsController>(dialogues.Model);
    Project().DialogueProvider = &dialogues;
    level.dialogueConditions = &conditions;

    auto& mascot = startup.Make<HomeMascot>(dialogues, conditions);
    HomeServices::Current().mascot = &mascot;
    HomeServices::Current().listeners.push_back(&mascot);
}

// The functions capture the objects behind these reference parameters, so they remain valid after
// this returns, as long as the controllers live. The names are the keys by which conditions are
// looked up and must match those in the dialogue files.
static void AddRecipes(DialogueConditionsController& conditions, DialogueTexts& texts, RecipeController& recipes,
                       FeaturedDishController& featured) {
    conditions.AddText("Featured_Dish", [&] { return featured.CurrentlyShownFeaturedDishId(); });
    // The answer counts as 1 or 0. With no current recipe it is 0, and the dish is not looked up
    // at all.
    conditions.AddNumber("Current_Dish_Is_Exclusive", [&] {
        return featured.CurrentRecipe() && featured.IsExclusiveDishId(featured.CurrentlyShownFeaturedDishId());
    });
    conditions.AddNumber("Current_Dish_Recipe_Unlocked",
                         [&] { return recipes.HasRecentlyUnlockedRecipe(featured.CurrentRecipe()); });
    conditions.AddNumber("Total_Recipes_Unlocked", [&] { return recipes.AllUnlockedRecipesCount(); });
    conditions.AddNumber("Recipe_Challenge_Time_Remaining", [&] { return featured.GetTimeUntilNextDish(); });
    // The same remaining time as in the condition above, here worded in the player's language so
    // that a line can contain it.
    texts.Add("RecipeChallengeTimeRemaining", [&] {
        return LocalisationUtils::GetLocalisedTimeFormat(std::chrono::seconds(featured.GetTimeUntilNextDish()));
    });
    // An event has no function to ask; it is set to 1 by the listener below when the dish changes.
    conditions.AddEvent("New_Featured_Dish_Since_Last_Session");
    featured.OnFeaturedDishUpdated.Add(&conditions, [&conditions, &featured] {
        // An update that leaves no current recipe is no news, so the event stays as it was.
        if (featured.CurrentRecipe()) conditions.Set("New_Featured_Dish_Since_Last_Session", 1);
    });
    recipes.OnRecipeUnlocked.Add(&conditions, [&conditions](const Recipe& recipe, int) {
        // The initial dish is left out, so that the mascot does not hail a recipe nobody had to
        // earn.
        if (recipe.recipeNumber != RecipeController::InitialDishNumber) conditions.Set("Recipe_Unlocked_Generic", 1);
    });
}

STARTUP_TASK(DialogueProviderInitialiser) {
    auto& dialogues = startup.Get<DialogueProvider>();
    auto& conditions = startup.Get<DialogueConditionsController>();
    // These getters need the rewards, the lives and the gifts to have been made by earlier steps.
    const DialogueFacts facts = {LevelServices::Current(), startup.Get<RewardManager>(),
                                 startup.Get<PlayerLivesController>(), startup.Get<GiftController>()};
    facts.AddTo(conditions);
    facts.AddTo(dialogues.Texts);
    conditions.AddText("Home_Screen_Background", [] { return Project().ThemeManager->GetThemeId(); });
    // The recipe controller and the featured dish are dereferenced here, so both must exist before
    // this task starts.
    AddRecipes(conditions, dialogues.Texts, *Project().RecipeController, *MainMenu().FeaturedDishController);
    // Comes after the facts have been added, so the dialogues are read with their conditions and
    // texts already known. The returned task is the step's own, which ends when the reading does.
    return dialogues.InitialiseAsync(DialogueFiles::Read(Engine::Current().resources),
                                     Project().GlobalRemoteSettingsProvider);
}
