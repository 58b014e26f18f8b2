#pragma once
#include "engine/Scene.h"

// Makes its children look far away: they follow only a part of its sideways movement.  They are in their places when
// the layer is in the middle of the window.
class ParallaxLayer : public Component {
public:
    void LateUpdate(float seconds) override;
    void Describe(Fields& fields) override { fields("distance", distance); }

private:
    float distance = 0;  // 0 moves them with the layer, 1 keeps them still
    float lag = 0;       // the offset that the children have been given
};
