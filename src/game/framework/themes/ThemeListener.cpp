#include "ThemeListener.h"

#include "ThemeManager.h"
#include "engine/Engine.h"
#include "engine/Widgets.h"
#include "game/framework/Refs.h"

void ThemeListener::Created() {
    if (!Project().ThemeManager) return;
    Project().ThemeManager->OnThemeChanged.Add(this, &ThemeListener::Apply);
    Apply();
}

void ThemeListener::Apply() {
    if (const std::string* value = Project().ThemeManager->GetThemeAsset(assetKey)) OnThemeAssetChanged(*value);
}

void ThemeListener::Describe(Fields& fields) { fields("assetKey", assetKey).Required(); }

void ThemeSpriteListener::OnThemeAssetChanged(const std::string& picture) {
    if (Ref<Image> image = Object().Get<Image>()) image->picture = picture;
}

void ThemeActiveStateListener::OnThemeAssetChanged(const std::string& flag) {
    if (flag != "true" && flag != "false") return;
    for (const Ref<SceneObject>& object : shown) object->SetActive(flag == "true");
    for (const Ref<SceneObject>& object : hidden) object->SetActive(flag == "false");
}

void ThemeActiveStateListener::Describe(Fields& fields) {
    ThemeListener::Describe(fields);
    fields("shown", shown);
    fields("hidden", hidden);
}
