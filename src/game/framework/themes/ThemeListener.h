#pragma once
#include "engine/Scene.h"

// Follows one key of the themes.  Where neither the worn nor the default theme has it, nothing changes.
class ThemeListener : public Component {
public:
    const std::string& AssetKey() const { return assetKey; }

    void Created() override;
    void Describe(Fields& fields) override;

protected:
    virtual void OnThemeAssetChanged(const std::string& value) = 0;

private:
    void Apply();
    std::string assetKey;
};

// The image on the same object shows the theme's picture.
class ThemeSpriteListener : public ThemeListener {
    void OnThemeAssetChanged(const std::string& picture) override;
};

// Follows a flag.  A value that is neither "true" nor "false" changes nothing.
class ThemeFlagListener : public ThemeListener {
public:
    bool IsThemed = false;  // it gives way to a season: the flag counts as false then
    void Describe(Fields& fields) override;

protected:
    virtual void OnFlagChanged(bool flag) = 0;

private:
    void OnThemeAssetChanged(const std::string& value) final;
};

// Shows its objects while the flag is on, and others while it is off:
//   <Object ThemeActiveStateListener.assetKey="hasSnow" ThemeActiveStateListener.gameObjects="snow icicles"/>
class ThemeActiveStateListener : public ThemeFlagListener {
public:
    void Describe(Fields& fields) override;

private:
    void OnFlagChanged(bool flag) override;
    std::vector<Ref<SceneObject>> gameObjects;
    bool negate = false;
};

// The image on the same object shows one of two pictures.  Without a picture the object is hidden.
class ThemeStateToSpriteListener : public ThemeFlagListener {
public:
    void Describe(Fields& fields) override;

private:
    void OnFlagChanged(bool flag) override;
    std::string enabledSpritePath, disabledSpritePath;
};
