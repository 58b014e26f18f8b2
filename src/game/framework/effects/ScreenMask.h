#pragma once
#include "engine/Scene.h"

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
