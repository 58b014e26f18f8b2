// The recipe challenge, and who else asks for it.
#include "EventControllerSteps.h"
#include "game/analytics/AnalyticsService.h"
#include "game/kitchen/recipes/featured/FeaturedDishView.h"
#include "game/mascot/dialogue/DialogueConditionsController.h"
#include "game/menu/HomeServices.h"
#include "game/progression/dailyevent/DailyEventController.h"
#include "game/progression/recipechallenge/RecipeEventNews.h"
#include "game/progression/recipechallenge/RecipeEventPopup.h"
#include "game/progression/recipechallenge/RecipeEventUserProperties.h"
#include "game/progression/recipechallenge/StarsOfLevels.h"
#include "game/save/PlayerInventory.h"
#include "game/tutorial/TutorialController.h"

// Not a mere question: it moves the tutorials on and then tells whether one is active.
// RecipeEventNews gets it as a function and so needs no knowledge of the tutorials.
static bool IsTutorialDue(TutorialController& tutorials) {
    tutorials.Update();  // else it would begin only in the next frame
    return tutorials.IsAnyTutorialActive();
}

static void TellMascot(DialogueConditionsController& mascot, const RecipeEventController& event,
                       const FeaturedDishController& featured) {
    // The featured dish is asked for anew each time, so the answer follows the dish on show.
    // Without an active event it is false, and no stars are looked up.
    mascot.AddNumber("Recipe_Challenge_Progress_Made", [&] {
        return event.IsActive() && event.GetStarsForDish(featured.CurrentlyShownFeaturedDishId()) > 0;
    });
    mascot.AddNumber("Recipe_Challenge_Complete",
                     [&] { return event.IsActive() && event.IsWon(featured.CurrentlyShownFeaturedDishId()); });
}

static void TellTutorials(TutorialQuestions& questions, const RecipeEventController& event,
                          const RecipeController& recipes) {
    questions.isRecipeClaimable = [&](const std::string& dish) {
        // An empty name stands for the dish that the event wants cooked.
        const std::string dishId = dish.empty() ? event.DishToCook() : dish;
        // Being ready is not enough: the mastery level must also be below 0. A ready dish at -1
        // can be claimed, one at 0 or above cannot.
        return event.IsReady(dishId) && recipes.GetMasteryLevelForRecipeByDishId(dishId) < 0;
    };
    questions.popups["RecipeEventPopup"] = [] { RecipeEventPopup::Open("OpenedByTutorial"); };
}

static void TellRecipeBook(RecipeController& recipes, const RecipeEventController& event) {
    // Gives null when the event is not active or its dish is already won, so the caller has to
    // expect no popup. The conversion to Ref<AbstractPopupController> fixes the return type for
    // both branches.
    recipes.createChallengePopup = [&event] {
        return event.IsActive() && !event.IsWon(event.DishToCook())
                   ? Ref<AbstractPopupController>(RecipeEventPopup::Create("RecipeBook"))
                   : nullptr;
    };
    // Finds the daily event in the hub only when asked, so this step may run before
    // AddDailyEventController, as long as both have run by then.
    recipes.tellDayOfRecipe = [](const Recipe& recipe) {
        return LevelServices::Current().metaGame->TryGetFeature<DailyEventController>()->TellDayOfRecipe(recipe);
    };
}

// Dereferences the recipe controller and the featured dish controller at once, so both must be set
// before this step. The objects made below share the one event.
STARTUP_STEP(AddRecipeEventController) {
    auto& config = startup.LoadSettings<RecipeEventConfig>("EventConfigs/RecipeEventConfig");
    auto& recipes = *Project().RecipeController;
    auto& featured = *MainMenu().FeaturedDishController;
    auto& dishes = startup.Make<RecipesDependencyLoader>(*Project().ContentSystem, "RecipeEvent",
                                                         std::set{RecipeKind::FeaturedDish});
    auto& event = AddEventController<RecipeEventController>(
        startup, config,
        RecipeEventController::Neighbours{.recipes = recipes,
                                          .featured = featured,
                                          .pastRecipes = startup.Get<PurchaseHistoricRecipeController>(),
                                          .inventory = startup.Get<PlayerInventory>(),
                                          .dishes = dishes});
    LevelServices::Current().recipeEvent = &startup.Make<StarsOfLevels>(event, featured);
    recipes.bookUnlockLevel = config.recipeBookUnlock;
    TellRecipeBook(recipes, event);
    TellMascot(startup.Get<DialogueConditionsController>(), event, featured);
    TellTutorials(startup.Get<TutorialController>().questions, event, recipes);
    startup.Get<AnalyticsService>().AddUserPropertyProvider(startup.Make<RecipeEventUserProperties>(event));

    HomeServices& home = HomeServices::Current();
    // Tests the event when called, not when this step runs; without an active one the place stays
    // as it is.
    home.addFeaturedDishObject = [&event, &featured](SceneObject& place) {
        if (event.IsActive()) place.Add<FeaturedDishView>().Setup(featured);
    };
    home.listeners.push_back(&startup.Make<RecipeEventNews>(
        event, [&tutorials = startup.Get<TutorialController>()] { return IsTutorialDue(tutorials); }));
    home.medallions.push_back({"Prefabs/UI/MainMenuSceneButtons/RecipeEventHUD", HudColumnPosition::Right, 10});
}
