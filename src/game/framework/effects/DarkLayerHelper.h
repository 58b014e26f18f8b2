#pragma once
#include "DarkenLayerController.h"
#include "game/framework/Refs.h"

// Lets a clip show and hide the board's dark overlay.  In a scene without one it does nothing.
class DarkLayerHelper : public Component {
public:
    void ShowDarkLayer() {
        if (auto layer = DarkenLayer()) layer->Show();
    }
    void HideDarkLayer() {
        if (auto layer = DarkenLayer()) layer->Hide();
    }
    void Describe(Fields& fields) override {
        fields.Operation("ShowDarkLayer", &DarkLayerHelper::ShowDarkLayer);
        fields.Operation("HideDarkLayer", &DarkLayerHelper::HideDarkLayer);
    }

private:
    static Ref<DarkenLayerController> DarkenLayer() {
        return CurrentScene().GetNamedSceneObject<DarkenLayerController>("BoardOverlayDarkening");
    }
};
