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
