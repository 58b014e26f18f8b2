/*
 * Swaps an object for the current season's screen, and back. Created subscribes and dresses at
 * once; later each season change runs Dress again, after the manager has destroyed the earlier
 * replacement. The standard object is only deactivated, as it carries this component and the
 * rectangle for the next screen.
 */
#include "SeasonObject.h"

#include "SeasonManager.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/themes/ThemeListener.h"

void SeasonObject::Created() {
    followsSeasons = Project().SeasonManager && !Project().SeasonManager->IsPartOfSeasonalObject(Object());
    if (!followsSeasons) return;
    Project().SeasonManager->OnSeasonChanged.Add(this, &SeasonObject::Dress);
    Dress();
}

void SeasonObject::Destroyed() {
    if (followsSeasons && Project().SeasonManager) Project().SeasonManager->DestroySeasonalObjects();
}

void SeasonObject::Dress() {
    SeasonManager& seasons = *Project().SeasonManager;
    SceneObject& standard = Object();
    const std::string path = seasons.GetAssetPathForKey(assetKey);
    Ref<SceneObject> dressed = path.empty() ? nullptr : LoadObject(path, standard.Parent(), /*isActive=*/false);
    // Covers both a key without a path and a screen that did not load.
    if (!dressed) {
        if (!seasons.isThemedByEvent()) standard.SetActive(true);
        return;
    }
    dressed->anchor = standard.anchor;
    dressed->pivot = standard.pivot;
    std::tie(dressed->x, dressed->y, dressed->width, dressed->height) =
        std::tie(standard.x, standard.y, standard.width, standard.height);
    dressed->SetSiblingIndex(standard.SiblingIndex());
    standard.SetActive(false);
    // Has to come before the activation below, since Created looks for its ancestors in the
    // manager's list.
    seasons.AddNewSeasonObject(dressed);
    if (Ref<ThemeActiveStateListener> listener = dressed->Get<ThemeActiveStateListener>()) listener->IsThemed = true;
    dressed->SetActive(true);  // only now can a SeasonObject inside it tell where it is
}
