/*
 * Puts the controller's current dish into the scene as a child of the view. A new dish or a change
 * of pictures merely clears isUpToDate, and the next Update rebuilds, so several events in one
 * frame cost one rebuild.
 */
#include "FeaturedDishView.h"

#include "DishOnPlate.h"
#include "engine/Engine.h"
#include "engine/Screen.h"

Ref<SceneObject> ServeDish(const Recipe& recipe, int place, SceneObject& parent) {
    // Without the prefab's file the result is an empty reference, and the place stays bare.
    if (!Engine::Current().resources.Find(recipe.dishPrefabName, ".xml")) return {};
    auto served = LoadScreen<RecipeContextTransformations>(recipe.dishPrefabName, &parent);
    served->GetTransformationDataForContext(place).ApplyTo(served->Object());
    return &served->Object();
}

void FeaturedDishView::Setup(FeaturedDishController& featured) {
    controller = &featured;
    featured.OnFeaturedDishUpdated.Add(this, &FeaturedDishView::Outdate);
    Engine::Current().pictures.changed.Add(this, &FeaturedDishView::Outdate);
    Outdate();
}

void FeaturedDishView::Update(float) {
    // The flag is set before Show runs, so an Outdate that comes during Show still counts for the
    // next frame.
    if (!std::exchange(isUpToDate, true)) Show();
}

void FeaturedDishView::Show() {
    if (dish) dish->Destroy();
    const Recipe* recipe = controller ? controller->CurrentRecipe() : nullptr;
    if (recipe) dish = ServeDish(*recipe, RecipeContextFlags::OnCounter, Object());
}
