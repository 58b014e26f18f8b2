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
