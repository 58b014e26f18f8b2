#pragma once
// What the kitchen's page and the recipe book show.  Each is a component somewhere in its page; a page without one is
// locked.
#include "base/Base.h"

class IUnlockableContent {
public:
    virtual ~IUnlockableContent() = default;
    virtual bool HasReachedUnlockLevel() const = 0;
    virtual int UnlockLevel() const = 0;
    virtual void RebuildPanels() = 0;
    Event<> OnRefresh;  // its panels are out of date
};

class IRecipeBook : public IUnlockableContent {
public:
    virtual void ShowRecipe(const std::string& dishId) = 0;
    virtual bool IsShowingRecipe() const = 0;  // in place of the panels
    virtual bool IsOpeningPopup() const = 0;

    // ---- New mastery ----
    virtual std::vector<std::string> DishIdsWithUpdates() const = 0;  // of those that have a panel
    virtual Routine ScrollToPanel(std::string dishId) = 0;
    virtual void PlayUnlockAnimations(const std::string& dishId) = 0;
    virtual void ChangeMastery(const std::string& dishId) = 0;
    virtual bool ShouldPlayMedallionUpgrade(const std::string& dishId) const = 0;
    virtual void PlayMedallionUpgrade(const std::string& dishId) = 0;
    virtual void MarkAllRecipesForUpdatedMasteryShown() = 0;
};
