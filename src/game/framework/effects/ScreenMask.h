#pragma once
#include "engine/Scene.h"

enum class Blend;

// Darkens its rectangle, except for holes.  Touches get through only inside the holes.
class ScreenMask : public Component {
public:
    struct Hole {
        Rect where;         // on the canvas
        std::string shape;  // a picture whose opaque part is the hole; empty: a rounded box
        float rim = 0;      // the shape is drawn that much wider on each side; no touch gets through there
    };
    std::vector<Hole> holes;
    bool areHolesOpen = true;      // else they only show
    Ref<SceneObject> highlighted;  // one more hole, which follows that object
    float margin = 24;             // around that object
    Color color = {46, 18, 56, 184};
    Color glow = {255, 167, 34, 0};  // of the edges of the holes

    void Draw(Painter& painter, const Rect& rect) override;
    bool Covers(Vec2 point) const override;
    void Describe(Fields& fields) override;

private:
    void DrawHoles(Painter& painter, Blend blend) const;
    std::vector<Hole> AllHoles() const;
};
