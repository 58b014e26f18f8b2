#pragma once
#include "engine/Scene.h"

ENUM(UILayers, Default, TutorialFinger, TutorialDialogues);

// Draws its object above everything but the loading screens.
class CanvasLayerApplicator : public Component {
public:
    void Created() override;
    void Describe(Fields& fields) override { fields("layer", layer); }

private:
    UILayers layer = UILayers::Default;
};
