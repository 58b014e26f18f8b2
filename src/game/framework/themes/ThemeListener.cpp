/*
 * Carries the worn theme's values to scene objects. A listener looks up its key once when created
 * and again at each change of theme, then hands the text down through virtual calls. Picture
 * listeners use the text as it is, while flag listeners first turn it into a bool that switches
 * objects or pictures.
 */
#include "ThemeListener.h"

#include "ThemeManager.h"
#include "engine/Engine.h"
#include "engine/Widgets.h"
#include "game/framework/Refs.h"

void ThemeListener::Created() {
    // Without a manager nothing subscribes, which is why Apply can use the manager unchecked.
    if (!Project().ThemeManager) return;
    Project().ThemeManager->OnThemeChanged.Add(this, &ThemeListener::Apply);
    // The event tells only of later changes, so the present theme is applied by hand.
    Apply();
}

void ThemeListener::Apply() {
    if (const std::string* value = Project().ThemeManager->GetThemeAsset(assetKey)) OnThemeAssetChanged(*value);
}

void ThemeListener::Describe(Fields& fields) { fields("assetKey", assetKey).Required(); }

void ThemeSpriteListener::OnThemeAssetChanged(const std::string& picture) {
    if (Ref<Image> image = Object().Get<Image>()) image->picture = picture;
}

// ---- Flags ----

void ThemeFlagListener::OnThemeAssetChanged(const std::string& value) {
    const std::string flag = Trimmed(value);
    const bool isOn = EqualsIgnoringCase(flag, "true");
    // During a season an IsThemed listener turns "true" into false, and "false" stays false.
    if (isOn || EqualsIgnoringCase(flag, "false"))
        OnFlagChanged(isOn && !(IsThemed && Project().ThemeManager->hasCurrentSeason()));
}

void ThemeFlagListener::Describe(Fields& fields) {
    ThemeListener::Describe(fields);
    fields("IsThemed", IsThemed);
}

void ThemeActiveStateListener::OnFlagChanged(bool flag) {
    for (const Ref<SceneObject>& object : gameObjects)
        if (object) object->SetActive(flag != negate);
}

void ThemeActiveStateListener::Describe(Fields& fields) {
    ThemeFlagListener::Describe(fields);
    fields("gameObjects", gameObjects).Required();
    fields("negate", negate);
}

void ThemeStateToSpriteListener::OnFlagChanged(bool flag) {
    Ref<Image> image = Object().Get<Image>();
    if (!image) return;
    image->picture = flag ? enabledSpritePath : disabledSpritePath;
    Object().SetActive(!image->picture.empty());
}

void ThemeStateToSpriteListener::Describe(Fields& fields) {
    ThemeFlagListener::Describe(fields);
    fields("enabledSpritePath", enabledSpritePath);
    fields("disabledSpritePath", disabledSpritePath);
}
