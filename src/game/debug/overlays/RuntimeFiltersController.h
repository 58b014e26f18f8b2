#pragma once
#include "engine/Widgets.h"

ENUM(ColourFilterMode, None, Protanopia, Protanomaly, Deuteranopia, Deuteranomaly, Tritanopia, Tritanomaly,
     Achromatopsia, Achromatomaly);

// A panel over the running game, with which testers see it as players do who can't tell some colours apart.  It stays
// from scene to scene, and so does the filter until the panel goes.
class RuntimeFiltersController : public Component {
public:
    static constexpr auto path = "Prefabs/Debug/RuntimeFiltersController";
    void Created() override;
    void Destroyed() override { SetFilter(ColourFilterMode::None); }
    void Describe(Fields& fields) override;

    void SetFilter(ColourFilterMode mode);
    ColourFilterMode CurrentFilterMode() const { return currentFilterMode; }

private:
    void ToggleFiltersMenu() { filtersMenu->SetActive(!filtersMenu->IsActiveSelf()); }
    void ShowTestImage() { SetTestImage(true); }
    void HideTestImage() { SetTestImage(false); }
    void SetTestImage(bool isShown);

    ColourFilterMode currentFilterMode = ColourFilterMode::None;
    std::map<std::string, std::vector<float>> colors;  // by the name of the mode, as a Filter has them
    Ref<SceneObject> filtersMenu, showTestImageButton, hideTestImageButton, testImage;
};
