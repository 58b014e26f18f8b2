#pragma once
// What lies over a whole screen to lead the eye.
#include "engine/Animator.h"

class Image;
enum class Blend;

// A dark layer that comes and goes by two clips of its animator.
class DarkenLayerController : public Component {
public:
    void Show() { Change(appearTrigger, disappearTrigger); }
    void Hide() { Change(disappearTrigger, appearTrigger); }
    void Describe(Fields& fields) override;

private:
    void Change(const std::string& trigger, const std::string& other);
    Ref<Animator> animator;
    std::string appearTrigger = "Appear", disappearTrigger = "Disappear";
};

// Darkens its rectangle but for holes.  Touches reach only what lies in them.
class ScreenMask : public Component {
public:
    struct Hole {
        Rect where;         // on the canvas
        std::string shape;  // a picture that covers what shall be seen; none: a box with round corners
    };
    std::vector<Hole> holes;
    Ref<SceneObject> highlighted;  // one more hole, which follows that object
    float margin = 24;             // round it
    Color color = {46, 18, 56, 184};

    void Draw(Painter& painter, const Rect& rect) override;
    bool Covers(Vec2 point) const override;
    void Describe(Fields& fields) override;

private:
    std::vector<Hole> AllHoles() const;
};

ENUM(RenderModeEnum, eNoPass, eSilhouttePass, eOutlinePass, eFullPass);

// A glowing line round images, wherever on the screen they are, that swells and fades.
class OutlinePostProcess : public Component {
public:
    // The shape of an override sprite counts instead of that of the image at the same place; "" is none.
    void RegisterImageToCanvas(std::vector<Ref<Image>> images, std::vector<std::string> overrideSprites = {});
    void ClearOutlineCanvas() { RegisterImageToCanvas({}); }

    RenderModeEnum RenderMode = RenderModeEnum::eFullPass;  // what testers see in their menu; the line is the same
    void CycleRenderMode() { RenderMode = RenderModeEnum((int(RenderMode) + 1) % 4); }

    void Update(float seconds) override { timer += seconds; }
    void Draw(Painter& painter, const Rect& rect) override;
    void Describe(Fields& fields) override;

private:
    void DrawShapes(Painter& painter, Blend blend) const;
    std::vector<Ref<Image>> outlinedImages;
    std::vector<std::string> overrideSprites;
    float OutlineDistance = 8, PulseTime = 1, timer = 0;
    Color color = {255, 167, 34, 255};
};
