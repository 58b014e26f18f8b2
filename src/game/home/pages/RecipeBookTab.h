#pragma once
#include "UnlockableTab.h"

// The page of the recipe book.  When it is opened, it reveals the recipes whose mastery has risen, one by one, and
// takes no input meanwhile.  However a reveal ends, all counts as shown and the page is free again.
class RecipeBookTab : public UnlockableTab {
public:
    void ShowRecipe(const std::string& dishId);
    void CheckForNewUnlocks();
    void StopShowingNewUnlocks();

    bool LockTabMenuScrolling() const override;
    void Focused(FocusState state) override;
    void Disable() override;
    void Describe(Fields& fields) override;

private:
    void OnContentChanged() override;
    Routine ShowRecipeUpdates(Ref<IRecipeBook> book, std::vector<std::string> dishIds);
    void EndReveal();

    Ref<SceneObject> inputLocker;
    float waitOnAnimationTime = 0.5f, timeBetweenSubAndPanelPlaying = 0.75f, unlockAnimationTime = 2.6f;
    Routine reveal;
};
