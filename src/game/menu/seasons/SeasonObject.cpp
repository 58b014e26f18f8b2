#include "SeasonObject.h"

#include "SeasonManager.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"

void SeasonObject::Created() {
    if (!Project().SeasonManager) return;
    Project().SeasonManager->OnSeasonChanged.Add(this, &SeasonObject::Dress);
    Dress();
}

void SeasonObject::Destroyed() {
    if (Project().SeasonManager) Project().SeasonManager->DestroySeasonalObjects();
}

void SeasonObject::Dress() {
    SeasonManager& seasons = *Project().SeasonManager;
    SceneObject& standard = Object();
    const std::string path = seasons.GetAssetPathForKey(assetKey);
    if (path.empty()) {
        if (!seasons.isThemedByEvent()) standard.SetActive(true);
        return;
    }
    Ref<SceneObject> dressed = LoadObject(path, standard.Parent());
    dressed->anchor = standard.anchor;
    dressed->pivot = standard.pivot;
    std::tie(dressed->x, dressed->y, dressed->width, dressed->height) =
        std::tie(standard.x, standard.y, standard.width, standard.height);
    dressed->SetSiblingIndex(standard.SiblingIndex());
    standard.SetActive(false);
    seasons.AddNewSeasonObject(dressed);
    seasons.OnSeasonalObjectMade.Raise(dressed);
}
