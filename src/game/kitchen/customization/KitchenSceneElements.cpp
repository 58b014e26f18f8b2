/*
 * Keeps track of the slot buttons on the screen and of the menu page of each, and shows or hides
 * them together. Registering a button fills both the list and the page map, but only the list
 * shrinks again.
 */
#include "KitchenSceneElements.h"

#include "engine/Engine.h"
#include "game/framework/effects/HideableUIElement.h"

void KitchenSceneElements::RegisterCategoryButton(Ref<ICustomizeCategoryButton> button) {
    Add(categoryButtons, button);
    // The first page registered for a slot stays, even after its button is gone.
    categoryIndices.try_emplace(button->Category(), button->NavigationIndex());
}

int KitchenSceneElements::GetCategoryIndex(KitchenCustomizationCategoriesEnum category) const {
    auto found = categoryIndices.find(category);
    // Page 1 stands in for a slot that has never had a button.
    return found == categoryIndices.end() ? 1 : found->second;
}

void KitchenSceneElements::ShowHideCategoryButtons(bool show) {
    std::erase_if(categoryButtons, [](const auto& button) { return !button; });
    // Loops over a copy, so a button may register or unregister during the calls; the check below
    // passes over one that has gone meanwhile.
    for (const auto& button : std::vector(categoryButtons)) {
        if (!button) continue;
        if (show) {
            button->UpdateState();
            button->ShowButton();
        } else
            button->HideButton();
    }
}

void KitchenSceneElements::ShowHideElements(bool show) { HideableUIElement::ShowAll(Engine::Current().Root(), show); }
