#pragma once
#include "engine/Scene.h"

// Darkens its rectangle, except for holes.  Touches get through only inside the holes.
class ScreenMask : public Component {
public:
    struct Hole {
        Rect where;         // on the canvas
        std::string shape;  // a picture whose opaque part is the hole; empty: a rounded box
    };
    std::vector<Hole> holes;
    Ref<SceneObject> highlighted;  // one more hole, which follows that object
    float margin = 24;             // around that object
    Color color = {46, 18, 56, 184};

    void Draw(Painter& painter, const Rect& rect) override;
    bool Covers(Vec2 point) const override;
    void Describe(Fields& fields) override;

private:
    std::vector<Hole> AllHoles() const;
};
