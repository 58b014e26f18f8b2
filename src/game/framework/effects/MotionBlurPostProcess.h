#pragma once
#include "engine/Painter.h"
#include "engine/Scene.h"

// Blurs its object and all below it while the view races along.  It is off until somebody sets a size.
class MotionBlurPostProcess : public Component {
public:
    void SetBlurSize(float size) { blurSize = std::clamp(size, 0.0f, 0.1f); }  // 0: off

    void Draw(Painter& painter, const Rect&) override {
        constexpr float radius = 160;  // in pixels of the canvas, for a size of 1
        if ((isBlurring = blurSize > 0)) painter.BeginLayer({.blur = blurSize * radius});
    }
    void EndDraw(Painter& painter, const Rect&) override {
        if (isBlurring) painter.EndLayer();
    }
    void Describe(Fields& fields) override { fields("blurSize", blurSize); }

private:
    float blurSize = 0;
    bool isBlurring = false;  // this frame
};
