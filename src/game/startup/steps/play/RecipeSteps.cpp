// The recipe book, the dish that the kitchen serves, and the products of partners.
#include "game/account/age/AgeGateService.h"
#include "game/content/QJContentSystem.h"
#include "game/kitchen/recipes/PicturesOfRecipes.h"
#include "game/kitchen/recipes/PurchaseHistoricRecipeController.h"
#include "game/kitchen/recipes/book/RecipeTabBarIconPresenter.h"
#include "game/kitchen/recipes/card/RecipePdfConvertor.h"
#include "game/kitchen/recipes/featured/FeaturedDishController.h"
#include "game/kitchen/sponsor/ProductPlacementManager.h"
#include "game/menu/HomeServices.h"
#include "game/startup/routine/Startup.h"

// Sets up the recipe book, the featured dish and the partners' products, and connects them to home
// and to the content downloads. CreateRecipeController makes the recipes first, because the
// featured dish and the tab's button are built on them, and then calls AddToHome. The text of the
// recipes follows in AuxiliaryDataInitialiser, which finds the controller through Project().
static void AddToHome(HomeServices& home, RecipeController& recipes, FeaturedDishController& featured) {
    home.listeners.push_back(&featured);
    home.pages.Set(TabIconType::RecipeBook, {.screen = "Prefabs/UI/Pages/RecipesPage", .makeButton = [&recipes] {
                                                 return std::make_unique<RecipeTabBarIconPresenter>(recipes);
                                             }});
}

STARTUP_STEP(CreateRecipeController) {
    auto& recipes = startup.Make<RecipeController>(*Project().Player, *Project().GlobalRemoteSettingsProvider);
    // The cards get the player's folder from the setup as a plain string.
    recipes.cards = &startup.Make<RecipePdfConvertor>(startup.setup.player.string());
    Project().RecipeController = &recipes;
    auto& featured = startup.Make<FeaturedDishController>(
        startup.LoadSettings<FeaturedDishFile>("MetaGameConfigs/FeaturedDishConfig").dishes, recipes,
        *Project().Player);
    MainMenu().FeaturedDishController.Set(&featured);
    AddToHome(HomeServices::Current(), recipes, featured);
}

STARTUP_TASK(AuxiliaryDataInitialiser) {
    Ref<RecipeController> recipes = Project().RecipeController;
    // When the file can't be read, an empty text is passed on instead of an exception, so
    // InitialiseAsync runs in either case.
    std::string text = Engine::Current().resources.ReadText("MetaGameConfigs/Recipes", ".json").value_or("");
    // The Ref and the text are held by the coroutine itself, so they last across the wait. The
    // text is moved because nothing reads it afterwards.
    co_await recipes->InitialiseAsync(std::move(text));
}

STARTUP_STEP(AddRecipesToContent) {
    // Both controllers come from CreateRecipeController, so that step has to run before this one.
    Project().ContentSystem->DependencyGenerators.recipes =
        &startup.Make<PicturesOfRecipes>(startup.Get<RecipeController>(), startup.Get<FeaturedDishController>());
}

STARTUP_STEP(CreatePurchaseHistoricRecipeController) {
    startup.Make<PurchaseHistoricRecipeController>(*Project().GlobalRemoteSettingsProvider);
}

STARTUP_STEP(CreateProductPlacementManager) {
    // The age is given as a function and not as a value. The age gate is asked at the moment of
    // the call, and its service need not exist yet when this step runs.
    auto& products = startup.Make<ProductPlacementManager>(ProductPlacementManager::Surroundings{
        .player = *Project().Player,
        .settings = *Project().GlobalRemoteSettingsProvider,
        .downloads = startup.Get<OTAContentManager>(),
        .isOldEnough = [] { return Project().AgeGateService->HasReachedAgeOfConsent(GateType::Chat_Over18); }});
    HomeServices::Current().productPlacements = &products;
}
