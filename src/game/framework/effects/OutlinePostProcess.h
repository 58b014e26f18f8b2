#pragma once
#include "engine/Scene.h"

class Image;
enum class Blend;

ENUM(RenderModeEnum, eNoPass, eSilhouttePass, eOutlinePass, eFullPass);

// Draws a pulsing, glowing outline around images, wherever they are on the screen.
class OutlinePostProcess : public Component {
public:
    // Parts of an image that are no more opaque than `alphaCutoff` (0 to 1), such as its shadow, lie outside the line.
    // The shape of an override sprite counts instead of that of the image at the same place; "" is none.
    void RegisterImageToCanvas(std::vector<Ref<Image>> images, float alphaCutoff,
                               std::vector<std::string> overrideSprites = {});
    void ClearOutlineCanvas() { RegisterImageToCanvas({}, 0); }

    RenderModeEnum RenderMode = RenderModeEnum::eFullPass;  // shown in the debug menu; it changes nothing
    void CycleRenderMode() { RenderMode = RenderModeEnum((int(RenderMode) + 1) % 4); }

    void Update(float seconds) override { timer += seconds; }
    void Draw(Painter& painter, const Rect& rect) override;
    void Describe(Fields& fields) override;

private:
    void DrawShapes(Painter& painter, Blend blend) const;
    std::vector<Ref<Image>> outlinedImages;
    std::vector<std::string> overrideSprites;
    float alphaCutoff = 0;
    float OutlineDistance = 8, PulseTime = 1, timer = 0;
    Color color = {255, 167, 34, 255};
};
