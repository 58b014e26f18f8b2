#pragma once
#include "RecipeBookPairController.h"
#include "RecipeMethodViewController.h"
#include "game/framework/popups/EscapeSystem.h"
#include "game/framework/utilities/ObjectPool.h"
#include "game/framework/widgets/ScrollRects.h"
#include "game/kitchen/recipes/RecipesDependencyLoader.h"
#include "game/kitchen/sponsor/RecipePanelProductPlacementController.h"
#include "game/menu/pages/IPageContent.h"

struct DishTransformations {  // of one dish, in the places of the book
    std::string DishId;
    std::vector<RecipeContextTransformationData> ContextTransformationData;

    void Describe(Fields& fields) {
        fields("DishId", DishId);
        fields("ContextTransformationData", ContextTransformationData);
    }
};

// The recipe book: the featured dish on top, below it the pairs of recipes, and in their place the page of one recipe.
// The back key leads from that page to the list.
class RecipeBook : public Component, public IEscapeAction, public IRecipeBook {
public:
    static bool IsIntroduced();  // its tutorial is over; until then it shows the first recipe alone

    bool HasReachedUnlockLevel() const override;
    int UnlockLevel() const override;
    void RebuildPanels() override;

    void ShowRecipe(const std::string& dishId) override;
    bool IsShowingRecipe() const override { return methodView->Object().IsActiveSelf(); }
    bool IsOpeningPopup() const override { return isOpeningPopup; }
    void SetCanScroll(bool canScroll);

    std::vector<std::string> DishIdsWithUpdates() const override;
    Routine ScrollToPanel(std::string dishId) override;
    void PlayUnlockAnimations(const std::string& dishId) override;
    void ChangeMastery(const std::string& dishId) override;
    bool ShouldPlayMedallionUpgrade(const std::string& dishId) const override;
    void PlayMedallionUpgrade(const std::string& dishId) override;
    void MarkAllRecipesForUpdatedMasteryShown() override;

    int Priority() const override { return 3; }
    bool CanExecute() const override;
    void Execute() override { ShowRecipeBook(); }

    void Created() override;
    void Update(float seconds) override;
    void Disabled() override { EscapeSystem::Instance().Remove(this); }
    void Describe(Fields& fields) override;

private:
    void OnContentChanged() { OnRefresh.Raise(); }
    void ShowRecipeBook();
    std::vector<RecipePair> OrderedPairs() const;
    std::size_t PlaceInList(const RecipePair& pair) const;
    RecipeBookPairController::Side SideOf(int recipeNumber) const;
    RecipeContextTransformationData PlaceOf(const Recipe* recipe, int flags) const;
    Ref<RecipeBookPairController> MakePair();
    Ref<RecipeBookPairController> FindPair(const std::string& dishId) const;

    void OnPanelPressed(RecipePanelController& panel);
    void OnFeaturedPressed(RecipePanelController& panel);
    Routine ExplainLock(Ref<RecipePanelController> panel);
    void OpenChallenge();
    void OpenRecipeInfoPopup();

    Ref<SceneObject> panelsView, pairRows;
    Ref<RecipePanelController> featuredPanel;
    Ref<RecipeMethodViewController> methodView;
    Ref<AutoScrollRect> pairScroll;
    Ref<RecipePanelProductPlacementController> sponsorPanel;
    Template<RecipeBookPairController> pairTemplate;
    std::vector<DishTransformations> dishTransformations;
    float scrollTime = 0.6f;

    std::optional<RecipesDependencyLoader> pictures;  // of the dishes, which may still be on their way
    ViewPool<RecipeBookPairController> pairPool{[this] { return MakePair(); }};
    std::vector<ViewPool<RecipeBookPairController>::Owner> pairs;  // in their order
    std::string currentRecipeMethodShown;                          // its dish
    std::int64_t timeRecipeMethodViewGotActivated = 0;
    bool isOpeningPopup = false;
};
