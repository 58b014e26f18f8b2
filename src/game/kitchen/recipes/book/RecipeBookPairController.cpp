/*
 * Fills two recipe panels and shows between them the medal that both recipes have reached.
 * SetupPanels starts from the masteries before their animations, so the medallion at first lags
 * behind a fresh win. ShouldPlayMedallionUpgrade compares shownMedal with the true masteries, and
 * PlayMedallionUpgrade brings the two into line.
 */
#include "RecipeBookPairController.h"

#include "engine/Engine.h"

void RecipeBookPairController::SetupPanels(const std::string& nameKey, const Side& left, const Side& right) {
    pairTitle->text = nameKey;
    Panel1->Setup(left.recipe, left.place);
    Panel2->Setup(right.recipe, right.place);
    // The panels must be set up first, as their masteries are read here. Masteries 3 and 1 give
    // medal 1; a side without a recipe has -1, which is raised to 0.
    ShowMedal(std::max(0, std::min(Panel1->MasteryBeforeAnimations(), Panel2->MasteryBeforeAnimations())));
}

Ref<RecipePanelController> RecipeBookPairController::FindPanel(const std::string& dishId) const {
    for (const Ref<RecipePanelController>& panel : {Panel1, Panel2})
        if (!dishId.empty() && panel->DishId() == dishId) return panel;
    return nullptr;
}

void RecipeBookPairController::CheckBothRecipesForUnlockAnimations() {
    Panel1->CheckIfShouldShowUnlockAnimation();
    Panel2->CheckIfShouldShowUnlockAnimation();
}

int RecipeBookPairController::SharedMedal() const {
    return std::max(0, std::min(Panel1->TrueMastery(), Panel2->TrueMastery()));
}

void RecipeBookPairController::ShowMedal(int level) {
    shownMedal = level;
    medallion->picture = RecipeController::MasteryLevelToMedallionImage(level);
    medallion->Object().SetActive(level > 0);
    emptyMedallion->SetActive(level == 0);
}

void RecipeBookPairController::PlayMedallionUpgrade() {
    // Also updates shownMedal, so the same upgrade is not due a second time.
    ShowMedal(SharedMedal());
    if (shownMedal == 0) return;
    medallion->Object().Get<Animator>()->Play("Award");
    Engine::Current().sounds.Play("ui/recipeBook_complete");
}

void RecipeBookPairController::Describe(Fields& fields) {
    fields("Panel1", Panel1).Required();
    fields("Panel2", Panel2).Required();
    fields("pairTitle", pairTitle).Required();
    fields("medallion", medallion).Required();
    fields("emptyMedallion", emptyMedallion).Required();
}
