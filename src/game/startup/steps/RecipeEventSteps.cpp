// The recipe challenge, and who else asks for it.
#include "EventControllerSteps.h"
#include "game/analytics/AnalyticsService.h"
#include "game/mascot/dialogue/DialogueConditionsController.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/progression/dailyevent/DailyEventController.h"
#include "game/progression/recipechallenge/RecipeEventPopup.h"
#include "game/progression/recipechallenge/RecipeEventUserProperties.h"
#include "game/progression/recipechallenge/StarsOfLevels.h"
#include "game/save/PlayerInventory.h"
#include "game/tutorial/TutorialController.h"

namespace {
// A dish that is ready, or that has taken the place of another one.  When all is over that follows, an ad may come.
struct PopupOfRecipeEvent : IHomeListener {
    explicit PopupOfRecipeEvent(RecipeEventController& event) : event(event) {}
    // Works over several idle moments. Say a dish is ready: the first call notes that an ad is due
    // and opens the popup. If nothing is due at a later call, the note is cleared and the home
    // screen is told of the break. If another dish is due by then, its popup comes first and the
    // ad waits on.
    void OnHomeIdle() override {
        if (!event.IsActive()) return;
        // Once set, the flag stays through later calls, even when the dish itself is no longer
        // due.
        isAdDue |= IsDue();
        if (!isAdDue) return;
        TutorialController& tutorials = *LevelServices::Current().tutorials.As<TutorialController>();
        tutorials.Update();  // the lesson about a won recipe comes before the next dish
        // Leaves the flag set, so the popup or the ad gets its turn at a later idle moment.
        if (tutorials.IsAnyTutorialActive()) return;
        if (IsDue()) return RecipeEventPopup::Open("AutoOpenOnDishChanged");
        // Cleared before the break is announced, so one run of popups leads to one ad request.
        isAdDue = false;
        HomeServices::Current().screen->OnPositiveBreak(InterstitialBreaks::CompleteRecipe);
    }
    bool IsDue() const {
        // An empty last dish means there was none before, so the very first dish does not count as
        // a change.
        return event.IsReady(event.DishToCook()) || (!event.GetLastDishId().empty() && event.HasDishChanged());
    }
    RecipeEventController& event;
    bool isAdDue = false;
};
}

static void TellMascot(DialogueConditionsController& mascot, const RecipeEventController& event,
                       const FeaturedDishController& featured) {
    // The condition is a bool used as a number, so the mascot reads 1 or 0. Both functions keep
    // references to the event and the featured dishes, which must live as long as the mascot asks.
    mascot.AddNumber("Recipe_Challenge_Progress_Made", [&] {
        return event.IsActive() && event.GetStarsForDish(featured.CurrentlyShownFeaturedDishId()) > 0;
    });
    mascot.AddNumber("Recipe_Challenge_Complete",
                     [&] { return event.IsActive() && event.IsWon(featured.CurrentlyShownFeaturedDishId()); });
}

static void TellTutorials(TutorialQuestions& questions, const RecipeEventController& event,
                          const RecipeController& recipes) {
    questions.isRecipeClaimable = [&](const std::string& dish) {
        // A question without a dish is about the one to cook now.
        const std::string dishId = dish.empty() ? event.DishToCook() : dish;
        // A mastery level below 0 marks a recipe not yet claimed. A ready dish at -1 is claimable,
        // one at 0 no longer is.
        return event.IsReady(dishId) && recipes.GetMasteryLevelForRecipeByDishId(dishId) < 0;
    };
    questions.popups["RecipeEventPopup"] = [] { RecipeEventPopup::Open("OpenedByTutorial"); };
}

static void TellRecipeBook(RecipeController& recipes, const RecipeEventController& event) {
    // The book gets null when the event is not active or its present dish is already won, and so
    // has no challenge to show.
    recipes.createChallengePopup = [&event] {
        return event.IsActive() && !event.IsWon(event.DishToCook())
                   ? Ref<AbstractPopupController>(RecipeEventPopup::Create("RecipeBook"))
                   : nullptr;
    };
    recipes.tellDayOfRecipe = [](const Recipe& recipe) {
        return Project().MetaGameHandler->TryGetFeature<DailyEventController>()->TellDayOfRecipe(recipe);
    };
}

// Builds the event controller first and then tells its neighbours about it, since each of them
// keeps a reference to it. The recipes, the main menu's featured dishes, the mascot and the
// tutorials must all exist before this step.
STARTUP_STEP(AddRecipeEventController) {
    auto& config = startup.LoadSettings<RecipeEventConfig>("EventConfigs/RecipeEventConfig");
    auto& recipes = *Project().RecipeController;
    auto& featured = *MainMenu().FeaturedDishController;
    // This loader is limited to recipes of featured dishes.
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
    // The level that unlocks the recipe book comes from this event's settings, although the recipe
    // controller holds it.
    recipes.bookUnlockLevel = config.recipeBookUnlock;
    TellRecipeBook(recipes, event);
    TellMascot(*Project().DialogueConditionsController, event, featured);
    TellTutorials(startup.Get<TutorialController>().questions, event, recipes);
    startup.Get<AnalyticsService>().AddUserPropertyProvider(startup.Make<RecipeEventUserProperties>(event));

    HomeServices& home = HomeServices::Current();
    // As a home listener this object gets the idle calls that drive its popups and ads.
    home.listeners.push_back(&startup.Make<PopupOfRecipeEvent>(event));
    home.medallions.push_back({"Prefabs/UI/MainMenuSceneButtons/RecipeEventHUD", HudColumnPosition::Right, 10});
}
